import { getItem, setItem } from "./storage";

const KEY = "deviceId";

/** Browsers have no device id, so the first call creates a random one and stores it if the browser allows that. */
export async function getDeviceId(): Promise<string> {
  const storedId = await getItem(KEY).catch(() => null);
  if (storedId) return storedId;
  const id = Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) =>
    byte.toString(16).padStart(2, "0"),
  ).join("");
  await setItem(KEY, id).catch(() => {});
  return id;
}
