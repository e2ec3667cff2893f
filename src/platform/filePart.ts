import { ImageManipulator, SaveFormat } from "expo-image-manipulator";

export interface LocalFile {
  uri: string;
  name: string;
  type: string;
}

/** React Native reads such a part from the disk while it sends it. */
export async function appendFile(form: FormData, field: string, file: LocalFile): Promise<void> {
  const sent = isHeic(file) ? await toJpeg(file).catch(() => file) : file;
  form.append(field, sent as unknown as Blob);
  writeNameAsItIs(form as unknown as PhoneForm, field, sent.name);
}

interface PhoneForm {
  getParts?(): { fieldName: string; headers: Record<string, string> }[];
}

/** React Native writes a name percent-encoded, and services take that for the name. Browsers do it as here. */
function writeNameAsItIs(form: PhoneForm, field: string, name: string) {
  const getParts = form.getParts?.bind(form);
  if (!getParts) return;
  const filename = name.replace(/["\r\n]/g, encodeURIComponent);
  const written = { "content-disposition": `form-data; name="${field}"; filename="${filename}"` };
  form.getParts = () =>
    getParts().map((part) =>
      part.fieldName === field ? { ...part, headers: { ...part.headers, ...written } } : part,
    );
}

/** Phones may keep pictures in this format, which few others can show. The file can have another name by now. */
const isHeic = ({ uri, type }: LocalFile) => /\.hei[cf]$/i.test(uri) || /hei[cf]/i.test(type);

async function toJpeg({ uri, name }: LocalFile): Promise<LocalFile> {
  const source = ImageManipulator.manipulate(uri);
  const picture = await source.renderAsync();
  const copy = await picture.saveAsync({ format: SaveFormat.JPEG, compress: 0.9 });
  // Each holds all pixels.
  source.release();
  picture.release();
  return { uri: copy.uri, name: name.replace(/\.hei[cf]$/i, ".jpg"), type: "image/jpeg" };
}
