export interface LocalFile {
  uri: string;
  name: string;
  type: string;
}

/** React Native reads such a part from the disk while it sends it. */
export async function appendFile(form: FormData, field: string, file: LocalFile): Promise<void> {
  form.append(field, file as unknown as Blob);
}
