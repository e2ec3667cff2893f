import { findNameAt } from "./findNameAt";

/** `literal` is the text as it was written, so the literals of all nodes together form the paragraph. */
export type MarkdownNode =
  | { kind: "text"; literal: string }
  | { kind: "link"; literal: string; destination: string }
  | { kind: "at_mention"; literal: string; mentionName: string }
  | { kind: "emoji"; literal: string; emojiName: string };

/**
 * Splits a message into paragraphs, which are separated by empty lines. Only mentions, emoji and links have a meaning
 * in them. An address becomes a link when its scheme is one of `linkSchemes`, in the same case, or when it has no
 * scheme. `names` are the full names of the mentioned members.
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

// Anybody can send a message. The code below must not read the rest of the text again for each character, because then
// a few thousand well-chosen characters would block the message list.
function parseParagraph(
  text: string,
  linkSchemes: readonly string[],
  names: readonly string[],
): MarkdownNode[] {
  const nodes: MarkdownNode[] = [];
  let parsedEnd = 0;
  const addText = (end: number) => {
    if (end > parsedEnd) nodes.push({ kind: "text", literal: text.slice(parsedEnd, end) });
  };
  for (const { 0: marker, index } of text.matchAll(markers)) {
    const scheme = marker === ":" ? findScheme(text, index, linkSchemes) : "";
    const start = index - scheme.length;
    if (start < parsedEnd) continue;
    const node =
      marker === "@"
        ? findMention(text, index, names)
        : marker === ":" && !scheme
          ? findEmoji(text, index)
          : findLink(text, start, index + marker.length);
    if (!node) continue;
    addText(start);
    nodes.push(node);
    parsedEnd = start + node.literal.length;
  }
  addText(text.length);
  return nodes;
}

const { raw } = String;
const oneOf = (...patterns: string[]) => `(?:${patterns.join("|")})`;

/** Finds the places where something other than plain text can be. */
const markers = new RegExp(
  oneOf(
    // "@" begins a mention. ":" begins an emoji or ends a scheme.
    "[@:]",
    // An address that begins with "www". It needs a scheme if it has a port.
    raw`(?<![A-Za-z\d])[Ww]{3}\d{0,3}\.(?![\w.-]{0,60}:[\w/%])`,
    // A domain at the very beginning of the paragraph. With other endings, such text is more often a file, a program or
    // a list item: "main.go/test.go", "Node.js/React", "2.UI/交互". In "1.github.com/a", the number belongs to a list.
    raw`^(?!\d{1,2}\.[\w-]+\.)[A-Za-z\d][A-Za-z\d.-]*\.(?:com|cn|net|org)/`,
  ),
  "g",
);

/** Returns the text that a sticky pattern matches at the position. */
function match(pattern: RegExp, text: string, at: number): string {
  pattern.lastIndex = at;
  return pattern.exec(text)?.[0] ?? "";
}

// A full name can be a nickname with the real name in brackets. Chinese, Japanese and Korean characters are allowed
// together with their punctuation. A name ends where a link begins, as in "@所有人请填写https://example.com".
const mention =
  /(?<!\w)@(?:(?!https?:|www\.)[\w.()\-\u3000-\u30FF\u3400-\u4DBF\u4E00-\u9FAF\uAC00-\uD7A3\uFF00-\uFF9F])+/y;

function findMention(text: string, at: number, names: readonly string[]): MarkdownNode | undefined {
  const name = findNameAt(text, at + 1, names);
  const literal = name ? `@${name}` : match(mention, text, at);
  return literal ? { kind: "at_mention", literal, mentionName: literal.slice(1) } : undefined;
}

/** Includes Japanese and Korean. */
const chinese = raw`\u3040-\ud7ff`;
const separator = raw`[\s!?.,;~！？。，、；～…]`;

/** Does not match the "https" in "链接:https://example.com". */
const emojiCode = /(?<!\w):[\w+-]+:(?!\w|\/\/)/y;
/**
 * Matches faces such as ":)" between sentences. These contain none: "负责人:@李四", "备注:(必填)", "尺码(男):S", {"ids":["a"]},
 * "|---:|" and "冒号(:)".
 */
const emoticon = new RegExp(
  oneOf(
    raw`(?<![\w(]):-?\)(?!\w)`,
    raw`(?<=^|${separator}|[${chinese}]):['\`\u2019]?-?\((?=${separator}|$)`,
    raw`(?<=^|${separator}):(?:-?[\]dp[@/s|$o]|-x)(?=${separator}|[)）]|$)`,
  ),
  "iy",
);

/** Emoji names by mouth, which is what follows the colon. A nose ("-") changes the meaning only where it is listed. */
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

function getEmoticonName(literal: string): string {
  const mouth = literal.slice(1).toLowerCase();
  return mouths[mouth] ?? mouths[mouth.replace("-", "")] ?? "cry";
}

function findEmoji(text: string, at: number): MarkdownNode | undefined {
  const code = match(emojiCode, text, at);
  if (code) return { kind: "emoji", literal: code, emojiName: code.slice(1, -1) };
  const literal = match(emoticon, text, at);
  return literal ? { kind: "emoji", literal, emojiName: getEmoticonName(literal) } : undefined;
}

/** The colon after a scheme, if an address follows. Does not match in "http:80", "tel:分机" and "http://开头". */
const afterScheme = /:(?:\/\/[\w[]|(?<!(?:https?|ftp):)[\w%+])/y;

/** Returns the scheme before the colon, or an empty string when no address begins there. */
function findScheme(text: string, colon: number, linkSchemes: readonly string[]): string {
  const isScheme = (name: string) =>
    text.endsWith(name, colon) && !/[a-z\d]/i.test(text.charAt(colon - name.length - 1));
  return (match(afterScheme, text, colon) && linkSchemes.find(isScheme)) || "";
}

const addressLetter = raw`[\w\u00c0-\u1fff/%#&=+$-]`;
/** Brackets can contain others, as in "?_g=(time:(from:now-15m,to:now))". */
const brackets = (depth: number): string =>
  raw`\((?:[^\s()\u2000-\uffff]${depth ? `|${brackets(depth - 1)}` : ""})*\)`;
/** The rest of an address after its scheme, its "www." or its domain. Text can follow without a space. */
const address = new RegExp(
  `${oneOf(
    addressLetter,
    // Punctuation and brackets inside the address. Those of the text do not match: "https://a.cc/b,谢谢",
    // "https://a.cc/1,https://a.cc/2", "(https://a.cc)", "https://a.cc/b(密码1234)".
    raw`[!*,.:;?'~@]+(?!https?:)(?=${addressLetter})`,
    raw`\[[\w:]*\]`,
    brackets(5),
    // Chinese in the address, as in "/doc/中文". The next word of the text does not match: "https://a.cc/b查看".
    raw`(?<=[/=#&_${chinese}-])[${chinese}]`,
    // Chinese after a letter or digit, if a file extension or a parameter follows: "/2026年会-名单.pdf",
    // "?q=2026年会&page=2". Does not match in "https://a.cc/1时间12.26" and "https://a.cc/b查看R&D".
    raw`[${chinese}](?=[\w${chinese}/-]{0,60}(?:&\w{1,30}=|\.(?:7z|[a-z][a-z\d]{1,3})(?![\w.])))`,
  )}+`,
  "iy",
);

/** `body` is the position after the scheme, the "www." or the domain. */
function findLink(text: string, start: number, body: number): MarkdownNode | undefined {
  const rest = match(address, text, body);
  if (!rest) return undefined;
  const literal = text.slice(start, body) + rest;
  const hasScheme = text[body - 1] === ":";
  return { kind: "link", literal, destination: encodeAddress(hasScheme ? literal : `http://${literal}`) };
}

/** Percent-encodes the characters that an address must not contain. */
function encodeAddress(url: string): string {
  // Restores what was encoded already, and the brackets of an IPv6 address.
  return encodeURI(url).replace(/%25(?=[\da-f]{2})|%5[BD]/gi, decodeURIComponent);
}
