import { RuntimeState } from "@/navigation/runtimeState";

/** The whole address of a picture in a message. */
export const getPictureAddress = (source: string) =>
  source.startsWith("/") ? (RuntimeState.currentServerUrl ?? "") + source : source;

/** What a saved copy of it is called. */
export function getPictureName(address: string): string {
  const [path = ""] = address.split("?");
  const name = path.slice(path.lastIndexOf("/") + 1);
  return name.includes(".") ? name : `${name}.png`;
}
