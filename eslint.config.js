const { defineConfig } = require("eslint/config");
const expo = require("eslint-config-expo/flat");

// Lowest layer first. A folder may import itself and what stands before it.
const layers = [
  ["records"],
  ["constants"],
  ["common"],
  ["platform"],
  ["i18n", "navigation"],
  ["client"],
  ["store"],
  ["actions"],
  ["realtime"],
  ["ui"],
  ["screens", "share_extension"],
  ["shell"],
];

const layerRules = layers.flatMap((layer, i) =>
  layer.map((folder) => {
    const above = layers.slice(i + 1).flat();
    const beside = layer.filter((other) => other !== folder);
    return {
      files: [`src/${folder}/**/*.{ts,tsx}`],
      rules: {
        "no-restricted-imports": [
          "error",
          {
            patterns: [
              ...(above.length + beside.length
                ? [
                    {
                      group: [...above, ...beside].map((name) => `@/${name}/**`),
                      message: `${folder}/ stands below or beside that layer: hand the function over at start instead.`,
                    },
                  ]
                : []),
              ...(folder === "platform"
                ? []
                : [
                    {
                      regex:
                        "^(expo-(?!linear-gradient).*|@preeternal/.*|@react-native-(async-storage|community)/.*|react-native-(mmkv|nitro.*|permissions|webview|pdf.*))$",
                      message: "Native packages are reached through src/platform only.",
                    },
                  ]),
            ],
          },
        ],
      },
    };
  }),
);

module.exports = defineConfig([
  expo,
  { ignores: ["dist/**", "node_modules/**", ".expo/**", "android/**", "ios/**"] },
  {
    files: ["**/*.{ts,tsx}"],
    rules: {
      "@typescript-eslint/no-explicit-any": "error",
      "@typescript-eslint/consistent-type-imports": ["error", { disallowTypeAnnotations: false }],
      eqeqeq: ["error", "smart"],
    },
  },
  ...layerRules,
]);
