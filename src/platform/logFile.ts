import { Directory, File, Paths } from "expo-file-system";

const MAX_SIZE = 512 * 1024;

const folder = () => new Directory(Paths.cache, "Logs");
const latest = () => new File(folder(), "latest.log");
const previous = () => new File(folder(), "previous.log");

/** Writes at once, so that the last line before a crash is kept. A full disk must not break the caller. */
export function appendToLog(line: string): void {
  try {
    const file = latest();
    if (!file.exists) folder().create({ intermediates: true, idempotent: true });
    else if (file.size > MAX_SIZE) file.moveSync(previous(), { overwrite: true });
    latest().writeSync(line, { append: true });
  } catch (error) {
    console.warn("The log could not be written", error);
  }
}

export async function readLogEnd(length: number): Promise<string | null> {
  let text: string | null = null;
  for (const file of [latest(), previous()]) {
    if (file.exists && (text?.length ?? 0) < length) text = (await file.text()) + (text ?? "");
  }
  return text && text.slice(-length);
}
