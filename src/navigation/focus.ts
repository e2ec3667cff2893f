/** Phones move the focus of their screen readers themselves. */
export const useKeyboardNavigation = () => {};
