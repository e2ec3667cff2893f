// Import this first to load the client's modules in plain Node: it replaces each native package with an object that has
// every property and accepts every call.
import Module from "node:module";

const nativeStub: object = new Proxy(() => nativeStub, {
  get: (_, name) => (name === Symbol.toPrimitive ? () => 0 : nativeStub),
  construct: () => nativeStub,
  // `import * as …` is compiled to an object with the package's prototype, and finds the properties there.
  getPrototypeOf: () => nativeStub,
});

const loader = Module as unknown as { _load: (name: string, ...rest: unknown[]) => unknown };
const load = loader._load;
const isNative = /^(react-native|expo|@react-native|@preeternal)/;
loader._load = (name, ...rest) => (isNative.test(name) ? nativeStub : load(name, ...rest));
