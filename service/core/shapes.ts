/** Shapes that many request bodies consist of: see `body` in `http.ts`. */
import { z } from "zod";

export const ids = z.array(z.string());

export const numbers = z.array(z.int());

/** At most the latest time that a `Date` can hold. */
export const time = z.number().min(0).max(8.64e15);

/** A part of a list. */
export const pagination = z.object({ start: z.int().min(0), count: z.int().min(0) });

export const termQuery = pagination.extend({ term: z.string() });
