/** Starts the app anew when its server has got another version. On a phone all code comes with the app. */
export const reloadForNewVersion = async (): Promise<void> => {};
