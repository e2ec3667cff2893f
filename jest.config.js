process.env.TZ = "Asia/Shanghai";

const preset = require("jest-expo/jest-preset");

// Packages that ship untranspiled ES modules.
const esm = "mime|intl-messageformat|@formatjs|@preeternal|@legendapp|idb-keyval|react-redux";

module.exports = {
  // Long enough for a busy machine: it catches what hangs.
  testTimeout: 20_000,
  ...preset,
  setupFiles: [...(preset.setupFiles ?? []), "./jest.setup.js"],
  testPathIgnorePatterns: ["/node_modules/", "/e2e/", "/dist/"],
  moduleNameMapper: {
    ...preset.moduleNameMapper,
    "^@/(.*)$": "<rootDir>/src/$1",
    "^@assets/(.*)$": "<rootDir>/assets/$1",
  },
  transform: { "\\.mjs$": preset.transform["\\.[jt]sx?$"], ...preset.transform },
  transformIgnorePatterns: preset.transformIgnorePatterns.map((p) => p.replace("(?!(", `(?!(${esm}|`)),
};
