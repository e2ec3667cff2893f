const MAX_LENGTH = 512 * 1024;

let log: string | null = null;

/** In browsers, the log is kept until the page is closed, and developers read it in the console. */
export function appendToLog(line: string): void {
  log = ((log ?? "") + line).slice(-MAX_LENGTH);
  console.log(line.trimEnd());
}

export async function readLogEnd(length: number): Promise<string | null> {
  return log && log.slice(-length);
}
