import { joinPath } from "./files";

test.each(["[通知] 放假安排.pdf", "100%#1^{a}.txt"])("the file URI of %j is escaped for Android", (name) => {
  const address = joinPath("file:///cache/Documents", name);
  expect(address).toMatch(/^file:\/\/\/cache\/Documents\/[\w.%-]+$/);
  expect(decodeURIComponent(address)).toContain(`/${name}`);
});
