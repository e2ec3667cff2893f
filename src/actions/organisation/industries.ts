import { Client1 } from "@/client/client1";

import { ask } from "../request";

/** "0" gives the top level. */
export const getIndustries = (code: string) => ask(() => Client1.getIndustries(code));

/** Both levels below one of the top level. */
export const getIndustriesTree = (code: string) => ask(() => Client1.getIndustriesTree(code));

/** The lowest level; each match behind the industry that it belongs to. */
export const searchIndustries = (term: string) => ask(() => Client1.searchIndustries(term));
