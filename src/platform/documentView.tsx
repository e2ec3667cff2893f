import PdfRendererView from "react-native-pdf-renderer";

export interface DocumentViewProps {
  /** A local file. */
  uri: string;
  /** As what it is shown, whatever its sender called it. */
  type: string;
}

/** A document of this device in the place of the page; phones draw PDF by themselves, and nothing else. */
export const DocumentView = ({ uri }: DocumentViewProps) => (
  <PdfRendererView source={uri} style={{ flex: 1 }} />
);
