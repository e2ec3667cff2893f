import { createContext, useContext } from "react";

import type { ObjectiveInfo } from "@/records/objectives";

export const DetailedObjective = createContext<ObjectiveInfo | null>(null);

/** The objective of the page around. */
export const useObjective = () => useContext(DetailedObjective)!;
