/** Labels: units for goals, which belong to a person, and custom statuses, which belong to the enterprise. */
import { z } from "zod";

import type { Id } from "../../../src/records/common";
import type { Label } from "../../../src/records/tasks";
import { assertStaff } from "../../core/access";
import { data, nextNumber } from "../../core/data";
import { fail, route } from "../../core/http";

type Kind = Label["type"];

const maxLength: Record<Kind, number> = { GoalUnit: 4, CustomStatus: 8 };

const naming = z.object({ type: z.enum(["GoalUnit", "CustomStatus"]), name: z.string() });

/** The latest first. */
const labelsOf = (enterpriseId: Id, type: Kind, userId: Id) =>
  data.labels
    .filter((label) => label.enterprise_id === enterpriseId && label.type === type)
    .filter((label) => type !== "GoalUnit" || label.user_id === userId)
    .reverse();

export function createLabel(enterprise_id: Id, user_id: Id, type: Kind, name: string): Label {
  const existing = labelsOf(enterprise_id, type, user_id).find((label) => label.name === name);
  if (existing) return existing;
  const label = { id: nextNumber("labels"), type, name, enterprise_id, user_id };
  data.labels.push(label);
  return label;
}

route("GET /enterprises/:e/users/:user/labels/type/:type", ({ userId, params: { e, type } }) => {
  assertStaff(e, userId);
  return labelsOf(e, type as Kind, userId);
});

route("GET /enterprises/:e/labels/type/:type", ({ userId, params: { e, type } }) => {
  assertStaff(e, userId);
  return labelsOf(e, type as Kind, userId);
});

route("POST /enterprises/:e/search/labels", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  const { type, name } = body(naming);
  return labelsOf(params.e, type, userId).filter((label) => label.name.includes(name));
});

route("POST /enterprises/:e/labels", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  const { type, name } = body(naming);
  if (!name.trim() || name.length > maxLength[type]) fail(400, "invalid_name");
  return createLabel(params.e, userId, type, name.trim());
});
