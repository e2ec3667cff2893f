import type { Result } from "@/common/result";

import { makePager, type Pages } from "./makePager";

type Step = ["ask", string] | ["more"] | ["stop"] | ["answer", number, number] | ["fail", number];

/** Requests are numbered as they are sent; an answer has so many items, "a0", "a1", … for the question "a". */
async function play(steps: Step[]) {
  const sent: { start: string; settle: (result: Result<string[]>) => void }[] = [];
  let shown: Pages<string, string> | undefined;
  const pages = makePager<string, string>(
    (question, held) =>
      new Promise((settle) => void sent.push({ start: `${question}${held.length}`, settle })),
    (now) => void (shown = now),
    2,
  );
  for (const [what, which, count] of steps) {
    if (what === "ask") pages.ask(which);
    else if (what === "more") pages.more();
    else if (what === "stop") pages.stop();
    else {
      const { start, settle } = sent[which]!;
      if (what === "fail") settle({ error: new Error("no") as never });
      else
        settle({ data: Array.from({ length: count }, (_, i) => `${start[0]}${Number(start.slice(1)) + i}`) });
      await new Promise(process.nextTick);
    }
  }
  return [sent.map((one) => one.start).join(" "), shown?.items?.join(" ") ?? null, shown?.isLoading];
}

test("a page that belongs to an ended visit is asked for anew, from the first on", async () => {
  const answers: Result<string[]>[] = [
    { data: ["a", "b"] },
    { error: Object.assign(new Error(), { isOutdated: true as const }) },
    { data: ["c"] },
  ];
  const held: number[] = [];
  let shown: Pages<string, string> | undefined;
  const load = async (_: string, known: readonly string[]) => {
    held.push(known.length);
    return answers.shift()!;
  };
  const pages = makePager(load, (now) => void (shown = now), 2);
  pages.ask("q");
  await new Promise(setImmediate);
  pages.more();
  await new Promise(setImmediate);
  expect([held, shown]).toMatchObject([[0, 2, 0], { items: ["c"], error: null }]);
});

test.each<[string, Step[], unknown[]]>([
  [
    "pages follow",
    [["ask", "a"], ["answer", 0, 2], ["more"], ["answer", 1, 1], ["more"]],
    ["a0 a2", "a0 a1 a2", false],
  ],
  [
    "late",
    [
      ["ask", "a"],
      ["ask", "b"],
      ["answer", 1, 1],
      ["answer", 0, 2],
    ],
    ["a0 b0", "b0", false],
  ],
  [
    "late, the newer one still out",
    [
      ["ask", "a"],
      ["ask", "b"],
      ["answer", 0, 2],
    ],
    ["a0 b0", null, true],
  ],
  [
    "a late second page",
    [["ask", "a"], ["answer", 0, 2], ["more"], ["ask", "b"], ["answer", 2, 1], ["answer", 1, 2]],
    ["a0 a2 b0", "b0", false],
  ],
  [
    "failed, then again",
    [["ask", "a"], ["answer", 0, 2], ["more"], ["fail", 1], ["more"], ["answer", 2, 1]],
    ["a0 a2 a2", "a0 a1 a2", false],
  ],
  ["a failed first page", [["ask", "a"], ["fail", 0], ["more"], ["more"]], ["a0", null, false]],
  ["stopped", [["ask", "a"], ["stop"], ["answer", 0, 2], ["more"]], ["a0", null, false]],
  [
    "the same again",
    [
      ["ask", "a"],
      ["ask", "a"],
      ["answer", 0, 2],
      ["answer", 1, 1],
    ],
    ["a0 a0", "a0", false],
  ],
  [
    "two ends reached at once",
    [["ask", "a"], ["answer", 0, 2], ["more"], ["more"]],
    ["a0 a2", "a0 a1", true],
  ],
])("%s", async (_case, steps, result) => expect(await play(steps)).toEqual(result));
