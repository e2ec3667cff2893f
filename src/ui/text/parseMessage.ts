import { findNameAt } from "./findNameAt";

/** `literal` is what was written, so the literals of all nodes make up their paragraph. */
export type MarkdownNode =
  | { kind: "text"; literal: string }
  | { kind: "link"; literal: string; destination: string }
  | { kind: "at_mention"; literal: string; mentionName: string }
  | { kind: "emoji"; literal: string; emojiName: string };

/**
 * The paragraphs of a message, which empty lines part. Only mentions, emoji and links mean anything in them.
 * An address becomes a link when its scheme is one of `linkSchemes`, written just so, or when it has none. `names` are
 * the full names of those who are mentioned.
 */
export function parseMessage(
  message: string,
  linkSchemes: readonly string[],
  names: readonly string[] = [],
): MarkdownNode[][] {
  return message
    .replaceAll("\0", "\uFFFD")
    .replace(/\r\n?/g, "\n")
    .replace(/^[ \t]+/gm, "")
    .split(/\n\n+/)
    .map((paragraph) => paragraph.trim())
    .filter(Boolean)
    .map((paragraph) => parseParagraph(paragraph, linkSchemes, names));
}

// A message comes from anybody: nothing here may read the rest of the text again for each character, or a few thousand
// well-chosen ones would hold up the list.
function parseParagraph(
  text: string,
  linkSchemes: readonly string[],
  names: readonly string[],
): MarkdownNode[] {
  const nodes: MarkdownNode[] = [];
  let done = 0;
  const addText = (end: number) => {
    if (end > done) nodes.push({ kind: "text", literal: text.slice(done, end) });
  };
  for (const { 0: sign, index } of text.matchAll(signs)) {
    const scheme = sign === ":" ? findScheme(text, index, linkSchemes) : "";
    const start = index - scheme.length;
    if (start < done) continue;
    const node =
      sign === "@"
        ? findMention(text, index, names)
        : sign === ":" && !scheme
          ? findEmoji(text, index)
          : findLink(text, start, index + sign.length);
    if (!node) continue;
    addText(start);
    nodes.push(node);
    done = start + node.literal.length;
  }
  addText(text.length);
  return nodes;
}

const { raw } = String;
const oneOf = (...patterns: string[]) => `(?:${patterns.join("|")})`;

/** What tells that something other than text is here. */
const signs = new RegExp(
  oneOf(
    // A mention; an emoji, or the end of a scheme.
    "[@:]",
    // With a port it needs a scheme.
    raw`(?<![A-Za-z\d])[Ww]{3}\d{0,3}\.(?![\w.-]{0,60}:[\w/%])`,
    // A domain in front of all. With other endings it is more often a file, a program or a point of a list:
    // "main.go/test.go", "Node.js/React", "2.UI/交互".
    raw`^[A-Za-z\d.-]+\.(?:com|cn|net|org)/`,
  ),
  "g",
);

/** What a sticky pattern matches at the position. */
function match(pattern: RegExp, text: string, at: number): string {
  pattern.lastIndex = at;
  return pattern.exec(text)?.[0] ?? "";
}

// Full names hold brackets around the name behind a nickname. Chinese, Japanese and Korean characters count
// with their punctuation. Nobody is named like the link in "@所有人请填写https://example.com".
const mention =
  /(?<!\w)@(?:(?!https?:|www\.)[\w.()\-\u3000-\u30FF\u3400-\u4DBF\u4E00-\u9FAF\uAC00-\uD7A3\uFF00-\uFF9F])+/y;

function findMention(text: string, at: number, names: readonly string[]): MarkdownNode | undefined {
  const name = findNameAt(text, at + 1, names);
  const literal = name ? `@${name}` : match(mention, text, at);
  return literal ? { kind: "at_mention", literal, mentionName: literal.slice(1) } : undefined;
}

/** With Japanese and Korean. */
const chinese = raw`\u3040-\ud7ff`;
const pause = raw`[\s!?.,;~！？。，、；～…]`;

/** Not the "https" of "链接:https://example.com". */
const emojiCode = /(?<!\w):[\w+-]+:(?!\w|\/\/)/y;
/**
 * Faces stand between sentences. "负责人:@李四", "备注:(必填)", "尺码(男):S", {"ids":["a"]}, "|---:|" and "冒号(:)" show none.
 */
const face = new RegExp(
  oneOf(
    raw`(?<![\w(]):-?\)(?!\w)`,
    raw`(?<=^|${pause}|[${chinese}]):['\`\u2019]?-?\((?=${pause}|$)`,
    raw`(?<=^|${pause}):(?:-?[\]dp[@/s|$o]|-x)(?=${pause}|[)）]|$)`,
  ),
  "iy",
);

/** By what follows the eyes; a nose between them changes the meaning only where it is listed. */
const mouths: Record<string, string> = {
  ")": "slightly_smiling_face",
  "]": "smirk",
  d: "smile",
  p: "stuck_out_tongue",
  "[": "rage",
  "@": "rage",
  "(": "slightly_frowning_face",
  "/": "confused",
  s: "confounded",
  "|": "neutral_face",
  $: "flushed",
  o: "open_mouth",
  "-o": "scream",
  "-x": "mask",
};

function nameOfFace(literal: string): string {
  const mouth = literal.slice(1).toLowerCase();
  return mouths[mouth] ?? mouths[mouth.replace("-", "")] ?? "cry";
}

function findEmoji(text: string, at: number): MarkdownNode | undefined {
  const code = match(emojiCode, text, at);
  if (code) return { kind: "emoji", literal: code, emojiName: code.slice(1, -1) };
  const literal = match(face, text, at);
  return literal ? { kind: "emoji", literal, emojiName: nameOfFace(literal) } : undefined;
}

/** Not in "http:80", "tel:分机" and "http://开头". */
const afterScheme = /:(?:\/\/[\w[]|(?<!(?:https?|ftp):)[\w%+])/y;

/** The scheme before a colon with which an address begins. */
function findScheme(text: string, colon: number, linkSchemes: readonly string[]): string {
  const isScheme = (name: string) =>
    text.endsWith(name, colon) && !/[a-z\d]/i.test(text.charAt(colon - name.length - 1));
  return (match(afterScheme, text, colon) && linkSchemes.find(isScheme)) || "";
}

const addressLetter = raw`[\w\u00c0-\u1fff/%#&=+$-]`;
/** An address behind its start. Texts go on behind it without a blank. */
const address = new RegExp(
  `${oneOf(
    addressLetter,
    // Marks and brackets of its own, not those of the text: "https://a.cc/b,谢谢", "https://a.cc/1,https://a.cc/2",
    // "(https://a.cc)", "https://a.cc/b(密码1234)".
    raw`[!*,.:;?'~@]+(?!https?:)(?=${addressLetter})`,
    raw`\[[\w:]*\]|\([^\s()\u2000-\uffff]*\)`,
    // Chinese as in "/doc/中文", not the next word of the text: "https://a.cc/b查看".
    raw`(?<=[/=#&_${chinese}-])[${chinese}]`,
    // The same behind a letter or digit, where it goes on: "/2026年会-名单.pdf", "?q=2026年会&page=2". Not in
    // "https://a.cc/1时间12.26" and "https://a.cc/b查看R&D".
    raw`[${chinese}](?=[\w${chinese}/-]{0,60}(?:&\w{1,30}=|\.(?:7z|[a-z][a-z\d]{1,3})(?![\w.])))`,
  )}+`,
  "iy",
);

/** `body`: where the address goes on behind its scheme, its "www." or its domain. */
function findLink(text: string, start: number, body: number): MarkdownNode | undefined {
  const rest = match(address, text, body);
  if (!rest) return undefined;
  const literal = text.slice(start, body) + rest;
  return { kind: "link", literal, destination: toAddress(literal) };
}

/** Percent-encodes what an address may not hold as it is. */
function toAddress(url: string): string {
  const whole = /^[a-z][a-z\d+.-]*:/i.test(url) ? url : `http://${url}`;
  // Not a second time what is encoded already, nor the brackets of a numeric address.
  return encodeURI(whole).replace(/%25(?=[\da-f]{2})|%5[BD]/gi, decodeURIComponent);
}
