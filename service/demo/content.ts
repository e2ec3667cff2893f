/** What can be said in the demo channels besides plain text. */
import type { Id } from "@/records/common";

import { enterprises } from "./people";
import { personOf } from "../core/data";
import { photo } from "../core/pictures";
import type { NewPost } from "../routes/posts";

export type Content = string | Partial<NewPost>;
export type Line = [author: Id, content: Content];

export const person = (id: Id) => personOf(enterprises.a, id);

export const mention = (message: string, ...ids: Id[]): Partial<NewPost> => ({
  message,
  props: { mention_members: ids.map(person) },
});

export const document = (name: string, mime_type: string, content: Buffer | string): Partial<NewPost> => ({
  type: "custom_file",
  message: name,
  props: { bytes: { mime_type, content } },
});

export const picture = (name: string, seed: number, width = 480, height = 320) =>
  document(name, "image/png", photo(seed, width, height));

export const recalled = (message: string): Partial<NewPost> => ({ message, props: { recalled: true } });

/** A system post about something that a member did. */
export const event = (operator: Id, type: string, props: object = {}): Line => [
  operator,
  { type, props: { operator: person(operator), ...props } },
];
