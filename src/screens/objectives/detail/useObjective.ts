import { createContext, useContext } from "react";

import type { ObjectiveInfo } from "@/records/objectives";

export const ObjectiveContext = createContext<ObjectiveInfo | null>(null);

/** Returns the objective of the surrounding page. */
export const useObjective = () => useContext(ObjectiveContext)!;
