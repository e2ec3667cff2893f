import type * as Library from "@testing-library/react-native/pure";

/** Tells all that asks for it a size: the lists of phones draw their rows only then. */
export function fireLayoutEvents({ act, screen }: Pick<typeof Library, "act" | "screen">) {
  const layout = { x: 0, y: 0, width: 390, height: 600 };
  const asking = screen.UNSAFE_root.findAll(({ type, props }) => typeof type === "string" && props.onLayout);
  return act(async () => asking.forEach(({ props }) => props.onLayout({ nativeEvent: { layout } })));
}
