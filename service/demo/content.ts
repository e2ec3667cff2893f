/** What can be said in the demo channels besides plain text. */
import { readFileSync } from "node:fs";

import type { Id } from "@/records/common";

import { enterprises } from "./people";
import type { Bytes } from "../core/data";
import { personOf } from "../core/data";
import { photo } from "../core/pictures";
import type { NewPost } from "../core/posts";

export type Content = string | Partial<NewPost>;
export type Line = [author: Id, content: Content];

export const person = (id: Id) => personOf(enterprises.a, id);

export const mention = (message: string, ...ids: Id[]): Partial<NewPost> => ({
  message,
  props: { mention_members: ids.map(person) },
});

const attach = (name: string, bytes: Bytes): Partial<NewPost> => ({
  type: "custom_file",
  message: name,
  props: { bytes },
});

export const document = (name: string, mime_type: string, content: Buffer | string) =>
  attach(name, { mime_type, content });

export const picture = (name: string, seed: number, width = 480, height = 320) =>
  document(name, "image/png", photo(seed, width, height));

export const film = (name: string) =>
  attach(name, {
    mime_type: "video/webm",
    content: readFileSync("service/demo/film.webm"),
    videoInfo: {
      poster: { mime_type: "image/webp", content: readFileSync("service/demo/film.webp") },
      width: 320,
      height: 180,
      duration: 8,
    },
  });

export const recalled = (message: string): Partial<NewPost> => ({ message, props: { recalled: true } });

/** A system post about something that a member did. */
export const event = (operator: Id, type: string, props: object = {}): Line => [
  operator,
  { type, props: { operator: person(operator), ...props } },
];
