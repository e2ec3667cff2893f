import { createContext, useContext } from "react";

import type { ObjectiveInfo } from "@/records/objectives";

export const DetailedObjective = createContext<ObjectiveInfo | null>(null);

/** Returns the objective of the surrounding page. */
export const useObjective = () => useContext(DetailedObjective)!;
