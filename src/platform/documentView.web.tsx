import { useEffect, useEffectEvent, useState } from "react";

import { makeTextPage, TEXT_LIMIT } from "@/common/textPage";

import type { DocumentViewProps } from "./documentView";
import { readFile } from "./files.web";

export type { DocumentViewProps };

const toBase64 = (content: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).split(",")[1] ?? "");
    reader.onerror = reject;
    reader.readAsDataURL(content);
  });

/** Shows the document in a frame. Its type is set here, so that no script in the file can run. */
export function DocumentView({ uri, type, onFail }: DocumentViewProps) {
  const [source, setSource] = useState<{ src?: string; srcDoc?: string }>();
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    let objectUrl = "";
    let isShown = true;
    const load = async () => {
      const content = await readFile(uri);
      const srcDoc = type === "text/plain" && makeTextPage(await toBase64(content.slice(0, TEXT_LIMIT)));
      if (!isShown) return;
      setSource(
        srcDoc
          ? { srcDoc }
          : { src: (objectUrl = URL.createObjectURL(content.slice(0, content.size, type))) },
      );
    };
    load().catch(fail);
    return () => {
      isShown = false;
      URL.revokeObjectURL(objectUrl);
    };
  }, [uri, type]);
  return (
    <>
      {source && (
        <iframe
          {...source}
          title="文件"
          // The browser's PDF viewer does not work in a sandbox.
          sandbox={source.srcDoc && "allow-scripts"}
          style={{ border: 0, flex: 1, width: "100%" }}
        />
      )}
    </>
  );
}
