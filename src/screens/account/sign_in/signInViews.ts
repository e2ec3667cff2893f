import { replacePhone, resetPasswordByPhone } from "@/actions/session/account";
import { bindUser, loadMe, login, loginPre, register } from "@/actions/session/signIn";
import type { Result } from "@/common/result";
import type { ViewNameToSMSType } from "@/constants/general";
import { getDeviceToken } from "@/store/general/selectors";
import type { Thunk } from "@/store/types";

import type { ErrorTexts } from "./getErrorMessage";

/** The values of the form fields, which all views share. */
export interface Form {
  loginId: string;
  password: string;
  verifyCode: string;
}

export interface SignInView {
  title: string;
  /** Whether the view has a back arrow. */
  hasArrow?: boolean;
  phoneLabel?: string;
  /** When omitted, the view has no password field. */
  passwordPlaceholder?: string;
  button: string;
  /** Sends the code to the service. A code can be used only once. */
  redeemCode?: (form: Form, externalId: string) => Thunk<Promise<Result<unknown>>>;
  redeemErrors?: ErrorTexts;
  /** Loads the user and everything else that the app needs to open. */
  enter?: (form: Form) => Thunk<Promise<Result<true>>>;
  /** Whether the app opens on the first tab after this view. */
  isFirstVisit?: boolean;
}

const welcome = "欢迎\n来到Wendro！";
const systemError = "系统异常, 请稍候重试";
/** Opens a new session. */
export const signInByPassword = ({ loginId, password }: Form) => login(loginId.toLowerCase(), password);

/** Messages for a user who could not be loaded, shared by all views. */
export const signInErrors: ErrorTexts = {
  "Received invalid response from the server.": "无法连接服务器",
  invalid_phone: "手机号或密码不正确",
  invalid_password: "手机号或密码不正确",
  invalid_device_id: "手机号或密码不正确",
  invalid_params: "手机号或密码不正确",
  default_value: "系统繁忙，请稍后再试",
};

export type SignInViewName = "Login" | "SignUpConfirm" | keyof typeof ViewNameToSMSType;

export const signInViews: Record<SignInViewName, SignInView> = {
  Login: {
    title: welcome,
    passwordPlaceholder: "请输入密码",
    button: "立即登录",
    enter: signInByPassword,
  },
  VERIFY_LOGIN: {
    title: welcome,
    button: "立即登录",
    redeemCode: ({ loginId, verifyCode }) =>
      loginPre({ phone: loginId, verify_code: verifyCode, device_id: "mobile" }),
    redeemErrors: {
      invalid_verify_code: "手机或验证码不正确",
      invalid_phone: "手机或验证码不正确",
      invalid_flow_limited: "验证码错误次数超限",
      default_value: systemError,
    },
    enter: () => loadMe(),
    isFirstVisit: true,
  },
  SignUp: {
    title: "新用户注册",
    hasArrow: true,
    passwordPlaceholder: "请输入新密码",
    button: "开始使用",
    redeemCode: ({ loginId, password, verifyCode }) => register(loginId, password, verifyCode),
    redeemErrors: {
      invalid_password: "密码格式不正确",
      invalid_signed_phone: "该手机号已注册, 请更换其他手机号",
      invalid_verify_code: "验证码有误",
      default_value: systemError,
    },
    enter: () => loadMe(),
    isFirstVisit: true,
  },
  SignUpConfirm: { title: "账号确认", hasArrow: true, button: "确认登录", enter: () => loadMe() },
  ForgotPassword: {
    title: "忘记密码",
    hasArrow: true,
    passwordPlaceholder: "请输入新密码",
    button: "立即登录",
    redeemCode: ({ loginId, password, verifyCode }) => resetPasswordByPhone(loginId, password, verifyCode),
    redeemErrors: {
      invalid_phone: "手机号码格式不正确",
      invalid_verify_code: "验证码不正确",
      invalid_password: "密码格式不正确",
      invalid_flow_limited: "验证码错误次数超限",
      default_value: systemError,
    },
    enter: signInByPassword,
  },
  ModifyPhone: {
    title: "更换手机",
    hasArrow: true,
    phoneLabel: "新手机",
    button: "确定",
    redeemCode: ({ loginId, verifyCode }) => replacePhone(loginId, verifyCode),
    redeemErrors: {
      invalid_phone: "手机号码格式不正确",
      invalid_used_phone: "该手机号已注册, 请更换其他手机号",
      invalid_flow_limited: "验证码错误次数超限",
      invalid_verify_code: "验证码不正确",
      default_value: systemError,
    },
  },
  BindPhone: {
    title: "绑定手机号",
    button: "立即登录",
    redeemCode:
      ({ loginId, verifyCode }, externalId) =>
      (dispatch, getState) =>
        dispatch(
          bindUser({
            phone: loginId,
            id: externalId,
            verify_code: verifyCode,
            device_id: getDeviceToken(getState()),
          }),
        ),
    redeemErrors: { invalid_verify_code: "验证码不正确", default_value: "绑定失败" },
    enter: () => loadMe(),
  },
};
