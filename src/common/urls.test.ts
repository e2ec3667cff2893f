import {
  cleanUpUrlable,
  extractFirstLink,
  getDomain,
  getScheme,
  getShortenedURL,
  getYouTubeVideoId,
  isImageLink,
  isYoutubeLink,
  matchDeepLink,
  normalizeProtocol,
  removeProtocol,
} from "./urls";

test("URL schemes are normalized, removed and read", () => {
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
])(
  "a permalink is recognized only on its own server: %s on server %j, site %j",
  (url, server, site, found) => {
    expect(matchDeepLink(url, server, site)).toEqual(
      found && { type: "permalink", teamName: found[0], postId: found[1] },
    );
  },
);

test.each([
  ["见 https://a.cn/b?c=d,e. 谢谢", "https://a.cn/b?c=d,e"],
  ["FTP://a.cn/(x)", "FTP://a.cn/(x)"],
  ["一行<br/>http://a.cn", "http://a.cn"],
  ["`http://code.cn` ![图](http://image.cn/1.png) http://a.cn", "http://a.cn"],
  ["见http://a.cn", ""],
  ["mailto:a@b.cn", ""],
])("the first link in %j is %j", (text, link) => {
  expect(extractFirstLink(text)).toBe(link);
});

test.each([
  ["https://a.cn/1.png?size=large", true],
  ["https://a.cn/get?file=1.png", false],
  ["https://a.cn/get/type=png", true],
  ["https://a.cn/1.PNG", false],
  ["https://a.cn/png", false],
])("%s is an image link: %j", (url, is) => expect(isImageLink(url)).toBe(is));

test("a long URL is shortened in the middle", () => {
  const url = `https://a.cn/${"x".repeat(22)}`;
  expect(getShortenedURL(url)).toBe(`${url}/`);
  expect(getShortenedURL(`${url}/last`)).toBe("https://a....xxxxxxxx/last/");
  expect(getShortenedURL(`${url}/last`, 14)).toBe("https://a..../");
});

test.each([
  ["  Été à Paris! ", "ete-a-paris"],
  ["-a_b-", "a_b"],
  ["a  b  c", "a-b--c"],
  ["会议", ""],
])("the URL slug of %j is %j", (text, slug) => expect(cleanUpUrlable(text)).toBe(slug));

test.each([
  ["https://www.youtube.com/watch?list=1&v=abc_DEF-123&t=5", true, "abc_DEF-123"],
  ["see http://m.youtube.com/embed/abcdef", true, "abcdef"],
  ["https://youtu.be/abcdefghijk?t=5", true, "abcdefghijk"],
  ["https://youtube.com/watch?v=short", true, ""],
  ["https://example.com/watch?v=abcdefgh", false, ""],
])("%s is a YouTube link: %j, with video id %j", (url, isVideo, id) => {
  expect([isYoutubeLink(url), getYouTubeVideoId(url)]).toEqual([isVideo, id]);
});
