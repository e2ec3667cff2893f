import { appendToLog, readLogEnd } from "./logFile";

/** The app's log, kept on the phone. Users attach its end to problem reports, so it must never contain secrets. */
export const FileLogger = {
  /** `detail` is appended to the text as JSON. */
  info: (text: string, detail?: unknown) => write("INFO", text, detail),
  error: (text: string, detail?: unknown) => write("ERROR", text, detail),
  /** The last `length` characters, or null when nothing was ever logged. */
  readEnd: (length: number): Promise<string | null> => readLogEnd(length),
};

function write(level: "INFO" | "ERROR", text: string, detail: unknown): void {
  const json = detail === undefined ? "" : toJson(detail);
  appendToLog(`${new Date().toISOString()} ${level} ${text}${json}\n`);
}

/** JSON leaves out the name, message and stack of errors. */
function toJson(detail: unknown): string {
  try {
    if (!(detail instanceof Error)) return JSON.stringify(detail) ?? String(detail);
    return JSON.stringify({ ...detail, name: detail.name, message: detail.message, stack: detail.stack });
  } catch {
    return String(detail);
  }
}
