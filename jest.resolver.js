// React Native and Reanimated each bring a resolver for tests, but Jest accepts only one.
const reactNative = require("@react-native/jest-preset/jest/resolver");
const reanimated = require("react-native-reanimated/jest/resolver");

module.exports = (request, { defaultResolver, ...options }) =>
  reactNative(request, {
    ...options,
    defaultResolver: (path, rest) => reanimated(path, { ...rest, defaultResolver }),
  });
