// Reanimated brings a resolver of its own for tests, and Jest takes one only.
const reactNative = require("@react-native/jest-preset/jest/resolver");
const reanimated = require("react-native-reanimated/jest/resolver");

module.exports = (request, { defaultResolver, ...options }) =>
  reactNative(request, {
    ...options,
    defaultResolver: (path, rest) => reanimated(path, { ...rest, defaultResolver }),
  });
