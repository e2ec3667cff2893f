import { ScrollView } from "react-native";

import type { FormScrollViewProps } from "./formScrollView";

export type { FormScrollViewProps };

/** Browsers bring the focused field into view by themselves. */
export function FormScrollView(props: FormScrollViewProps) {
  return <ScrollView keyboardShouldPersistTaps="handled" {...props} />;
}
