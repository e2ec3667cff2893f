const KEY = "deviceId";

/** A browser tells nothing that names it, so the first call makes an id up and keeps it. */
export async function getDeviceId(): Promise<string> {
  let id = localStorage.getItem(KEY);
  if (!id) {
    id = Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) =>
      byte.toString(16).padStart(2, "0"),
    ).join("");
    localStorage.setItem(KEY, id);
  }
  return id;
}
