import type { Upload, UploadReply } from "@/platform/upload";

/** Replaces `@/platform/upload` in tests that run in Node, which has `FormData` but no `XMLHttpRequest`. */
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
