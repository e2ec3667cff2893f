import { requireOptionalNativeModule } from "expo";
import { useEffect, useEffectEvent, useState } from "react";
import { Platform } from "react-native";
import PdfRendererView from "react-native-pdf-renderer";

/** What `modules/pdf-check` offers, on Android only. */
interface PdfCheckModule {
  canDraw(path: string): Promise<boolean>;
}

const pdfCheck = requireOptionalNativeModule<PdfCheckModule>("PdfCheck");

export interface DocumentViewProps {
  /** A local file. */
  uri: string;
  /** As what it is shown, whatever its sender called it. */
  type: string;
  /** The file is damaged, or wants a password. */
  onFail(): void;
}

/** A document of this device in the place of the page; phones draw PDF by themselves, and nothing else. */
export function DocumentView({ uri, onFail }: DocumentViewProps) {
  // Android's viewer takes a path as it stands.
  const source = Platform.OS === "android" ? decodeURIComponent(uri.replace("file://", "")) : uri;
  const [isChecked, setChecked] = useState(!pdfCheck);
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    void pdfCheck?.canDraw(source).then((can) => (can ? setChecked(true) : fail()));
  }, [source]);
  return isChecked && <PdfRendererView source={source} onError={onFail} style={{ flex: 1 }} />;
}
