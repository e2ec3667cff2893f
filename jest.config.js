process.env.TZ = "Asia/Shanghai";
// Some machines set this to "production", where React lacks the functions for tests.
process.env.NODE_ENV = "test";

// Packages that ship untranspiled ES modules.
const esm = "mime|intl-messageformat|@formatjs|@preeternal|@legendapp|idb-keyval|react-redux";

const configure = ({ watchPlugins, passWithNoTests, ...preset }) => ({
  ...preset,
  resolver: "./jest.resolver.js",
  setupFiles: ["./jest.setup.js", ...preset.setupFiles],
  testPathIgnorePatterns: ["/node_modules/", "/e2e/", "/dist/"],
  moduleNameMapper: {
    ...preset.moduleNameMapper,
    "^@/(.*)$": "<rootDir>/src/$1",
    "^@assets/(.*)$": "<rootDir>/assets/$1",
  },
  transform: { "\\.mjs$": preset.transform["\\.[jt]sx?$"], ...preset.transform },
  transformIgnorePatterns: preset.transformIgnorePatterns.map((p) => p.replace("(?!(", `(?!(${esm}|`)),
});

const inBoth = "**/*.phone.test.tsx";
const onPhone = (system) => {
  const config = configure(require(`jest-expo/${system}/jest-preset`));
  const [babel, options] = config.transform["\\.[jt]sx?$"];
  // These files load others by `import()`, which Jest does not support by itself.
  const loading = { ...options, plugins: ["@babel/plugin-transform-dynamic-import"] };
  return {
    ...config,
    displayName: system,
    testMatch: [inBoth],
    transform: {
      "(screenRegistry|translations|managedConfig)\\.tsx?$": [babel, loading],
      ...config.transform,
    },
  };
};

module.exports = {
  // Long enough for a busy machine: the timeout only has to catch tests that hang.
  testTimeout: 20_000,
  // Tests that run the whole app leave timers behind, such as those of retries.
  forceExit: true,
  projects: [
    {
      ...configure(require("jest-expo/jest-preset")),
      displayName: "unit",
      testMatch: ["**/*.test.{ts,tsx}", `!${inBoth}`],
    },
    onPhone("android"),
    onPhone("ios"),
  ],
};
