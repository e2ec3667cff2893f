import { alert } from "@/navigation/alert";

/** The one alert for failures that the service names; a failure without an id shows nothing. */
export function alertError(serverErrorId: string | undefined) {
  if (serverErrorId) alert("不可预见错误", "", [{ text: "确定" }]);
}
