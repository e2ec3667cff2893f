const KEY = "tab";

/** A reload leads back to the tab that was open in this window. */
export const keepTab = (id: string) => sessionStorage.setItem(KEY, id);
export const getKeptTab = () => sessionStorage.getItem(KEY);
