import { formatTime } from "@/common/dates";

import { getSingleName, type Named } from "./staffNames";

const names = { content: "进展及汇报", risk: "风险", risk_plan: "风险预案", for_help: "求助" };

/** A progress report as it stands in a message, where nothing is certain. */
type ReportTexts = { readonly [Field in keyof typeof names]?: unknown };

/** The texts of a progress report that were written, each with its name. */
export const listReportTexts = (report: ReportTexts, contentName = names.content) =>
  Object.entries({ ...names, content: contentName }).flatMap(([field, name]) => {
    const text = report[field as keyof ReportTexts];
    return typeof text === "string" && text ? { name, text } : [];
  });

/** A progress report as plain text. */
export function getReportContent(
  report: ReportTexts & { readonly update_at?: unknown },
  staff: Named | undefined,
): string {
  const time = typeof report.update_at === "number" ? formatTime(report.update_at, "YYYY.M.D HH:mm") : "-";
  const head = `${time} ${getSingleName(staff) ?? ""} `;
  return [head, ...listReportTexts(report).map(({ name, text }) => `${name}： ${text}`)].join("\n");
}
