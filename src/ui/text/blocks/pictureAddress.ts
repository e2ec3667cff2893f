import { RuntimeState } from "@/navigation/runtimeState";

/** Returns the complete address of a picture in a message. */
export const getPictureAddress = (source: string) =>
  source.startsWith("/") ? (RuntimeState.currentServerUrl ?? "") + source : source;

/** Returns the file name for a saved copy of the picture. */
export function getPictureName(address: string): string {
  const [path = ""] = address.split("?");
  const name = path.slice(path.lastIndexOf("/") + 1);
  return name.includes(".") ? name : `${name}.png`;
}
