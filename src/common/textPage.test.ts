import { makeTextPage, TEXT_LIMIT } from "./textPage";

/** Runs the page's script on the page's content. */
function show(bytes: Buffer) {
  const page = makeTextPage(bytes.toString("base64"));
  const pre = { textContent: /<pre hidden>(.*)<\/pre>/.exec(page)![1]! };
  const note = { hidden: true };
  const script = /<script>([^]*)<\/script>/.exec(page)![1]!;
  new Function("document", script)({ querySelector: (tag: string) => (tag === "pre" ? pre : note) });
  return { text: pre.textContent, isCut: !note.hidden };
}

const utf16 = Buffer.from("\ufeff金额\t五", "utf16le");

test.each([
  ["UTF-8", Buffer.from("金额,五"), "金额,五"],
  ["UTF-8 with a byte order mark", Buffer.from("\ufeff金额,五"), "金额,五"],
  [
    "a log cut within a character",
    Buffer.from("五金额已经改过了，请查看").subarray(1),
    "\ufffd\ufffd金额已经改过了，请查看",
  ],
  ["GBK", Buffer.from([0xbd, 0xf0, 0xb6, 0xee, 0x2c, 0xce, 0xe5]), "金额,五"],
  ["UTF-16", utf16, "金额\t五"],
  ["big-endian UTF-16", Buffer.from(utf16).swap16(), "金额\t五"],
  ["an empty file", Buffer.alloc(0), ""],
])("a text file is decoded by its encoding: %s", (_, bytes, text) => {
  expect(show(bytes)).toEqual({ text, isCut: false });
});

test("a text that is cut shows a note", () => {
  expect(show(Buffer.alloc(TEXT_LIMIT, "a")).isCut).toBe(true);
});
