import * as deviceInfo from "@/platform/deviceInfo";

import {
  applyNewValue,
  makeNumberBox,
  commitNumber,
  changeNumberText,
  type NumberBox,
  type NumberRules,
} from "./numberBox";

type Step = (box: NumberBox, rules: NumberRules) => NumberBox;

/** Key by key, each behind what the box shows by then. */
const keys =
  (text: string): Step =>
  (start, rules) =>
    [...text].reduce((box, key) => changeNumberText(box, box.text + key, rules), start);
/** What the field has after a paste, or after keys over selected text. */
const has =
  (text: string): Step =>
  (box, rules) =>
    changeNumberText(box, text, rules);
const value =
  (text: string): Step =>
  (box) =>
    applyNewValue(box, text);
const focus: Step = (box) => ({ ...box, isFocused: true });

const points = { decimalAllowed: true };
const signs = { minusAllowed: true };
const EMPTY = [false, -1];
const tooMuch = (limit: number) => ({ passedLimit: limit });

/** Runs the steps, and tells what the box shows then and what it has told each time it was left. */
function play(start: string, rules: NumberRules, steps: (Step | "leave")[]) {
  const told: unknown[] = [];
  let box = makeNumberBox(start);
  for (const step of steps) {
    if (step !== "leave") {
      box = step(box, rules);
      continue;
    }
    const { box: left, news, passedLimit } = commitNumber(box, rules);
    box = { ...left, isFocused: false };
    if (news) told.push(news[0] ? news[1] : news);
    if (passedLimit) told.push(tooMuch(passedLimit));
  }
  return { shown: box.text, told };
}

test.each<[string, string, NumberRules, (Step | "leave")[], shown: string, told?: unknown[]]>([
  ["at most three decimals", "", {}, [keys("12.3456"), "leave"], "12.345", [12.345]],
  ["millions have them, too", "", {}, [keys("12,345,678.955"), "leave"], "12345678.955", [12345678.955]],
  ["no letters", "", {}, [keys("1a-2"), "leave"], "12", [12]],
  ["marks of a Chinese keyboard", "", {}, [keys("７。５"), "leave"], "7.5", [7.5]],
  ["a price from a table", "", {}, [has(" ¥1,200.50 "), "leave"], "1200.5", [1200.5]],
  ["no date", "12", {}, [has("2024-12-25"), "leave"], "12"],
  ["no word for the rest", "12", {}, [has("1.5万"), "leave"], "12"],
  ["nothing", "", {}, ["leave"], "", [EMPTY]],
  ["0 is not nothing", "", {}, [keys("0"), "leave"], "0", [0]],
  ["a point first", "", points, [keys(".5"), "leave"], "0.5", [0.5]],
  ["a point alone", "12", points, [has("."), "leave"], "12"],
  ["a minus alone", "12", signs, [has("-"), "leave"], "12"],

  ["2 is on the way to 25", "", { minValue: 10 }, [keys("25"), "leave"], "25", [25]],
  ["less than the least", "", { minValue: 10 }, [keys("5"), "leave"], "10", [10]],
  ["less than 0", "", { ...signs, minValue: 0 }, [keys("-5"), "leave"], "0", [0]],
  ["more than the most", "", { maxValue: 100 }, [keys("150")], "100"],
  ["far more", "", { maxValue: 100 }, [has("1250000000"), "leave"], "100", [100]],
  ["a most of its own", "", { maxValue: 5e9 }, [keys("1250000000"), "leave"], "1250000000", [125e7]],

  ["one decimal", "", { precision: 1 }, [keys("2.35"), "leave"], "2.4", [2.4]],
  ["one below 0", "", { ...signs, precision: 1 }, [keys("-2.35"), "leave"], "-2.4", [-2.4]],
  ["not rounded twice", "", { precision: 1 }, [keys("1.005"), "leave"], "1", [1]],
  ["rounded by its digits", "", { precision: 2 }, [keys("1.005"), "leave"], "1.01", [1.01]],

  ["too long: stands whole", "30", {}, [has(""), keys("1250000000")], "1250000000"],
  ["too long: is not taken", "30", {}, [has("1,250,000,000"), "leave"], "30", [tooMuch(999999999)]],
  ["too long below 0", "30", signs, [has("-1250000000"), "leave"], "30", [tooMuch(-999999999)]],
  ["too long, then mended", "30", {}, [has("1250000000"), has("125000000"), "leave"], "125000000", [125e6]],
  ["too long, but not from here", "1250000000", {}, [focus, "leave"], "1250000000"],
  ["longer than elsewhere", "", { limit: 1e12 }, [keys("3301061980"), "leave"], "3301061980", [3301061980]],

  ["a sign over all of it", "300", {}, [focus, has("+"), keys("50")], "50"],
  ["a sign behind it", "50", {}, [focus, keys("+1")], "501"],
  ["a sign and a digit at once", "300", {}, [focus, has("+"), has("+5"), "leave"], "5", [5]],
  ["a sign by mistake", "300", {}, [focus, has("+"), "leave"], "300"],

  ["the same number", "12", {}, [keys(".0"), "leave"], "12"],
  ["there and back", "12", {}, [has("3"), "leave", has("12"), "leave", "leave"], "12", [3, 12]],
  ["once more", "12", {}, [has("3"), "leave", "leave"], "3", [3, 3]],
  ["emptied and filled again", "12", {}, [has(""), "leave", has("12"), "leave"], "12", [EMPTY, 12]],

  ["a new value", "12", {}, [keys("3"), value("7")], "7"],
  ["none between the keys", "12", {}, [focus, value("3"), has("5"), value("7"), keys("0")], "50"],
  ["none into an emptied box", "12", {}, [focus, has(""), value("8"), keys("35"), "leave"], "35", [35]],
  ["none in place of its own text", "", points, [focus, keys("2."), value("2"), keys("5")], "2.5"],
  ["one in place of a selected one", "12", {}, [focus, value("400"), keys("5")], "5"],
  ["the same on iPhones", "12", {}, [focus, value("400"), has("5400")], "5"],
])("%s", (_, start, rules, steps, shown, told = []) => {
  expect(play(start, rules, steps)).toEqual({ shown, told });
});

test("the comma is the point on a phone whose keys have no other", () => {
  const region = jest.replaceProperty(deviceInfo, "HAS_DECIMAL_COMMA", true);
  const enter = (step: Step) => play("", { precision: 1 }, [step, "leave"]).told;
  expect([keys("1,5"), has("1,200.50"), has("1,200")].map(enter)).toEqual([[1.5], [1200.5], [1200]]);
  region.restore();
});
