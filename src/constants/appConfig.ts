const ownOrigin = process.env.EXPO_OS === "web" ? window.location.origin : "http://localhost:8090";
const serverUrl = process.env.EXPO_PUBLIC_SERVER_URL || ownOrigin;
const pages = `${serverUrl}/static/pages`;

/** Settings of this build. Values that differ between builds come from the bundler's environment variables. */
export const AppConfig = {
  DefaultServerUrl: serverUrl,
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
  ServiceAgreementURL: process.env.EXPO_PUBLIC_SERVICE_AGREEMENT_URL || `${pages}/agreement.html`,
  PrivacyPolicyURL: process.env.EXPO_PUBLIC_PRIVACY_POLICY_URL || `${pages}/privacy.html`,
  AccountCancellationURL: process.env.EXPO_PUBLIC_ACCOUNT_CANCELLATION_URL || `${pages}/cancellation.html`,
  /** The page from which the user installs a new version. */
  AppDownloadPageURL: process.env.EXPO_PUBLIC_APP_DOWNLOAD_PAGE_URL || `${pages}/release.html`,
  AppStorePageURL: process.env.EXPO_PUBLIC_APP_STORE_PAGE_URL || `${pages}/release.html`,
  SiteRegistrationNumber: process.env.EXPO_PUBLIC_SITE_REGISTRATION_NUMBER || "京ICP备00000000号",
  MakerName: process.env.EXPO_PUBLIC_MAKER_NAME || "Wendro",
  SupportPhone: process.env.EXPO_PUBLIC_SUPPORT_PHONE || "400-000-0000",
  /** The enterprise whose members can send the end of the app's log as feedback. Default: the local demo company. */
  LogFeedbackEnterpriseId: process.env.EXPO_PUBLIC_LOG_FEEDBACK_ENTERPRISE_ID || "shilikejixxxxxxxxxxxxxxxxx",
};
