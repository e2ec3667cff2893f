import { getFileType, type FileKind } from "@/common/files";
import { SvgIcon } from "@/ui/kit/icons/SvgIcon";
import { SvgXmls } from "@/ui/kit/icons/svgXmls";

interface Props {
  extension: string;
  width?: number;
  height?: number;
}

const { FileIcon } = SvgXmls;
const icons: Record<FileKind, string> = { ...FileIcon, excel: FileIcon.xlsx, word: FileIcon.doc };

export const FileTypeIcon = ({ extension, width = 36, height = 36 }: Props) => (
  <SvgIcon xml={icons[getFileType(extension)]} width={width} height={height} />
);
