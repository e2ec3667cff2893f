import { formatTime } from "@/common/dates";

import { getSingleName, type Named } from "./staffNames";

const names = { content: "进展及汇报", risk: "风险", risk_plan: "风险预案", for_help: "求助" };

/** A progress report as found in a message, where any field can be missing or malformed. */
type ReportTexts = { readonly [Field in keyof typeof names]?: unknown };

/** Returns the texts of a progress report that are not empty, each with its label. */
export const listReportTexts = (report: ReportTexts, contentName = names.content) =>
  Object.entries({ ...names, content: contentName }).flatMap(([field, name]) => {
    const text = report[field as keyof ReportTexts];
    return typeof text === "string" && text ? { name, text } : [];
  });

/** Returns a progress report as plain text. */
export function getReportContent(
  report: ReportTexts & { readonly update_at?: unknown },
  staff: Named | undefined,
): string {
  const time = typeof report.update_at === "number" ? formatTime(report.update_at, "YYYY.M.D HH:mm") : "-";
  const head = `${time} ${getSingleName(staff) ?? ""} `;
  return [head, ...listReportTexts(report).map(({ name, text }) => `${name}： ${text}`)].join("\n");
}
