import { getItem, setItem } from "./storage";

const KEY = "deviceId";

/** A browser tells nothing that names it, so the first call makes an id up and keeps it where the browser allows it. */
export async function getDeviceId(): Promise<string> {
  const kept = await getItem(KEY).catch(() => null);
  if (kept) return kept;
  const id = Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) =>
    byte.toString(16).padStart(2, "0"),
  ).join("");
  await setItem(KEY, id).catch(() => {});
  return id;
}
