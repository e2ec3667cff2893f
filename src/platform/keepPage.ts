/** For what a reload in the browser would end. Phones have none. */
export const keepPage = (): (() => void) => () => {};
