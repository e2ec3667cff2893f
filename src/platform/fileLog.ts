import { appendToLog, readLogEnd } from "./logFile";

/** The app's own diary, kept on the phone; users attach its end to a problem report. Never log a secret. */
export const FileLogger = {
  /** `detail` is written behind the text as JSON. */
  info: (text: string, detail?: unknown) => write("INFO", text, detail),
  error: (text: string, detail?: unknown) => write("ERROR", text, detail),
  /** The last `length` characters, or null when nothing was ever logged. */
  readEnd: (length: number): Promise<string | null> => readLogEnd(length),
};

function write(level: "INFO" | "ERROR", text: string, detail: unknown): void {
  const json = detail === undefined ? "" : toJson(detail);
  appendToLog(`${new Date().toISOString()} ${level} ${text}${json}\n`);
}

/** Errors hide name, message and stack from JSON. */
function toJson(detail: unknown): string {
  try {
    if (!(detail instanceof Error)) return JSON.stringify(detail) ?? String(detail);
    return JSON.stringify({ ...detail, name: detail.name, message: detail.message, stack: detail.stack });
  } catch {
    return String(detail);
  }
}
