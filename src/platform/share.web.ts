/** Browsers share files on few systems, so the file is saved under its name instead. */
export async function shareFile(uri: string, title: string, _mimeType?: string): Promise<void> {
  const link = document.createElement("a");
  link.href = uri;
  link.download = title;
  link.click();
}
