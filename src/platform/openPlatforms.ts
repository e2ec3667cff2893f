import { requireOptionalNativeModule } from "expo";

/**
 * Sign-in through other chat apps. Their SDKs are not part of the app: a build that has them adds a native module
 * "OpenPlatforms" with these functions. Without the module, no such app counts as installed.
 */
interface OpenPlatformsModule {
  registerWeChat(appId: string, universalLink: string): Promise<void>;
  isInstalled(app: "wechat" | "dingtalk"): Promise<boolean>;
  authorise(app: "wechat" | "dingtalk", scope: string): Promise<{ code: string }>;
}

const openPlatforms = requireOptionalNativeModule<OpenPlatformsModule>("OpenPlatforms");

export const WeChat = {
  register: async (appId: string, universalLink: string) =>
    openPlatforms?.registerWeChat(appId, universalLink),
  isWXAppInstalled: async () => (await openPlatforms?.isInstalled("wechat")) ?? false,
  sendAuthRequest: (scope: string) => authorise("wechat", scope),
};

export const DingTalkBridge = {
  isInstalled: async () => (await openPlatforms?.isInstalled("dingtalk")) ?? false,
  getAuthCode: () => authorise("dingtalk", ""),
};

async function authorise(app: "wechat" | "dingtalk", scope: string): Promise<{ code: string }> {
  if (!openPlatforms) throw new Error(`This build cannot sign in with ${app}`);
  return openPlatforms.authorise(app, scope);
}
