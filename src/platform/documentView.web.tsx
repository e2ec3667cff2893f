import { useEffect, useEffectEvent, useState } from "react";

import type { DocumentViewProps } from "./documentView";
import { readFile } from "./files.web";

export type { DocumentViewProps };

/** Chinese office programs save tables and notes as GBK. */
async function findCharset(content: Blob) {
  try {
    new TextDecoder("utf-8", { fatal: true }).decode(await content.arrayBuffer());
    return "utf-8";
  } catch {
    return "gb18030";
  }
}

/** The browser shows it in a frame. By its type nothing in it can run: it is never a page. */
export function DocumentView({ uri, type, onFail }: DocumentViewProps) {
  const [address, setAddress] = useState("");
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    let created = "";
    let isShown = true;
    readFile(uri).then(async (content) => {
      const read = type.endsWith("utf-8") ? type.replace("utf-8", await findCharset(content)) : type;
      if (isShown) setAddress((created = URL.createObjectURL(content.slice(0, content.size, read))));
    }, fail);
    return () => {
      isShown = false;
      URL.revokeObjectURL(created);
    };
  }, [uri, type]);
  return (
    <>{address && <iframe src={address} title="文件" style={{ border: 0, flex: 1, width: "100%" }} />}</>
  );
}
