import { parseMessage, type MarkdownNode } from "./parseMessage";

const schemes = ["http", "https", "ftp", "mailto", "tel"];

function write(node: MarkdownNode): string {
  switch (node.kind) {
    case "text":
      return node.literal;
    case "at_mention":
      return `{${node.mentionName}}`;
    case "emoji":
      return `{${node.literal} = ${node.emojiName}}`;
    case "link":
      return `{${node.literal}}`;
  }
}

/** Returns each paragraph as a text, with its mentions, emoji and links in braces. */
const read = (message: string) => parseMessage(message, schemes).map((nodes) => nodes.map(write).join(""));

test.each([
  ["", []],
  [" \r\n\t\n", []],
  ["\u3000\u3000", []],
  ["  a\r\nb", ["a\nb"]],
  ["a\n \t\n\n    b", ["a", "b"]],
  ["# 标题\n> **引用**\n- `项` &amp; \\*", ["# 标题\n> **引用**\n- `项` &amp; \\*"]],
])("paragraphs are recognized in %j", (message, paragraphs) => expect(read(message)).toEqual(paragraphs));

test.each([
  ["@张三 你好", "{张三} 你好"],
  ["你好@Tom(汤姆) @", "你好{Tom(汤姆)} @"],
  ["abc@def", "abc@def"],
  [":smile:你好", "{:smile: = smile}你好"],
  ["a:smile: :smile:b", "a:smile: :smile:b"],
  [":D: :SMILE:", "{:D: = D} {:SMILE: = SMILE}"],
  ["你:) :o) :-o", "你{:) = slightly_smiling_face} {:o = open_mouth}) {:-o = scream}"],
  [":’-( :-D :-x", "{:’-( = cry} {:-D = smile} {:-x = mask}"],
  ["a:) :)b ;) <3 :x", "a:) :)b ;) <3 :x"],
  ["负责人:@李四 备注:(必填) 尺码:S", "负责人:{李四} 备注:(必填) 尺码:S"],
  ["绩效(Q3):S 备注:(“必填”) 差额:(-3元)", "绩效(Q3):S 备注:(“必填”) 差额:(-3元)"],
  ['{"ids":["a"]} |---:|', '{"ids":["a"]} |---:|'],
  ["冒号(:) 哈哈 :D", "冒号(:) 哈哈 {:D = smile}"],
  ["好吧:( 谢谢:)再见", "好吧{:( = slightly_frowning_face} 谢谢{:) = slightly_smiling_face}再见"],
])("mentions and emoji are recognized in %j", (message, text) => expect(read(message)).toEqual([text]));

test.each([
  ["@张三，你好 @张三丰", "{张三}，你好 {张三丰}"],
  ["OK@张三 zhang@example.com", "OK{张三} zhang@example.com"],
  ["https://a.cc/doc@张三", "{https://a.cc/doc}{张三}"],
  ["@买买提·艾力 @John Smith, @Johnny", "{买买提·艾力} {John Smith}, {Johnny}"],
])("the names of known members are recognized in %j", (message, text) => {
  const names = ["张三", "买买提·艾力", "John", "John Smith"];
  expect(parseMessage(message, schemes, names)[0]!.map(write).join("")).toBe(text);
});

test.each([
  ["see http://example.com.", "see {http://example.com}."],
  ["(https://example.org/wiki/Foo_(bar))", "({https://example.org/wiki/Foo_(bar)})"],
  ["(https://a.cc/#/?_g=(a:!(),b:(c:(d:1))))", "({https://a.cc/#/?_g=(a:!(),b:(c:(d:1)))})"],
  ["看https://example.com/a?t=12:30，谢谢 好", "看{https://example.com/a?t=12:30}，谢谢 好"],
  [
    "链接:https://example.com/doc查看 https://a.cc/2026年.pdf——打开",
    "链接:{https://example.com/doc}查看 {https://a.cc/2026年.pdf}——打开",
  ],
  ["https://example.com/a、https://example.com/b。", "{https://example.com/a}、{https://example.com/b}。"],
  [
    "“https://example.com/wiki/中文” https://a.cc/doc(密码1234)",
    "“{https://example.com/wiki/中文}” {https://a.cc/doc}(密码1234)",
  ],
  [
    "https://a.cc/12-26_会议纪要.docx https://a.cc/2026年会-照片.7z",
    "{https://a.cc/12-26_会议纪要.docx} {https://a.cc/2026年会-照片.7z}",
  ],
  [
    "https://a.cc/2026年Q1报告.pdf请查收 https://a.cc/?q=2026年会&page=2",
    "{https://a.cc/2026年Q1报告.pdf}请查收 {https://a.cc/?q=2026年会&page=2}",
  ],
  [
    "https://a.cc/j/123时间12.26下午 https://a.cc/doc查看R&D资料",
    "{https://a.cc/j/123}时间12.26下午 {https://a.cc/doc}查看R&D资料",
  ],
  ["http://wiki.corp/项目文档 以http://开头", "{http://wiki.corp/项目文档} 以http://开头"],
  ["看https://a.cc/doc,谢谢 https://a.cc/doc.谢谢", "看{https://a.cc/doc},谢谢 {https://a.cc/doc}.谢谢"],
  ["https://a.cc/1,https://a.cc/2?q=中文😊", "{https://a.cc/1},{https://a.cc/2?q=中文}😊"],
  [
    "(见https://a.cc/doc.) https://a.cc/doc✅ https://a.cc/b[微笑]",
    "(见{https://a.cc/doc}.) {https://a.cc/doc}✅ {https://a.cc/b}[微笑]",
  ],
  ["https://a.cc/s/1aB_ https://a.cc/b?x[]=1&y[k]=2", "{https://a.cc/s/1aB_} {https://a.cc/b?x[]=1&y[k]=2}"],
  ["http://a.cc/\uD83D http://a.cc/(\uD83D)", "{http://a.cc/}\uD83D {http://a.cc/}(\uD83D)"],
  [
    '{"url":"https://a.cc/b","id":1} <https://a.cc>获取',
    '{"url":"{https://a.cc/b}","id":1} <{https://a.cc}>获取',
  ],
  ["@所有人请填写https://a.cc/form", "{所有人请填写}{https://a.cc/form}"],
  ["https://a.cc/@li/1 https://a.cc/?u=https://b.cc", "{https://a.cc/@li/1} {https://a.cc/?u=https://b.cc}"],
  ["tel:10086 或 mailto:a@example.com", "{tel:10086} 或 {mailto:a@example.com}"],
  ["www.example.com: www.example.com/b", "{www.example.com}: {www.example.com/b}"],
  ["example.com/a and/or example.com/a", "{example.com/a} and/or example.com/a"],
  ["1.开发/测试\n2.UI/交互 a.cc/b", "1.开发/测试\n2.UI/交互 a.cc/b"],
  [
    "Node.js/React\n合同.docx/附件.pdf\nconfig.json/配置",
    "Node.js/React\n合同.docx/附件.pdf\nconfig.json/配置",
  ],
  ["main.go/test.go", "main.go/test.go"],
  ["1.Github.com/a", "1.Github.com/a"],
  ["360.com.cn/a", "{360.com.cn/a}"],
  ["-github.com/a", "-github.com/a"],
  ["http:80端口 https:证书过期 tel:分机", "http:80端口 https:证书过期 tel:分机"],
  ["1http://a.cc HTTP://A.CC javascript:alert(1)", "1http://a.cc HTTP://A.CC javascript:alert(1)"],
  ["www.example.com:80 http:// www...", "www.example.com:80 http:// www..."],
])("links are recognized in %j", (message, text) => expect(read(message)).toEqual([text]));

test.each([
  ["www.example.com", "http://www.example.com"],
  ["www.example.com:#产品", "http://www.example.com:#%E4%BA%A7%E5%93%81"],
  ["Example.com/a", "http://Example.com/a"],
  ["http://a.cc/b/中文", "http://a.cc/b/%E4%B8%AD%E6%96%87"],
  ["http://a.cc/%2F%zz", "http://a.cc/%2F%25zz"],
  ["http://[::1]:80/a", "http://[::1]:80/a"],
])("the link %s leads to %s", (literal, destination) =>
  expect(parseMessage(literal, schemes)).toEqual([[{ kind: "link", literal, destination }]]),
);
