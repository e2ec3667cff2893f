import { getDomain, getScheme, matchDeepLink, normalizeProtocol, removeProtocol } from "./urls";

test("schemes", () => {
  expect(normalizeProtocol("HTTPS://Host/Path:X")).toBe("https://Host/Path:X");
  expect(normalizeProtocol("Host/Path")).toBe("Host/Path");
  expect(["https://a.b/c", "//a.b/c", "mailto:a@b.c", "a//b"].map(removeProtocol)).toEqual([
    "a.b/c",
    "a.b/c",
    "mailto:a@b.c",
    "a//b",
  ]);
  expect(["see Tel:123", "no scheme", "a b+c:d"].map(getScheme)).toEqual(["Tel", null, "b+c"]);
});

test.each([
  ["https://chat.example.com:8080/path", ".example.com"],
  ["https://www.example.com", ".example.com"],
  ["https://im.firma.com.cn", ".firma.com.cn"],
  ["https://im.firma.cn", ".firma.cn"],
  ["http://localhost:8090", "localhost"],
  ["http://192.168.1.20:8090", "192.168.1.20"],
  ["example.com", null],
])("the cookie domain of %s is %s", (url, domain) => {
  expect(getDomain(url)).toBe(domain);
});

test.each([
  ["http://chat.example.com/team/pl/abc_1?x", "https://chat.example.com", "", ["team", "abc_1"]],
  ["/team/pl/abc", "https://chat.example.com", "", ["team", "abc"]],
  ["/team/pl/abc", "", "https://site.example.com", ["team", "abc"]],
  ["https://chatXexample.com/team/pl/abc", "https://chat.example.com", "", null],
  ["https://chat.example.com/team/channels/abc", "https://chat.example.com", "", null],
  ["/team/pl/abc", "", "", null],
])("permalink %s on server %j, site %j", (url, server, site, found) => {
  expect(matchDeepLink(url, server, site)).toEqual(
    found && { type: "permalink", teamName: found[0], postId: found[1] },
  );
});
