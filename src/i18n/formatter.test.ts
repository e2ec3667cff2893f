import dayjs from "dayjs";

import { fillPlaceholder, makeFormatter, type MessageDescriptor } from "./formatter";
import { getTranslations } from "./translations";

const table = { plain: "Hello {name}", broken: "{name", lines: "+{count, plural, one {line} other {lines}}" };

describe("formatMessage", () => {
  const { formatMessage } = makeFormatter("de", table);

  test.each([
    ["without values the text stays as it is", { id: "plain" }, undefined, "Hello {name}"],
    ["an empty set of values counts as none", { id: "plain" }, {}, "Hello {name}"],
    ["values fill the text", { id: "plain" }, { name: "$&" }, "Hello $&"],
    ["an unknown id gives the default text", { id: "x", defaultMessage: "Hi {name}" }, { name: "A" }, "Hi A"],
    ["an unknown id without values", { id: "x", defaultMessage: "Hi {name}" }, undefined, "Hi {name}"],
    ["an invalid text", { id: "broken", defaultMessage: "Hi {name}" }, { name: "A" }, "Hi A"],
    ["an invalid text and default text", { id: "broken", defaultMessage: "{x" }, { name: "A" }, "{name"],
    ["an unknown id without a default text", { id: "x" }, { name: "A" }, "x"],
    ["a missing value gives the default text", { id: "plain", defaultMessage: "Hi" }, { other: "A" }, "Hi"],
    ["the count selects the plural form", { id: "lines" }, { count: 1 }, "+line"],
  ])("%s", (_, descriptor, values, expected) => {
    expect(formatMessage(descriptor as MessageDescriptor, values)).toBe(expected);
  });

  test("an invalid locale shows the default texts", () => {
    const asked = jest.spyOn(Intl.NumberFormat, "supportedLocalesOf");
    const unknown = makeFormatter("zh_CN", table);
    expect(unknown.formatMessage({ id: "plain" as never, defaultMessage: "Default" })).toBe("Default");
    expect(unknown.formatMessage({ id: "plain" as never, defaultMessage: "Hi {name}" }, { name: "A" })).toBe(
      "Hi A",
    );
    expect(asked).not.toHaveBeenCalledWith("zh_CN");
  });
});

test("a placeholder's value is inserted literally", () => {
  expect(fillPlaceholder("{vendor} and {vendor}", "vendor", "$&")).toBe("$& and {vendor}");
});

test("the locale selects the translations and the language of dates", () => {
  const english = getTranslations("en");
  expect(english["mobile.permission_denied_retry"]).toBe("Settings");
  for (const locale of ["zh-cn", "fr-CA", "toString", ""]) expect(getTranslations(locale)).toBe(english);
  expect(dayjs.locale()).toBe("zh-cn");

  getTranslations("pt-BR");
  expect(dayjs.locale()).toBe("pt-br");

  expect(getTranslations("zh-CN")["mobile.permission_denied_retry"]).toBe("设置");
  expect(dayjs.locale()).toBe("zh-cn");
});
