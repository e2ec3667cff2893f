// Imported first, it lets the client's modules load in plain Node: in place of each native package stands something that
// has every name and takes every call.
import Module from "node:module";

const nativeStub: object = new Proxy(() => nativeStub, {
  get: (_, name) => (name === Symbol.toPrimitive ? () => 0 : nativeStub),
  construct: () => nativeStub,
  // What `import * as …` makes of a package finds the names there.
  getPrototypeOf: () => nativeStub,
});

const loader = Module as unknown as { _load: (name: string, ...rest: unknown[]) => unknown };
const load = loader._load;
const isNative = /^(react-native|expo|@react-native|@preeternal)/;
loader._load = (name, ...rest) => (isNative.test(name) ? nativeStub : load(name, ...rest));
