import { Client1 } from "@/client/client1";

import { ask } from "../request";

/** "0" gives the top level. */
export const getIndustries = (code: string) => ask(() => Client1.getIndustries(code));

/** Loads both levels below an industry of the top level. */
export const getIndustriesTree = (code: string) => ask(() => Client1.getIndustriesTree(code));

/** Searches the lowest level. Each result is a pair: the industry that the match belongs to, then the match itself. */
export const searchIndustries = (term: string) => ask(() => Client1.searchIndustries(term));
