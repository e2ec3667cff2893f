const ownOrigin = process.env.EXPO_OS === "web" ? window.location.origin : "http://localhost:8090";

/** Settings of this build. Those that differ between builds come from the environment of the bundler. */
export const AppConfig = {
  DefaultServerUrl: process.env.EXPO_PUBLIC_SERVER_URL || ownOrigin,
  AutoSelectServerUrl: false,
  CustomRequestHeaders: {} as Record<string, string>,
  ExperimentalNormalizeMarkdownLinks: false,
  SentryEnabled: false,
  SentryDsnIos: process.env.EXPO_PUBLIC_CRASH_KEY_IOS ?? "",
  SentryDsnAndroid: process.env.EXPO_PUBLIC_CRASH_KEY_ANDROID ?? "",
  SentryOptions: { deactivateStacktraceMerging: true, autoBreadcrumbs: { xhr: false, console: true } },
  TelemetryEnabled: false,
  WeChatAppId: process.env.EXPO_PUBLIC_WECHAT_APP_ID ?? "",
  WeChatUniversalLink: process.env.EXPO_PUBLIC_WECHAT_UNIVERSAL_LINK ?? "",
};
