import { getFileType, type FileKind } from "@/common/files";
import { SvgIcon } from "@/ui/kit/icons/SvgIcon";
import { SvgXmls } from "@/ui/kit/icons/svgXmls";

interface Props {
  extension: string;
  width?: number;
  height?: number;
}

/** Texts of word processors have no sign of their own. */
const icons: Partial<Record<FileKind, string>> = { ...SvgXmls.FileIcon, excel: SvgXmls.FileIcon.xlsx };

export const FileTypeIcon = ({ extension, width = 36, height = 36 }: Props) => (
  <SvgIcon xml={icons[getFileType(extension)] ?? SvgXmls.FileIcon.other} width={width} height={height} />
);
