import type { Result } from "@/common/result";

import { makePager, type PagerState } from "./makePager";

type Step =
  ["ask", string] | ["more"] | ["refresh"] | ["stop"] | ["answer", number, number] | ["fail", number];

/** Runs the steps. Requests are numbered in order; an answer has the given number of items: "a0", "a1", … for "a". */
async function play(steps: Step[]) {
  const sent: { start: string; settle: (result: Result<string[]>) => void }[] = [];
  let shown: PagerState<string, string> | undefined;
  const pages = makePager<string, string>(
    (question, held) =>
      new Promise((settle) => void sent.push({ start: `${question}${held.length}`, settle })),
    (now) => void (shown = now),
    2,
  );
  for (const [what, which, count] of steps) {
    if (what === "ask") pages.ask(which);
    else if (what === "more") pages.loadMore();
    else if (what === "refresh") void pages.refresh();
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

test("an outdated page makes the list load again from its first page", async () => {
  const answers: Result<string[]>[] = [
    { data: ["a", "b"] },
    { error: Object.assign(new Error(), { isOutdated: true as const }) },
    { data: ["c"] },
  ];
  const held: number[] = [];
  let shown: PagerState<string, string> | undefined;
  const load = async (_: string, known: readonly string[]) => {
    held.push(known.length);
    return answers.shift()!;
  };
  const pages = makePager(load, (now) => void (shown = now), 2);
  pages.ask("q");
  await new Promise(setImmediate);
  pages.loadMore();
  await new Promise(setImmediate);
  expect([held, shown]).toMatchObject([[0, 2, 0], { items: ["c"], error: null }]);
});

test.each<[string, Step[], unknown[]]>([
  [
    "the next page is appended",
    [["ask", "a"], ["answer", 0, 2], ["more"], ["answer", 1, 1], ["more"]],
    ["a0 a2", "a0 a1 a2", false],
  ],
  [
    "an outdated response",
    [
      ["ask", "a"],
      ["ask", "b"],
      ["answer", 1, 1],
      ["answer", 0, 2],
    ],
    ["a0 b0", "b0", false],
  ],
  [
    "an outdated response before the newer one",
    [
      ["ask", "a"],
      ["ask", "b"],
      ["answer", 0, 2],
    ],
    ["a0 b0", null, true],
  ],
  [
    "an outdated second page",
    [["ask", "a"], ["answer", 0, 2], ["more"], ["ask", "b"], ["answer", 2, 1], ["answer", 1, 2]],
    ["a0 a2 b0", "b0", false],
  ],
  [
    "a failed page is requested again",
    [["ask", "a"], ["answer", 0, 2], ["more"], ["fail", 1], ["more"], ["answer", 2, 1]],
    ["a0 a2 a2", "a0 a1 a2", false],
  ],
  ["a failed first page", [["ask", "a"], ["fail", 0], ["more"], ["more"]], ["a0", null, false]],
  ["a response after `stop`", [["ask", "a"], ["stop"], ["answer", 0, 2], ["more"]], ["a0", null, false]],
  [
    "the same question twice",
    [
      ["ask", "a"],
      ["ask", "a"],
      ["answer", 0, 2],
      ["answer", 1, 1],
    ],
    ["a0 a0", "a0", false],
  ],
  [
    "a refresh shows its items when all pages have come",
    [
      ["ask", "a"],
      ["answer", 0, 2],
      ["more"],
      ["answer", 1, 2],
      ["refresh"],
      ["answer", 2, 2],
      ["answer", 3, 1],
    ],
    ["a0 a2 a0 a2", "a0 a1 a2", false],
  ],
  [
    "a refresh that fails",
    [["ask", "a"], ["answer", 0, 2], ["refresh"], ["fail", 1], ["more"]],
    ["a0 a0 a2", "a0 a1", true],
  ],
  [
    "a refresh of a complete list that has grown past a full page",
    [
      ["ask", "a"],
      ["answer", 0, 2],
      ["more"],
      ["answer", 1, 0],
      ["refresh"],
      ["answer", 2, 2],
      ["answer", 3, 1],
    ],
    ["a0 a2 a0 a2", "a0 a1 a2", false],
  ],
  [
    "a refresh loads the page that has failed",
    [["ask", "a"], ["answer", 0, 2], ["more"], ["fail", 1], ["refresh"], ["answer", 2, 2], ["answer", 3, 1]],
    ["a0 a2 a0 a2", "a0 a1 a2", false],
  ],
  [
    "a refresh after a failed first page",
    [["ask", "a"], ["fail", 0], ["refresh"], ["answer", 1, 1]],
    ["a0 a0", "a0", false],
  ],
  [
    "a page that is requested during a refresh",
    [["ask", "a"], ["answer", 0, 2], ["refresh"], ["more"], ["answer", 2, 1], ["answer", 1, 2]],
    ["a0 a0 a2 a0", "a0 a1 a2", false],
  ],
  [
    "the end of the list is reported twice",
    [["ask", "a"], ["answer", 0, 2], ["more"], ["more"]],
    ["a0 a2", "a0 a1", true],
  ],
])("a paged list handles its responses: %s", async (_case, steps, result) =>
  expect(await play(steps)).toEqual(result),
);
