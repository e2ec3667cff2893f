/** System routes, and everything outside the API: pictures, texts, and pages for web views. */
import { z } from "zod";

import { makeTextPage, TEXT_LIMIT } from "../../../src/common/textPage";
import { Colors } from "../../../src/constants/theme";
import { data, tick } from "../../core/data";
import type { Call } from "../../core/http";
import { bearerToken, fail, page, refuseSession, route } from "../../core/http";
import { serverVersion } from "../../core/hub";
import { emoji, fixedPictures } from "../../core/pictures";
import { readableFile, sendBytes } from "../messaging/files";
import { inviteByLink, linkedEnterprise } from "../organisation/invites";

const open = { open: true };

// --- System ---

route("GET /system/ping", () => undefined, open);

// The clock of the events, which runs ahead when many happen at once.
route("GET /system/timestamp", () => tick(), open);

route(
  "POST /logs",
  ({ body }) => {
    const { level, message } = body(z.object({ level: z.string(), message: z.string() }));
    console.log(`Client ${level}: ${message}`);
  },
  open,
);

const siteUrl = ({ request }: Call<unknown>) => `${request.protocol}://${request.host}`;

function clientConfig(call: Call<unknown>): Record<string, string> {
  const site = siteUrl(call);
  const config: Record<string, string | null> = {
    Domain: call.request.hostname,
    ImagePrefix: "/media",
    SiteURL: site,
    SiteName: "Wendro",
    PerfURL: `${site}/perf/index.html`,
    FileURL: `${site}/preview/`,
    CacheExpireIntervals: "12",
    MaxFileSize: "104857600",
    EnableUserTypingMessages: "true",
    TimeBetweenUserTypingUpdatesMilliseconds: "5000",
    EnableFileAttachments: "true",
    EnableMobileFileDownload: "true",
    EnableCustomEmoji: "false",
    EnableDiagnostics: "true",
    BuildNumber: serverVersion,
    BuildDate: "",
    BuildHash: "local",
    BuildHashEnterprise: "local",
    BuildEnterpriseReady: "true",
    ...data.config,
  };
  return Object.fromEntries(
    Object.entries(config).filter((entry): entry is [string, string] => entry[1] !== null),
  );
}

route(
  "GET /config/client",
  (call) => {
    const token = bearerToken(call.request);
    if (token && !data.sessions.has(token)) refuseSession();
    return clientConfig(call);
  },
  open,
);

// --- Pictures ---

page("/media/*", (call) => {
  const path = call.params["*"];
  const drawn = fixedPictures.get(path);
  const found = drawn ? { mime_type: "image/svg+xml", content: drawn } : data.media.get(path);
  return sendBytes(call, found ?? fail(404, "not_found"));
});

page(
  "/static/emoji/:file",
  (call) => {
    const content = emoji(call.params.file.replace(/\.\w+$/, "")) ?? fail(404, "not_found");
    return sendBytes(call, { mime_type: "image/svg+xml", content });
  },
  open,
);

// --- Pages ---

const escape = (text: string) => text.replace(/[&<>"]/g, (c) => `&#${c.charCodeAt(0)};`);

/** Makes the pages look like the app. */
const style = `
  body { font: 16px/1.7 system-ui, sans-serif; color: ${Colors.text}; max-width: 40em; margin: 0 auto; padding: 20px }
  h1 { font-size: 20px } a { color: ${Colors.primary} } p { margin: 0 0 12px }
  form { margin-top: 24px } label { display: block; font-size: 15px; color: ${Colors.textWeak} }
  input, textarea { display: block; box-sizing: border-box; width: 100%; padding: 10px 12px; border: 0;
    border-radius: 8px; font: inherit; color: ${Colors.text}; background: ${Colors.panel} }
  button, .button { display: block; box-sizing: border-box; width: 100%; margin-top: 24px; padding: 9px; border: 0;
    border-radius: 8px; font: inherit; text-align: center; text-decoration: none;
    color: ${Colors.onFill}; background: ${Colors.primary} }`;

export function html({ reply }: Call<unknown>, title: string, body: string) {
  return reply
    .type("text/html; charset=utf-8")
    .send(
      `<!doctype html><html lang="zh-CN"><head><meta charset="utf-8">` +
        `<meta name="viewport" content="width=device-width,initial-scale=1"><title>${escape(title)}</title>` +
        `<style>${style}</style></head><body><h1>${escape(title)}</h1>${body}</body></html>`,
    );
}

const paragraphs = (...texts: string[]) => texts.map((text) => `<p>${escape(text)}</p>`).join("");

const texts = new Map(
  Object.entries<[string, ...string[]]>({
    agreement: [
      "用户协议",
      "欢迎使用本服务。本页为本地演示环境中的示例文本，不构成任何法律约束。",
      "一、账号：您使用手机号注册并登录，请妥善保管自己的密码与验证码。",
      "二、内容：您与同事在企业内产生的消息、任务与文件归所在企业管理。",
      "三、变更：协议更新后，我们会在应用内提示您重新确认。",
    ],
    privacy: [
      "隐私政策",
      "本页为本地演示环境中的示例文本。",
      "我们只收集提供服务所必需的信息：手机号、姓名、头像，以及您在企业内主动提交的内容。",
      "演示环境的数据只保存在内存中，服务停止后即全部清除。",
    ],
    cancellation: [
      "账号注销须知",
      "注销后，您的账号与所有登录状态立即失效，并退出所有企业，且无法恢复。",
      "您在企业内留下的消息与任务仍由企业保留。若您是企业唯一的管理员，请先移交管理权限。",
    ],
    release: ["更新说明", "修复已知问题，提升消息与任务列表的流畅度。"],
  }),
);

page(
  "/static/pages/:file",
  (call) => {
    const [title, ...body] = texts.get(call.params.file.replace(/\.html$/, "")) ?? fail(404, "not_found");
    return html(call, title, paragraphs(...body));
  },
  open,
);

/** The user's open review tasks in the enterprise that the user opened last. */
const reviewDutiesOf = ({ userId }: Call<unknown>) =>
  data.reviewDuties.get(data.accounts.get(userId)?.user.props.last_enterprise_id ?? "") ?? [];

page("/perf/api/assessment/workbench/summary", (call) => ({
  total_todo_count: reviewDutiesOf(call).length,
}));

page("/perf/index.html", (call) => {
  const { length } = reviewDutiesOf(call);
  const body = length
    ? `${paragraphs(`本季度考核进行中，您有 ${length} 项待办。`)}<p><a href="page2.html">查看待办</a></p>`
    : paragraphs("暂无待办。");
  return html(call, "绩效工作台", body);
});

page("/perf/page2.html", (call) =>
  html(call, "绩效待办", `${paragraphs(...reviewDutiesOf(call))}<p><a href="index.html">返回工作台</a></p>`),
);

page("/preview/preview.html", (call) => {
  const { url = "", ext = "" } = call.query;
  const [, fileId] = /\/files\/(\d+)$/.exec(url) ?? [];
  if (fileId && /^(txt|csv|md|json|xml|log|js|css|html)$/i.test(ext)) {
    const { id } = readableFile(call.userId, fileId);
    const bytes = Buffer.from(data.fileBytes.get(id)!.content);
    const text = makeTextPage(bytes.subarray(0, TEXT_LIMIT).toString("base64"));
    return call.reply.type("text/html; charset=utf-8").send(text);
  }
  const link = /^https?:\/\//.test(url) ? `<p><a href="${escape(url)}">下载文件</a></p>` : "";
  return html(call, "文件预览", paragraphs(`文件类型：${ext || "未知"}`) + link);
});

page("/datatrack/promotion/kobipush", () => undefined);

const joinForm =
  `<form><p><label>姓名 <input name="username" required minlength="2" maxlength="32"></label></p>` +
  `<p><label>手机号码 <input name="phone" required pattern="1[0-9]{10}" inputmode="numeric" maxlength="11"></label></p><button>加入</button></form>`;

page(
  "/invite/:code",
  (call) => {
    const enterprise = linkedEnterprise(call.params.code);
    if (!enterprise) {
      call.reply.status(404);
      return html(call, "邀请链接已失效", paragraphs("请向邀请您的同事索取新的链接。"));
    }
    const title = `加入${enterprise.full_name}`;
    const { username, phone } = call.query;
    if (!username || !phone || !/^1\d{10}$/.test(phone)) return html(call, title, joinForm);
    const next = inviteByLink(enterprise.id, { username, phone })
      ? `请在应用中用手机号 ${phone} 登录，并确认加入。`
      : `手机号 ${phone} 已加入团队，请直接登录。`;
    return html(call, title, `${paragraphs(next)}<a class="button" href="/">打开应用</a>`);
  },
  open,
);
