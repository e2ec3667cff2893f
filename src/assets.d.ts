declare module "*.png" {
  const source: import("react-native").ImageRequireSource;
  export default source;
}

declare module "*.ttf" {
  const file: number;
  export default file;
}
