/** Only browsers need it. */
export const useMouse = () => {};
