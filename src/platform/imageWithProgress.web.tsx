import { useEffect, useEffectEvent, useState } from "react";

import { CachedImage } from "./image";
import type { ImageWithProgressProps } from "./imageWithProgress";

export type { ImageWithProgressProps };

/** An `<img>` reports no progress, so the picture is fetched instead. Its bytes are released when the view unmounts. */
export function ImageWithProgress({ source, onLoadedBytes, onError, ...image }: ImageWithProgressProps) {
  const [address, setAddress] = useState("");
  const reportProgress = useEffectEvent(onLoadedBytes);
  const fail = useEffectEvent((error: string) => onError?.({ error }));
  const { uri } = source;
  const fetchPicture = useEffectEvent((signal: AbortSignal) =>
    fetch(uri, { headers: source.headers, signal }),
  );
  useEffect(() => {
    const controller = new AbortController();
    let objectUrl = "";
    const load = async () => {
      const reply = await fetchPicture(controller.signal);
      if (!reply.ok || !reply.body) throw new Error(`The picture was refused: ${reply.status}`);
      const parts: BlobPart[] = [];
      let loaded = 0;
      for (const reader = reply.body.getReader(); ;) {
        const { done, value } = await reader.read();
        if (done) break;
        parts.push(value);
        reportProgress((loaded += value.length));
      }
      // Without the type, browsers do not show an SVG.
      const content = new Blob(parts, { type: reply.headers.get("Content-Type") ?? "" });
      if (!controller.signal.aborted) setAddress((objectUrl = URL.createObjectURL(content)));
    };
    load().catch((error) => controller.signal.aborted || fail(String(error)));
    return () => {
      controller.abort();
      URL.revokeObjectURL(objectUrl);
    };
  }, [uri]);
  return <>{address && <CachedImage source={{ uri: address }} onError={onError} {...image} />}</>;
}
