import { FileLogger } from "./fileLog";
import { DOCUMENTS_PATH, listFolder } from "./files";

test("the log keeps its latest entries and stays below a size limit", async () => {
  expect(await FileLogger.readEnd(10)).toBeNull();
  for (let i = 0; i < 40; i++) FileLogger.info("x".repeat(50_000) + i);
  const end = (await FileLogger.readEnd(100_000)) ?? "";
  expect(end).toHaveLength(100_000);
  expect(end.endsWith("x39\n")).toBe(true);

  const files = await listFolder(DOCUMENTS_PATH.replace(/Documents/, "Logs"));
  expect(files).toHaveLength(2);
  expect(files.reduce((sum, { size }) => sum + size, 0)).toBeLessThan(1_200_000);
});

test("an error is logged with its details, and a circular object still gives a line", async () => {
  FileLogger.error("failed: ", Object.assign(new TypeError("boom"), { status_code: 500 }));
  expect(await FileLogger.readEnd(10_000)).toMatch(
    /ERROR failed: {"status_code":500,"name":"TypeError","message":"boom"/,
  );
  const circle: { self?: object } = {};
  circle.self = circle;
  FileLogger.error("odd: ", circle);
  expect(await FileLogger.readEnd(30)).toContain("odd: [object Object]");
});
