import type { BlockNode, LineNode, TableCellNode } from "@/ui/text/blocks/nodes";

const text = (literal: string): LineNode => ({ kind: "text", literal });
const paragraph = (literal: string): BlockNode => ({ kind: "paragraph", children: [text(literal)] });
const item = (index: number, ...children: BlockNode[]) => ({ kind: "item" as const, index, children });
const cell = (literal: string, align?: TableCellNode["align"]): TableCellNode => ({
  kind: "table_cell",
  align,
  children: [text(literal)],
});
const table = (rows: TableCellNode[][]): BlockNode => ({
  kind: "table",
  numColumns: rows[0]!.length,
  children: rows.map((children) => ({ kind: "table_row", children })),
});

const code = `export function plan(tasks: Task[]) {
  const open = tasks.filter((task) => task.status !== "Finished" && !task.deleted);
  return open.sort((a, b) => a.end_time - b.end_time);
}

plan([]);
`;

/** A message with every kind of block. Its pictures come from the local service. */
export const everyBlock: BlockNode[] = [
  {
    kind: "paragraph",
    children: [
      text("发布计划见 "),
      { kind: "link", literal: "example.com/plan", destination: "https://example.com/plan" },
      text(" "),
      { kind: "hashtag", hashtag: "发布" },
      text(" "),
      { kind: "editedIndicator" },
    ],
  },
  {
    kind: "blockQuote",
    children: [paragraph("先把测试做完，再定发布的日子。"), paragraph("周五之前告诉我结果。")],
  },
  { kind: "codeBlock", language: "ts", literal: code },
  { kind: "codeBlock", literal: "npm start\n" },
  {
    kind: "list",
    listType: "ordered",
    start: 9,
    tight: true,
    children: [
      item(9, paragraph("准备发布说明，请产品和设计一起看一遍")),
      item(10, paragraph("测试"), {
        kind: "list",
        listType: "bullet",
        tight: true,
        children: [
          item(1, paragraph("手机"), {
            kind: "list",
            listType: "bullet",
            tight: true,
            children: [item(1, paragraph("横屏"))],
          }),
          item(2, paragraph("浏览器")),
        ],
      }),
      item(11, paragraph("发布")),
    ],
  },
  {
    kind: "list",
    listType: "bullet",
    children: [item(1, paragraph("松散的一项")), item(2, paragraph("另一项"))],
  },
  table([
    [cell("任务"), cell("负责人", "center"), cell("工时", "right")],
    [cell("首页改版"), cell("张三", "center"), cell("12", "right")],
    [cell("支付流程与退款流程的联调"), cell("李四", "center"), cell("8.5", "right")],
  ]),
  table([
    ["项目", "一月", "二月", "三月", "四月", "五月"].map((name) => cell(name)),
    ...["华东", "华南", "华北", "西南", "东北", "海外"].map((name) => [
      {
        ...cell(""),
        children: [{ kind: "image" as const, literal: name, source: "/static/emoji/qel_kobi_2.png" }],
      },
      ...["120", "98", "143", "87 万元，含去年结转的部分", "110"].map((value) => cell(value, "right")),
    ]),
  ]),
  { kind: "image", literal: "表情", source: "/static/emoji/qel_kobi_1.png" },
  {
    kind: "image",
    literal: "没有的图片",
    source: "/static/emoji/nothing.png",
    linkDestination: "https://example.com",
  },
];
