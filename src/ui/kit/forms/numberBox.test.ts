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

/** Types key by key, each time appending to the text that the box shows. */
const keys =
  (text: string): Step =>
  (start, rules) =>
    [...text].reduce((box, key) => changeNumberText(box, box.text + key, rules), start);
/** Replaces the whole text, as a paste or a key over selected text does. */
const has =
  (text: string): Step =>
  (box, rules) =>
    changeNumberText(box, text, rules);
const value =
  (text: string): Step =>
  (box) =>
    applyNewValue(box, text);
const focus: Step = (box) => ({ ...box, isFocused: true });

const signs = { minusAllowed: true };
const EMPTY = [false, -1];
const tooMuch = (limit: number) => ({ exceededLimit: limit });

/** Runs the steps. Returns the text that the box shows at the end, and what it reported each time it lost focus. */
function play(start: string, rules: NumberRules, steps: (Step | "leave")[]) {
  const told: unknown[] = [];
  let box = makeNumberBox(start);
  for (const step of steps) {
    if (step !== "leave") {
      box = step(box, rules);
      continue;
    }
    const { box: committed, change, exceededLimit } = commitNumber(box, rules);
    box = { ...committed, isFocused: false };
    if (change) told.push(change[0] ? change[1] : change);
    if (exceededLimit) told.push(tooMuch(exceededLimit));
  }
  return { shown: box.text, told };
}

test.each<[string, string, NumberRules, (Step | "leave")[], shown: string, told?: unknown[]]>([
  ["at most three decimals", "", {}, [keys("12.3456"), "leave"], "12.345", [12.345]],
  ["three decimals in millions", "", {}, [keys("12,345,678.955"), "leave"], "12345678.955", [12345678.955]],
  ["letters are ignored", "", {}, [keys("1a-2"), "leave"], "12", [12]],
  ["full-width characters", "", {}, [keys("７。５"), "leave"], "7.5", [7.5]],
  ["a price from a table", "", {}, [has(" ¥1,200.50 "), "leave"], "1200.5", [1200.5]],
  ["a date is rejected", "12", {}, [has("2024-12-25"), "leave"], "12"],
  ["a number with a word is rejected", "12", {}, [has("1.5万"), "leave"], "12"],
  ["an empty box", "", {}, ["leave"], "", [EMPTY]],
  ["0 is a number", "", {}, [keys("0"), "leave"], "0", [0]],
  ["a leading point", "", {}, [keys(".5"), "leave"], "0.5", [0.5]],
  ["only a point", "12", {}, [has("."), "leave"], "12"],
  ["only a minus sign", "12", signs, [has("-"), "leave"], "12"],

  ["no minimum while typing", "", { minValue: 10 }, [keys("25"), "leave"], "25", [25]],
  ["less than the minimum", "", { minValue: 10 }, [keys("5"), "leave"], "10", [10]],
  ["a negative number, minimum 0", "", { ...signs, minValue: 0 }, [keys("-5"), "leave"], "0", [0]],
  ["more than the maximum", "", { maxValue: 100 }, [keys("150")], "100"],
  ["more than maximum and limit", "", { maxValue: 100 }, [has("1250000000"), "leave"], "100", [100]],
  ["a maximum above the limit", "", { maxValue: 5e9 }, [keys("1250000000"), "leave"], "1250000000", [125e7]],

  ["one decimal", "", { precision: 1 }, [keys("2.35"), "leave"], "2.4", [2.4]],
  ["one decimal, negative", "", { ...signs, precision: 1 }, [keys("-2.35"), "leave"], "-2.4", [-2.4]],
  ["not rounded twice", "", { precision: 1 }, [keys("1.005"), "leave"], "1", [1]],
  ["no decimals, with a maximum", "", { precision: 0, maxValue: 100 }, [keys("33.33"), "leave"], "33", [33]],
  ["a second point is ignored", "", { precision: 0 }, [keys("33.3."), "leave"], "33", [33]],
  ["1.005 is rounded up", "", { precision: 2 }, [keys("1.005"), "leave"], "1.01", [1.01]],

  ["above the limit while typing", "30", {}, [has(""), keys("1250000000")], "1250000000"],
  ["above the limit on blur", "30", {}, [has("1,250,000,000"), "leave"], "30", [tooMuch(999999999)]],
  ["below the negative limit", "30", signs, [has("-1250000000"), "leave"], "30", [tooMuch(-999999999)]],
  ["too high, then fixed", "30", {}, [has("1250000000"), has("125000000"), "leave"], "125000000", [125e6]],
  ["an unchanged value above the limit", "1250000000", {}, [focus, "leave"], "1250000000"],
  ["a higher limit", "", { limit: 1e12 }, [keys("3301061980"), "leave"], "3301061980", [3301061980]],

  ["a sign replaces the selected number", "300", {}, [focus, has("+"), keys("50")], "50"],
  ["a sign after the number", "50", {}, [focus, keys("+1")], "501"],
  ["a sign, then a sign with a digit", "300", {}, [focus, has("+"), has("+5"), "leave"], "5", [5]],
  ["only a plus sign", "300", {}, [focus, has("+"), "leave"], "300"],

  ["an equal number is not reported", "12", {}, [keys(".0"), "leave"], "12"],
  ["changed and changed back", "12", {}, [has("3"), "leave", has("12"), "leave", "leave"], "12", [3, 12]],
  ["reported again on a second blur", "12", {}, [has("3"), "leave", "leave"], "3", [3, 3]],
  ["emptied and filled again", "12", {}, [has(""), "leave", has("12"), "leave"], "12", [EMPTY, 12]],

  ["a new value replaces the text", "12", {}, [keys("3"), value("7")], "7"],
  ["no new value while typing", "12", {}, [focus, value("3"), has("5"), value("7"), keys("0")], "50"],
  ["no new value in an emptied box", "12", {}, [focus, has(""), value("8"), keys("35"), "leave"], "35", [35]],
  ["an equal value keeps the text", "", {}, [focus, keys("2."), value("2"), keys("5")], "2.5"],
  ["a key replaces a new value", "12", {}, [focus, value("400"), keys("5")], "5"],
  ["on iPhones, the key comes first", "12", {}, [focus, value("400"), has("5400")], "5"],
])("a number box shows and reports the right number: %s", (_, start, rules, steps, shown, told = []) => {
  expect(play(start, rules, steps)).toEqual({ shown, told });
});

test("a number box reads a comma as the decimal point if the phone's keys have no other", () => {
  const region = jest.replaceProperty(deviceInfo, "HAS_DECIMAL_COMMA", true);
  const enter = (step: Step) => play("", { precision: 1 }, [step, "leave"]).told;
  expect([keys("1,5"), has("1,200.50"), has("1,200")].map(enter)).toEqual([[1.5], [1200.5], [1200]]);
  region.restore();
});
