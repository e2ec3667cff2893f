import type * as Library from "@testing-library/react-native/pure";

/** Calls every `onLayout` callback with a size, because the lists on phones render their rows only after that. */
export function fireLayoutEvents({ act, screen }: Pick<typeof Library, "act" | "screen">) {
  const event = { nativeEvent: { layout: { x: 0, y: 0, width: 390, height: 600 } }, persist() {} };
  const elements = screen.UNSAFE_root.findAll(
    ({ type, props }) => typeof type === "string" && props.onLayout,
  );
  return act(async () => elements.forEach(({ props }) => props.onLayout(event)));
}
