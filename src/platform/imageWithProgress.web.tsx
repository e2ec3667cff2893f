import { useEffect, useEffectEvent, useState } from "react";

import { CachedImage } from "./image";
import type { ImageWithProgressProps } from "./imageWithProgress";

export type { ImageWithProgressProps };

/** An `<img>` reports no progress, so the picture is fetched instead. Its bytes are released when the view unmounts. */
export function ImageWithProgress({ source, onLoadedBytes, onError, ...image }: ImageWithProgressProps) {
  const [address, setAddress] = useState("");
  const tell = useEffectEvent(onLoadedBytes);
  const fail = useEffectEvent((error: string) => onError?.({ error }));
  const { uri } = source;
  const fetchPicture = useEffectEvent((signal: AbortSignal) =>
    fetch(uri, { headers: source.headers, signal }),
  );
  useEffect(() => {
    const stopper = new AbortController();
    let created = "";
    const load = async () => {
      const reply = await fetchPicture(stopper.signal);
      if (!reply.ok || !reply.body) throw new Error(`The picture was refused: ${reply.status}`);
      const parts: BlobPart[] = [];
      let loaded = 0;
      for (const reader = reply.body.getReader(); ;) {
        const { done, value } = await reader.read();
        if (done) break;
        parts.push(value);
        tell((loaded += value.length));
      }
      // Without the type, browsers do not show an SVG.
      const content = new Blob(parts, { type: reply.headers.get("Content-Type") ?? "" });
      if (!stopper.signal.aborted) setAddress((created = URL.createObjectURL(content)));
    };
    load().catch((error) => stopper.signal.aborted || fail(String(error)));
    return () => {
      stopper.abort();
      URL.revokeObjectURL(created);
    };
  }, [uri]);
  return <>{address && <CachedImage source={{ uri: address }} onError={onError} {...image} />}</>;
}
