/** Pieces of which the bodies of requests are made: see `body` in `http.ts`. */
import { z } from "zod";

export const ids = z.array(z.string());

export const numbers = z.array(z.int());

/** Up to the last moment that a date can name. */
export const time = z.number().min(0).max(8.64e15);

/** A part of a list. */
export const part = z.object({ start: z.int().min(0), count: z.int().min(0) });

export const termPart = part.extend({ term: z.string() });
