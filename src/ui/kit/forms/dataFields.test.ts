import type { DataField } from "@/records/definitions";
import type { Task } from "@/records/tasks";
import { getRuleProps, getTaskFieldValue } from "@/ui/kit/forms/dataFields";

test("a required rule with the value false leaves the field optional", () => {
  const rules = [
    { type: "required", value: false },
    { type: "minLength", value: 1 },
  ] as const;
  expect(getRuleProps([...rules])).toMatchObject({ required: false, minLength: 1, maxLength: undefined });
  expect(getRuleProps(undefined).required).toBe(false);
});

test.each([null, 0])("a rule with the value %p sets no maximum", (value) => {
  const { max, maxLength } = getRuleProps([
    { type: "max", value },
    { type: "maxLength", value },
  ]);
  expect([max, maxLength]).toEqual([undefined, undefined]);
});

test("a custom field is read from the task's props, a built-in one from the task", () => {
  const task = { end_at: 5, props: { goal: 3, end_at: 7 } } as unknown as Task;
  const field = (id: string, systemic: boolean) => ({ id, systemic }) as DataField;
  expect(getTaskFieldValue(task, field("goal", false))).toBe(3);
  expect(getTaskFieldValue(task, field("end_at", true))).toBe(5);
});
