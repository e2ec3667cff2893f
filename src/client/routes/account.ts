import type { Id } from "@/records/common";
import type { User } from "@/records/organisation";

import { openSession } from "../openSession";
import { path } from "../path";
import type { StatusReply } from "../requests";
import { del, get, post, put } from "../requests";

export const UserClient = {
  register: (phone: string, password: string, verifyCode: string) =>
    openSession<{ signed: boolean }>("post", "/users", { phone, password, verify_code: verifyCode }),
  getVerifyCode: (phone: string, smsType: string) => post<StatusReply>(path`/users/sms/${phone}/${smsType}`),
  login: (phone: string, password: string, autoLogin = true, deviceId = "") =>
    openSession<User>("post", "/users/login", {
      device_id: deviceId,
      phone,
      password,
      auto_login: autoLogin,
    }),
  logout: () => post<StatusReply>("/users/logout"),
  resetPasswordByPhone: (phone: string, password: string, verifyCode: string) =>
    put<StatusReply>("/users/password/reset", { phone, password, verify_code: verifyCode }),
  getUserBySession: (corpId = "") => get<User | null>(corpId ? path`/users?corp_id=${corpId}` : "/users"),
  verifyUser: (verifyCode: string) => post<StatusReply>("/users/verify_code", { verify_code: verifyCode }),
  replacePhone: (phone: string, verifyCode: string) =>
    put<StatusReply>("/users/phone", { phone, verify_code: verifyCode }),
  verifyPassword: (password: string) => post<StatusReply>("/users/password/verify", { password }),
  replacePassword: (oldPassword: string, newPassword: string) =>
    put<StatusReply>("/users/password", { old_password: oldPassword, new_password: newPassword }),
  loginPre: (body: { phone: string; verify_code: string; device_id: string; agreed: boolean }) =>
    openSession<User>("post", "/users/login/pre", body),
  isSigned: (phone: string) => get<{ signed: boolean }>(path`/users/signed/${phone}`),
  updateUserDeviceActivity: (active: boolean, deviceId: string) =>
    put<StatusReply>(`/users/device/${active ? "activity" : "inactivity"}`, { device_id: deviceId }),
  getDesktopOnline: () => get<boolean>("/users/desktop/online"),
  cancelUser: (verifyCode: string) => del<StatusReply>("/users", { verify_code: verifyCode }),
};

/** Sign-in with an account of another service. A response without `id` means that it is not linked to a user yet. */
export const OauthClient = {
  getDingtalkScanqrcode: () => get<unknown>("/oauth/dingtalk/scanqrcode"),
  getWechatScanqrcode: () => get<unknown>("/oauth/wechat/scanqrcode"),
  getDingtalkUserinfo: (tmpAuthCode: string, deviceId: string) =>
    openSession<User>("post", "/oauth/dingtalk/userinfo", {
      tmp_auth_code: tmpAuthCode,
      device_id: deviceId,
    }),
  getWechatUserinfo: (code: string, deviceId: string) =>
    openSession<User>("post", "/oauth/wechat/userinfo", { code, device_id: deviceId }),
  signInWithApple: (appleResponse: object, deviceId: string) =>
    openSession<User>("post", "/oauth/apple/userinfo", {
      appleAuthRequestResponse: appleResponse,
      device_id: deviceId,
    }),
  bindUser: (body: { phone: string; id: string; verify_code: string; device_id: string }) =>
    openSession<User>("post", "/oauth/binding", body),
};

/** The name of this app on the platform. */
const isv_app_type = "Dazuzeza";

export const OpenPlatformClient = {
  loginByDdOauth: (body: { corp_id: string; auth_code: string }) =>
    openSession<{ id: Id }>("post", "/open_platform/dingtalk/sso", { ...body, isv_app_type }),
  loadDdJsConfig: (body: { corp_id: string; url: string }) =>
    post<unknown>("/open_platform/dingtalk/jsconfig", { ...body, isv_app_type }),
  loadOrganizationSyncStatus: (id: Id) => get<unknown>(path`/open_platform/dingtalk/${id}/syncstatus`),
  loadDingTalkEnterpriseId: (id: Id) => get<unknown>(path`/open_platform/dingtalk/${id}`),
  loadDdConversationInfo: (id: Id, scopeId: string) =>
    post<Record<string, unknown>>(path`/open_platform/dingtalk/${id}/scope_info`, { scope_id: scopeId }),
  loginByFeishuOauth: (authCode: string) =>
    openSession<{ id: Id }>("get", path`/open_platform/feishu/sso?auth_code=${authCode}`),
};
