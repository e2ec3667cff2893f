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
// with their punctuation. Nobody is named like the link in "@所有人请填写https://example.com".
const mention =
  /@(?:(?!https?:|www\.)[\w.()\-\u3000-\u30FF\u3400-\u4DBF\u4E00-\u9FAF\uAC00-\uD7A3\uFF00-\uFF9F])+/y;

function findMention(text: string, at: number, names: readonly string[]): MarkdownNode | undefined {
  if (text.charAt(at) !== "@") return undefined;
  const name = findName(text, at + 1, names);
  if (!name && isAfterWord(text, at)) return undefined;
  const literal = name ? `@${name}` : match(mention, text, at);
  return literal ? { kind: "at_mention", literal, mentionName: literal.slice(1) } : undefined;
}

/** Not the "https" of "链接:https://example.com". */
const emojiCode = /:[\w+-]+:(?!\w|\/\/)/y;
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

const chinese = "\u3400-\u9fff";
const isChinese = new RegExp(`[${chinese}]`);
/** What parts sentences, or nothing. */
const isPause = /^[\s!?.,;~！？。，、；～…]?$/;

/**
 * Faces stand between sentences. "负责人:@李四", "备注:(“必填”)", "尺码(男):S", {"ids":["a"]} and "|---:|" show none.
 */
function isFace(text: string, at: number, literal: string): boolean {
  if (literal.endsWith(")")) return true;
  const before = text.charAt(at - 1);
  const next = text.charAt(at + literal.length);
  return literal.endsWith("(")
    ? isPause.test(next) && (isPause.test(before) || isChinese.test(before))
    : isPause.test(before) && (isPause.test(next) || /[)）]/.test(next));
}

function findEmoji(text: string, at: number): MarkdownNode | undefined {
  if (text.charAt(at) !== ":" || isAfterWord(text, at)) return undefined;
  const code = match(emojiCode, text, at);
  if (code) return { kind: "emoji", literal: code, emojiName: code.slice(1, -1) };
  const literal = match(emoticon, text, at);
  return literal && isFace(text, at, literal)
    ? { kind: "emoji", literal, emojiName: nameOfEmoticon(literal) }
    : undefined;
}

/** Not in "http:80", "tel:分机" and "http://开头". */
const afterScheme = /:(?:\/{1,3}(?=[\w[])|(?<!(?:https?|ftp):)[a-z\d%+])/iy;
const www = /www\d{0,3}\./iy;
/**
 * An address ends before the first of these. Texts go on behind it without a blank, and Chinese characters may belong to
 * it: "/doc/中文", "/2026年.pdf".
 */
const addressEnd = new RegExp(
  [
    // What no address holds.
    /[\s"<>`\\^{|}«»→\u2010-\u203B\u3000-\u303F\uFF00-\uFF1F]|[\uD83C-\uD83E][\uDC00-\uDFFF]/.source,
    // The text's own bracket or quotation mark: "(https://a.cc)", "https://a.cc/b(密码1234)", "[https://a.cc]".
    `\\)(?<!\\([^()]*\\))|\\((?=[${chinese}])|\\](?<!\\[[\\da-f:]+\\])|'(?!\\w)`,
    // The text's own mark: "https://a.cc/b, ", "https://a.cc/b,谢谢", "https://a.cc/1,https://a.cc/2". Longer rows of
    // them would be looked through from each one.
    `[!*,.:;?_~]{1,9}(?:\\s|https?:|$)|[!*,.:;?]{1,9}[${chinese}]`,
    // The next word: "https://a.cc/b查看", but not in "/2026年会-名单.pdf".
    `(?<=[a-z\\d])[${chinese}]+(?![${chinese}/]|[.?&=#_-]\\w|[_-][${chinese}])`,
  ].join("|"),
  "gi",
);

/** The end of one. "1.开发/测试" and "2.UI/交互" are points of a list, "合同.docx/附件.pdf" files, "Node.js/React" programs. */
const domain =
  /(?:..|\D)\.(?!(?:[jt]sx?|vue|py|html?|json|md|txt|csv|docx?|xlsx?|pptx?|pdf|zip)$)[a-z]{2,4}$/;

/** Looks for a link at a position; the positions must rise from call to call. */
function makeLinkFinder(text: string, linkSchemes: readonly string[]) {
  const findColon = makeRunFinder(text, ":", /[a-z\d+.-]/i);
  const findSlash = makeRunFinder(text, "/", /[a-z\d.-]/i);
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
    return slash && domain.test(text.slice(Math.max(at, slash - 7), slash)) ? slash + 1 : 0;
  }

  return (at: number, isFresh: boolean): MarkdownNode | undefined => {
    if (at > 0 && /[a-z\d]/i.test(text.charAt(at - 1))) return undefined;
    const body = findBody(at, isFresh);
    if (!body) return undefined;
    const rest = text.slice(at);
    addressEnd.lastIndex = body - at;
    const literal = rest.slice(0, addressEnd.exec(rest)?.index);
    if (literal.length <= body - at) return undefined;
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
