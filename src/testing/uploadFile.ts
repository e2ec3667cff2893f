import type { Upload, UploadReply } from "@/platform/upload";

/** `@/platform/upload` for tests in Node, which has the browser's forms but not its requests. */
export async function uploadFile({
  url,
  headers,
  fields,
  file,
  part = "file",
}: Upload): Promise<UploadReply> {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields ?? {})) form.append(name, value);
  form.append(part, await (await fetch(file.uri)).blob(), file.name);
  const reply = await fetch(url, { method: "POST", headers, body: form });
  return { status: reply.status, body: await reply.text() };
}
