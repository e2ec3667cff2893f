import { requireOptionalNativeModule } from "expo";
import { EncodingType, readAsStringAsync } from "expo-file-system/legacy";
import { useEffect, useEffectEvent, useState } from "react";
import { Platform } from "react-native";
import PdfRendererView from "react-native-pdf-renderer";
import { WebView } from "react-native-webview";

import { makeTextPage, TEXT_LIMIT } from "@/common/textPage";

/** What `modules/pdf-check` offers, on Android only. */
interface PdfCheckModule {
  canDraw(path: string): Promise<boolean>;
}

const pdfCheck = requireOptionalNativeModule<PdfCheckModule>("PdfCheck");

/** As what a document is shown, whatever its sender called it. */
export type DocumentType = "application/pdf" | "text/plain";

export interface DocumentViewProps {
  /** A local file. */
  uri: string;
  type: DocumentType;
  /** The file is damaged, or wants a password. */
  onFail(): void;
}

/** A document of this device in the place of the page. */
export const DocumentView = (props: DocumentViewProps) =>
  props.type === "text/plain" ? <TextView {...props} /> : <PdfView {...props} />;

function PdfView({ uri, onFail }: DocumentViewProps) {
  // Android's viewer takes a path as it stands.
  const source = Platform.OS === "android" ? decodeURIComponent(uri.replace("file://", "")) : uri;
  const [isChecked, setChecked] = useState(!pdfCheck);
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    void pdfCheck?.canDraw(source).then((can) => (can ? setChecked(true) : fail()));
  }, [source]);
  return isChecked && <PdfRendererView source={source} onError={onFail} style={{ flex: 1 }} />;
}

function TextView({ uri, onFail }: DocumentViewProps) {
  const [html, setHtml] = useState("");
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    readAsStringAsync(uri, { encoding: EncodingType.Base64, position: 0, length: TEXT_LIMIT }).then(
      (base64) => setHtml(makeTextPage(base64)),
      fail,
    );
  }, [uri]);
  return !!html && <WebView source={{ html }} style={{ flex: 1 }} />;
}
