/** `Twin` must offer all that `Native` offers, with the same types. */
type Check<Twin extends Native, Native> = Twin;

/** Compile-time only: callers see the types of the phone's modules, so each browser twin has to match its own. */
export type Twins = [
  Check<typeof import("./cookies.web"), typeof import("./cookies")>,
  Check<typeof import("./credentials.web"), typeof import("./credentials")>,
  Check<typeof import("./deviceId.web"), typeof import("./deviceId")>,
  Check<typeof import("./documentPicker.web"), typeof import("./documentPicker")>,
  Check<typeof import("./documentStorage.web"), typeof import("./documentStorage")>,
  Check<typeof import("./documentView.web"), typeof import("./documentView")>,
  Check<typeof import("./download.web"), typeof import("./download")>,
  Check<typeof import("./exitApp.web"), typeof import("./exitApp")>,
  Check<typeof import("./filePart.web"), typeof import("./filePart")>,
  Check<typeof import("./files.web"), typeof import("./files")>,
  Check<typeof import("./formScrollView.web"), typeof import("./formScrollView")>,
  Check<typeof import("./imagePicker.web"), typeof import("./imagePicker")>,
  Check<typeof import("./imageWithProgress.web"), typeof import("./imageWithProgress")>,
  Check<typeof import("./logFile.web"), typeof import("./logFile")>,
  Check<typeof import("./managedConfig.web"), typeof import("./managedConfig")>,
  Check<typeof import("./notifications.web"), typeof import("./notifications")>,
  Check<typeof import("./outsideSignIn.web"), typeof import("./outsideSignIn")>,
  Check<typeof import("./permissions.web"), typeof import("./permissions")>,
  Check<typeof import("./pointer.web"), typeof import("./pointer")>,
  Check<typeof import("./savedFiles.web"), typeof import("./savedFiles")>,
  Check<typeof import("./share.web"), typeof import("./share")>,
  Check<typeof import("./sharedContent.web"), typeof import("./sharedContent")>,
  Check<typeof import("./swipeable.web"), typeof import("./swipeable")>,
  Check<typeof import("./textEntry.web"), typeof import("./textEntry")>,
  Check<typeof import("./uncaughtErrors.web"), typeof import("./uncaughtErrors")>,
  Check<typeof import("./video.web"), typeof import("./video")>,
  Check<typeof import("./webView.web"), typeof import("./webView")>,
];
