import { requireOptionalNativeModule } from "expo";
import { EncodingType, readAsStringAsync } from "expo-file-system/legacy";
import { useEffect, useEffectEvent, useState } from "react";
import { Platform } from "react-native";
import PdfRendererView from "react-native-pdf-renderer";
import { WebView } from "react-native-webview";

import { makeTextPage, TEXT_LIMIT } from "@/common/textPage";

/** The interface of `modules/pdf-check`, which exists only on Android. */
interface PdfCheckModule {
  canDraw(path: string): Promise<boolean>;
}

const pdfCheck = requireOptionalNativeModule<PdfCheckModule>("PdfCheck");

/** The type as which a document is shown, regardless of the type that its sender gave. */
export type DocumentType = "application/pdf" | "text/plain";

export interface DocumentViewProps {
  /** A local file. */
  uri: string;
  type: DocumentType;
  /** Called when the file is damaged or needs a password. */
  onFail(): void;
}

/** Shows a document from this device inside the page. */
export const DocumentView = (props: DocumentViewProps) =>
  props.type === "text/plain" ? <TextView {...props} /> : <PdfView {...props} />;

function PdfView({ uri, onFail }: DocumentViewProps) {
  // Android's viewer expects a path without escapes.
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
