/** How many bytes of a text are shown. Longer texts would block the device for minutes. */
export const TEXT_LIMIT = 1_000_000;

/**
 * Returns a page that shows the text of a file, given as base64. The page itself detects the encoding, because the
 * script engines of phones know only UTF-8. Chinese office programs write GBK, or UTF-16 with a byte order mark.
 */
export const makeTextPage = (base64: string) => `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1">
<style>
  body { margin: 12px; font: 14px/1.6 ui-monospace, monospace }
  pre { margin: 0; font: inherit; white-space: pre-wrap; overflow-wrap: anywhere; tab-size: 4 }
  p { color: #888 }
</style>
<pre hidden>${base64}</pre>
<p hidden>文件较大，只显示开头部分</p>
<script>
  const pre = document.querySelector("pre");
  const bytes = Uint8Array.from(atob(pre.textContent), (c) => c.charCodeAt(0));
  const read = (charset) => new TextDecoder(charset).decode(bytes, { stream: true });
  const count = (text, kind) => (text.match(kind) || []).length;
  const mark = bytes[0] * 256 + bytes[1];
  let text = read(mark === 0xfffe ? "utf-16le" : mark === 0xfeff ? "utf-16be" : "utf-8");
  // A few invalid characters do not mean another charset, because a log can be cut anywhere.
  if (count(text, /\\ufffd/g) * 2 > count(text, /[^\\0-\\x7f]/g)) text = read("gb18030");
  pre.textContent = text;
  pre.hidden = false;
  document.querySelector("p").hidden = bytes.length < ${TEXT_LIMIT};
</script>`;
