/** Restarts the app when the server has a new version. Does nothing on phones, where all code comes with the app. */
export const reloadForNewVersion = async (): Promise<void> => {};
