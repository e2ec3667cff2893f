/** Sign-in, accounts, SMS codes, passwords, identities at other services. */
import { randomInt } from "node:crypto";
import { z } from "zod";

import type { Id } from "../../../src/records/common";
import type { User } from "../../../src/records/organisation";
import type { Account } from "../../core/data";
import { accountByPhone, data, enterprisesOf, isStaff, newId, staffsOf, tick } from "../../core/data";
import { bearerToken, clearCookies, fail, openSession, route } from "../../core/http";
import { emit, endSessions } from "../../core/hub";
import { assertNotFinalAdmin, removeStaffs } from "../organisation/enterprises";

const minute = 60_000;

const login = z.object({ phone: z.string(), password: z.string() });
const codeOnly = z.object({ verify_code: z.string() });
const phoneCode = codeOnly.extend({ phone: z.string() });
const newPassword = phoneCode.extend({ password: z.string() });

function account(userId: Id): Account {
  return data.accounts.get(userId) ?? fail(404, "not_found");
}

export function createAccount(phone: string, password = "", id = newId(), locale = ""): Account {
  const now = tick();
  const props: User["props"] = { last_enterprise_id: "", guide_categories: [], guide_pushes: {} };
  const created = {
    user: { id, phone, locale, create_at: now, update_at: now, props },
    password,
    identities: [],
  };
  data.accounts.set(id, created);
  for (const invite of data.invites.values()) if (invite.props.phone === phone) invite.user_id = id;
  return created;
}

const checkPhone = (phone: unknown) => {
  if (!/^1\d{10}$/.test(String(phone))) fail(400, "invalid_phone");
};

const checkPassword = (password: unknown, id = "invalid_password") => {
  if (!/^(?=.*[a-z])(?=.*\d).{8,20}$/i.test(String(password))) fail(400, id);
};

/** Checks an SMS code. It is valid for fifteen minutes, as the app says, and only once unless `keep` is set. */
function checkCode(phone: string, purpose: string, code: unknown, { keep = false } = {}): void {
  const codes = data.codes.get(phone) ?? [];
  const latest = codes.findLast((c) => c.purpose === purpose);
  if (!latest || Date.now() - latest.at > 15 * minute) return fail(400, "invalid_verify_code");
  if (latest.wrong_tries >= 5) fail(400, "invalid_flow_limited");
  if (latest.code !== code) {
    latest.wrong_tries += 1;
    fail(400, "invalid_verify_code");
  }
  if (!keep) codes.splice(codes.indexOf(latest), 1);
}

route(
  "POST /users/sms/:phone/:purpose",
  ({ params: { phone, purpose } }) => {
    checkPhone(phone);
    const codes = data.codes.get(phone) ?? [];
    if (codes.filter((c) => Date.now() - c.at < 60 * minute).length >= 10) {
      fail(400, "invalid_business_limit_control");
    }
    const code = String(randomInt(100_000, 1_000_000));
    data.codes.set(phone, [...codes, { code, purpose, at: Date.now(), wrong_tries: 0 }]);
    console.log(`SMS to ${phone} (${purpose}): ${code}`);
  },
  { open: true },
);

// --- What opens a session ---

route(
  "POST /users/login",
  ({ body, reply }) => {
    const { phone, password } = body(login);
    const found = accountByPhone(phone) ?? fail(400, "invalid_phone");
    if (!found.password || found.password !== password) fail(401, "invalid_password");
    openSession(reply, found.user.id);
    return found.user;
  },
  { open: true },
);

route(
  "POST /users/login/pre",
  ({ body, reply }) => {
    const { phone, verify_code } = body(phoneCode);
    checkPhone(phone);
    checkCode(phone, "sign_in_pre", verify_code);
    const { user } = accountByPhone(phone) ?? createAccount(phone);
    openSession(reply, user.id);
    return user;
  },
  { open: true },
);

route(
  "POST /users",
  ({ body, reply }) => {
    const { phone, password, verify_code } = body(newPassword);
    if (!/^1\d{10}$/.test(phone)) fail(400, "invalid_signed_phone");
    checkPassword(password);
    checkCode(phone, "sign_up", verify_code);
    const existing = accountByPhone(phone);
    openSession(reply, (existing ?? createAccount(phone, password)).user.id);
    return { signed: Boolean(existing) };
  },
  { open: true },
);

route("GET /users/signed/:phone", ({ params }) => ({ signed: Boolean(accountByPhone(params.phone)) }), {
  open: true,
});

/** The code "linked-{phone}" signs that user in. Any other code is an identity that nobody has linked yet. */
function addOAuthRoute(provider: string, shape: z.ZodType<string>) {
  route(
    `POST /oauth/${provider}/userinfo`,
    ({ body, reply }) => {
      const identity = body(shape);
      const linked = [...data.accounts.values()].find(({ identities }) => identities.includes(identity));
      if (linked) {
        openSession(reply, linked.user.id);
        return linked.user;
      }
      const props: User["props"] = {
        last_enterprise_id: "",
        guide_categories: [],
        guide_pushes: {},
        user_openid_id: identity,
      };
      return { id: "", phone: "", locale: "", create_at: 0, update_at: 0, props } satisfies User;
    },
    { open: true },
  );
}
const nonEmpty = z.string().min(1);
addOAuthRoute(
  "wechat",
  z.object({ code: nonEmpty }).transform(({ code }) => code),
);
addOAuthRoute(
  "dingtalk",
  z.object({ tmp_auth_code: nonEmpty }).transform((body) => body.tmp_auth_code),
);
addOAuthRoute(
  "apple",
  z
    .object({ appleAuthRequestResponse: z.object({ user: nonEmpty }) })
    .transform((body) => body.appleAuthRequestResponse.user),
);

route(
  "POST /oauth/binding",
  ({ body, reply }) => {
    const { phone, id, verify_code } = body(phoneCode.extend({ id: nonEmpty }));
    checkPhone(phone);
    checkCode(phone, "binding_phone", verify_code);
    const bound = accountByPhone(phone) ?? createAccount(phone);
    bound.identities.push(id);
    openSession(reply, bound.user.id);
    return bound.user;
  },
  { open: true },
);

// --- The signed-in user ---

route("GET /users", ({ userId }) => account(userId).user);

route("GET /users/desktop/online", () => false);

route("POST /users/logout", ({ userId, request, reply }) => {
  const ownToken = bearerToken(request);
  endSessions(userId, (token) => token === ownToken, 1000);
  clearCookies(reply);
});

route("PUT /users/last_enterprise/:e", ({ userId, params }) => {
  if (!data.enterprises.has(params.e)) fail(404, "invalid_enterprise");
  if (!isStaff(params.e, userId)) fail(403, "invalid_authority");
  const { user } = account(userId);
  user.props.last_enterprise_id = params.e;
  user.update_at = tick();
});

route("PUT /users/device/activity", () => undefined);
route("PUT /users/device/inactivity", () => undefined);

// --- Password, phone, end of the account ---

route("POST /users/password/verify", ({ userId, body }) => {
  if (body(login.pick({ password: true })).password !== account(userId).password)
    fail(400, "invalid_password");
});

route("PUT /users/password", ({ userId, body, request }) => {
  const { old_password, new_password } = body(
    z.object({ old_password: z.string(), new_password: z.string() }),
  );
  const own = account(userId);
  if (own.password !== old_password) fail(400, "invalid_old_password");
  checkPassword(new_password, "invalid_new_password");
  if (new_password === old_password) fail(400, "invalid_same_password");
  own.password = new_password;
  const current = bearerToken(request);
  endSessions(userId, (token) => token !== current);
});

route(
  "PUT /users/password/reset",
  ({ body }) => {
    const { phone, password, verify_code } = body(newPassword);
    const found = accountByPhone(phone) ?? fail(400, "invalid_phone");
    checkPassword(password);
    checkCode(phone, "password_change", verify_code);
    found.password = password;
    endSessions(found.user.id);
  },
  { open: true },
);

route("PUT /users/phone", ({ userId, body }) => {
  const { phone, verify_code } = body(phoneCode);
  checkPhone(phone);
  if (accountByPhone(phone)) fail(409, "invalid_used_phone");
  checkCode(phone, "phone_change", verify_code);
  const { user } = account(userId);
  Object.assign(user, { phone, update_at: tick() });
  for (const staff of data.staffs.values()) if (staff.user_id === userId) staff.phone = phone;
  const colleagues = enterprisesOf(userId).flatMap((e) => staffsOf(e.id).map((s) => s.user_id));
  emit(
    "user_phone_changed",
    { to: [userId, ...colleagues], user_id: userId },
    { user: { user_id: userId, phone } },
  );
});

route("POST /users/verify_code", ({ userId, body }) => {
  const { verify_code } = body(codeOnly);
  checkCode(account(userId).user.phone, "identity_validation", verify_code, { keep: true });
});

route("DELETE /users", ({ userId, body, reply }) => {
  const enterprises = enterprisesOf(userId);
  const { phone } = account(userId).user;
  checkCode(phone, "identity_validation", body(codeOnly).verify_code, { keep: true });
  for (const { id } of enterprises) assertNotFinalAdmin(id, [userId]);
  for (const { id } of enterprises) removeStaffs(id, [userId], { account_cancel: true });
  data.accounts.delete(userId);
  clearCookies(reply);
  setImmediate(() => endSessions(userId));
});
