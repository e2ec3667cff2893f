import { ImageManipulator, SaveFormat } from "expo-image-manipulator";

export interface LocalFile {
  uri: string;
  name: string;
  type: string;
}

/** Adds a file to a form. React Native reads it from the disk while sending. */
export async function appendFile(form: FormData, field: string, file: LocalFile): Promise<void> {
  const fileToSend = isHeic(file) ? await toJpeg(file).catch(() => file) : file;
  form.append(field, fileToSend as unknown as Blob);
  disableFileNameEncoding(form as unknown as PhoneForm, field, fileToSend.name);
}

interface PhoneForm {
  getParts?(): { fieldName: string; headers: Record<string, string> }[];
}

/** Sends the file name as browsers do. React Native percent-encodes it, and services take that for the name. */
function disableFileNameEncoding(form: PhoneForm, field: string, name: string) {
  const getParts = form.getParts?.bind(form);
  if (!getParts) return;
  const filename = name.replace(/["\r\n]/g, encodeURIComponent);
  const newHeaders = { "content-disposition": `form-data; name="${field}"; filename="${filename}"` };
  form.getParts = () =>
    getParts().map((part) =>
      part.fieldName === field ? { ...part, headers: { ...part.headers, ...newHeaders } } : part,
    );
}

/** Whether a picture has the phones' HEIC format, which few others can show. Its `name` may already end in ".jpg". */
const isHeic = ({ uri, type }: LocalFile) => /\.hei[cf]$/i.test(uri) || /hei[cf]/i.test(type);

async function toJpeg({ uri, name }: LocalFile): Promise<LocalFile> {
  const source = ImageManipulator.manipulate(uri);
  const picture = await source.renderAsync();
  const copy = await picture.saveAsync({ format: SaveFormat.JPEG, compress: 0.9 });
  // Both hold all pixels in memory.
  source.release();
  picture.release();
  return { uri: copy.uri, name: name.replace(/\.hei[cf]$/i, ".jpg"), type: "image/jpeg" };
}
