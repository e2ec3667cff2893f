/** Colors of an objective's progress. */
export const STATUS_COLORS = {
  green: "#52C41A",
  gray: "#979797",
  blue: "#1890FF",
  orange: "#FA8C16",
  red: "#F25642",
} as const;
