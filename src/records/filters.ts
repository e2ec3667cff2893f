export type FilterCondition =
  | { type: "And" | "Or"; conditions: FilterCondition[] }
  | { field: string; operator: Operator; value?: unknown };
export type Operator =
  "EQ" | "NEQ" | "GT" | "LT" | "GTE" | "LTE" | "IsNull" | "IsNotNull" | "Contains" | "DoesNotContain";
export type RelativeTime =
  | "TODAY"
  | "YESTERDAY"
  | "TOMORROW"
  | "THIS_WEEK"
  | "LAST_WEEK"
  | "NEXT_WEEK"
  | "THIS_MONTH"
  | "LAST_MONTH"
  | "NEXT_MONTH"
  | "THIS_QUARTER"
  | "LAST_QUARTER"
  | "NEXT_QUARTER";
