const { mkdirSync, writeFileSync } = require("fs");
const { join } = require("path");
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require("expo/config-plugins");

/** The settings that an administrator can make for the app, with their titles in the management console. */
const restrictions = {
  serverUrl: "Server address",
  username: "User name",
  vendor: "Name of the managing party",
  inAppPinCode: "Ask for the screen lock (true or false)",
  blurApplicationScreen: "Hide the app in the task switcher (true or false)",
  copyAndPasteProtection: "Forbid copying (true or false)",
  useVPN: "Wait for a VPN connection (true or false)",
  timeoutVPN: "Longest request in seconds",
};

/** Declares the managed settings, which only Android requires. */
module.exports = function withDevicePolicy(config) {
  config = withAndroidManifest(config, (mod) => {
    AndroidConfig.Manifest.addMetaDataItemToMainApplication(
      AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults),
      "android.content.APP_RESTRICTIONS",
      "@xml/app_restrictions",
      "resource",
    );
    return mod;
  });
  return withDangerousMod(config, [
    "android",
    (mod) => {
      const folder = join(mod.modRequest.platformProjectRoot, "app/src/main/res/xml");
      const entries = Object.entries(restrictions).map(
        ([key, title]) =>
          `  <restriction android:key="${key}" android:title="${title}" android:restrictionType="string" />\n`,
      );
      mkdirSync(folder, { recursive: true });
      writeFileSync(
        join(folder, "app_restrictions.xml"),
        `<?xml version="1.0" encoding="utf-8"?>\n<restrictions xmlns:android="http://schemas.android.com/apk/res/android">\n${entries.join("")}</restrictions>\n`,
      );
      return mod;
    },
  ]);
};
