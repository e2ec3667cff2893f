import { findName } from "./findName";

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

// One walk from left to right. A message comes from anybody: nothing here may read the rest of the text again
// for each character, or a few thousand well-chosen ones would hold up the list.
function parseParagraph(
  text: string,
  linkSchemes: readonly string[],
  names: readonly string[],
): MarkdownNode[] {
  const nodes: MarkdownNode[] = [];
  const findLink = makeLinkFinder(text, linkSchemes);
  let done = 0;
  const addText = (end: number) => {
    if (end > done) nodes.push({ kind: "text", literal: text.slice(done, end) });
  };
  for (let at = 0; at < text.length;) {
    const node = findMention(text, at, names) ?? findEmoji(text, at) ?? findLink(at, at === done);
    if (node) {
      addText(at);
      nodes.push(node);
      done = at += node.literal.length;
    } else {
      at++;
    }
  }
  addText(text.length);
  return nodes;
}

/** What a sticky pattern matches at the position. */
function match(pattern: RegExp, text: string, at: number): string {
  pattern.lastIndex = at;
  return pattern.exec(text)?.[0] ?? "";
}

const isAfterWord = (text: string, at: number) => at > 0 && /\w/.test(text.charAt(at - 1));

// Full names hold brackets around the name behind a nickname. Chinese, Japanese and Korean characters count
// with their punctuation.
const mention = /@[\w.()\-\u3000-\u30FF\u3400-\u4DBF\u4E00-\u9FAF\uAC00-\uD7A3\uFF00-\uFF9F]+/y;

function findMention(text: string, at: number, names: readonly string[]): MarkdownNode | undefined {
  if (text.charAt(at) !== "@" || isAfterWord(text, at)) return undefined;
  const name = findName(text, at + 1, names);
  const literal = name ? `@${name}` : match(mention, text, at);
  return literal ? { kind: "at_mention", literal, mentionName: literal.slice(1) } : undefined;
}

const emojiCode = /:[\w+-]+:(?!\w)/y;
const emoticon = /:(?:['`\u2019]-?\(|-?[)\](dp[@/s|$o]|-x)(?!\w)/iy;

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

function nameOfEmoticon(literal: string): string {
  const mouth = literal.slice(1).toLowerCase();
  return mouths[mouth] ?? mouths[mouth.replace("-", "")] ?? "cry";
}

function findEmoji(text: string, at: number): MarkdownNode | undefined {
  if (text.charAt(at) !== ":" || isAfterWord(text, at)) return undefined;
  const code = match(emojiCode, text, at);
  if (code) return { kind: "emoji", literal: code, emojiName: code.slice(1, -1) };
  const literal = match(emoticon, text, at);
  return literal ? { kind: "emoji", literal, emojiName: nameOfEmoticon(literal) } : undefined;
}

const afterScheme = /:(?:\/{1,3}|[\p{L}\d%])/uy;
const www = /www\d{0,3}\./iy;
/** Chinese sentences go on behind an address without a blank: these marks always end it. */
const fullWidthMarks = "、。〃〈〉《》「」『』【】〔〕！（），：；？…“”‘’";
const besides = (marks: string) => `[^\\s${marks}${fullWidthMarks}]`;
/** One piece of an address behind its start: marks count only where the address goes on behind them. */
const addressPiece = new RegExp(
  [
    /\[[\da-f:]+\]/.source,
    `${besides("`!()[\\]{;:'\",<>?«»*_")}+`,
    `[*_]+(?=${besides("*_")})`,
    `[\`![\\]{;:'",<>?«»](?=${besides("()<>")})`,
    `\\((?:${besides("()<>")}|\\(${besides("()<>")}+\\))*\\)`,
  ].join("|"),
  "iy",
);

/** Looks for a link at a position; the positions must rise from call to call. */
function makeLinkFinder(text: string, linkSchemes: readonly string[]) {
  const findColon = makeRunFinder(text, ":", /[a-z\d+.-]/i);
  const findSlash = makeRunFinder(text, "/", /[\p{L}\d.-]/u);
  const findAt = makeRunFinder(text, "@", /[\p{L}\p{Nd}!#$%&'*+\-/=?^_`{|}~.]/u);

  /** Where the start of an address ends: its scheme, its "www." or its domain with the first slash. */
  function findBody(at: number, isFresh: boolean): number {
    const colon = findColon(at);
    if (colon && /[a-z]/i.test(text.charAt(at))) {
      const mark = match(afterScheme, text, colon);
      if (mark) return linkSchemes.includes(text.slice(at, colon)) ? colon + mark.length : 0;
    }
    if (/w/i.test(text.charAt(at))) {
      const start = match(www, text, at);
      if (start) return at + start.length;
    }
    // Within running text "and/or" and "v1.beta/2" are more likely than an address.
    if (!isFresh && !"\n`[]\\!<&*_'\"@:;xX~#".includes(text.charAt(at)) && !findAt(at)) return 0;
    const slash = findSlash(at);
    return slash && /\.\p{L}{2,4}$/u.test(text.slice(Math.max(at + 1, slash - 5), slash)) ? slash + 1 : 0;
  }

  return (at: number, isFresh: boolean): MarkdownNode | undefined => {
    if (at > 0 && /[a-z\d]/i.test(text.charAt(at - 1))) return undefined;
    const body = findBody(at, isFresh);
    if (!body) return undefined;
    let end = body;
    for (let piece; (piece = match(addressPiece, text, end));) end += piece.length;
    while (end > body && "?!.,:*_~'\"".includes(text.charAt(end - 1))) end--;
    if (end === body) return undefined;
    const literal = text.slice(at, end);
    return { kind: "link", literal, destination: toAddress(literal) };
  };
}

/**
 * Tells for a position whether only characters of the pattern stand between it and the next `mark`, and then
 * where that is; else 0. The positions must rise from call to call: each character is looked at once.
 */
function makeRunFinder(text: string, mark: string, pattern: RegExp) {
  let start = -1;
  let end = -1;
  return (at: number): number => {
    if (at > end) {
      start = end = text.indexOf(mark, at);
      if (end < 0) start = end = Infinity;
      else while (start > at && pattern.test(text.charAt(start - 1))) start--;
    }
    return start <= at && at < end ? end : 0;
  };
}

/** Percent-encodes what an address may not hold as it is. */
function toAddress(url: string): string {
  const whole = /^www\d{0,3}\./i.test(url) ? `http://${url}` : url;
  try {
    // Not a second time what is encoded already, nor the brackets of a numeric address.
    return encodeURI(whole).replace(/%25(?=[\da-f]{2})|%5[BD]/gi, decodeURIComponent);
  } catch {
    return whole;
  }
}
