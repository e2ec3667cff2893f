// What it costs to parse the text of a message, including texts that are hard on the parser.
import { joinLines } from "@/common/characters";
import { parseMessage } from "@/ui/text/parseMessage";

const schemes = ["http", "https", "ftp", "mailto", "tel"];
const length = 4000;

/** Repeats the text up to `length`. `last` is the final character, at which a long match may still fail. */
const fill = (text: string, last = "") => text.repeat(length).slice(0, length - last.length) + last;

const texts: Record<string, string> = {
  "Chinese sentences": fill("明天上午十点开会，请大家提前准备好本周的数据。"),
  "English sentences": fill("We'll meet at ten tomorrow; please bring the numbers of this week. "),
  "mentions, emoji and links": fill("@张三 看一下 https://example.com/a?b=1 :smile: 谢谢 :) "),
  "one word": fill("a"),
  "one word before a colon": fill("a", ":"),
  "one word before a slash": fill("a.", "/"),
  "one word before an @": fill("a", "@"),
  "refused schemes": fill("x:1-"),
  "nested starts of addresses": fill("www.a/", ":1"),
  "addresses with marks": fill("www.a.cc:!b/"),
  "addresses behind brackets": fill("a.cc/(b)("),
  "open brackets": fill("www.a("),
  "many groups in one bracket": `www.a(${fill("(b)")}`,
  "an address that ends in marks": `www.a${fill("*_")}`,
  "an address of dots": `www.${fill(".")}`,
  "square brackets": fill("www.a[aaaa"),
  colons: fill(":"),
  "emoji codes without an end": fill(":a-"),
  "at signs": fill("@"),
  "Chinese in an address": `www.a/${fill("a年会a年会.pdf/")}`,
  "blank lines": fill(" \n"),
  blanks: `a${fill(" ", "a")}`,
};

function measure(parse: (text: string) => unknown, text: string): string {
  const times = Array.from({ length: 101 }, () => {
    const start = performance.now();
    parse(text);
    return performance.now() - start;
  });
  const time = times.sort((a, b) => a - b)[50]!;
  return ((time * 1e6) / text.length).toFixed(0).padStart(7);
}

console.log(`Microseconds per 1,000 characters of a message of ${length}, median of 101`);
console.log("message preview  text");
for (const [name, text] of Object.entries(texts))
  console.log(
    measure((message) => parseMessage(message, schemes), text),
    measure(joinLines, text),
    "",
    name,
  );
