const names: Record<string, string> = {
  Bash: "bash sh shell zsh",
  C: "c h",
  "C#": "csharp cs",
  "C++": "cpp c++ cc hpp",
  CSS: "css",
  Dart: "dart",
  Diff: "diff patch",
  Dockerfile: "dockerfile docker",
  Go: "go golang",
  HTML: "html htm",
  Java: "java",
  JavaScript: "javascript js jsx mjs",
  JSON: "json",
  Kotlin: "kotlin kt",
  Lua: "lua",
  Markdown: "markdown md",
  "Objective-C": "objectivec objc",
  PHP: "php",
  PowerShell: "powershell ps1",
  Python: "python py",
  R: "r",
  Ruby: "ruby rb",
  Rust: "rust rs",
  Scala: "scala",
  SQL: "sql mysql",
  Swift: "swift",
  TypeScript: "typescript ts tsx",
  XML: "xml svg",
  YAML: "yaml yml",
};

/** Returns the usual name of the language after the fence of a code block, or an empty string if it is unknown. */
export function getLanguageName(code = ""): string {
  const alias = code.toLowerCase();
  return Object.keys(names).find((name) => names[name]!.split(" ").includes(alias)) ?? "";
}
