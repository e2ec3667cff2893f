import * as SecureStore from "expo-secure-store";

export interface Credentials {
  server: string;
  username: string;
  password: string;
}

// The app may start while the phone is still locked, and unreadable credentials would look like a sign-out. With this
// option, they are readable once the phone has been unlocked after a restart.
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK };

/** One entry per server in the phone's secure store. */
export async function getCredentials(server: string): Promise<Credentials | null> {
  const text = await SecureStore.getItemAsync(keyOf(server), options);
  return text === null ? null : { server, ...(JSON.parse(text) as Omit<Credentials, "server">) };
}

export function setCredentials(server: string, username: string, password: string): Promise<void> {
  return SecureStore.setItemAsync(keyOf(server), JSON.stringify({ username, password }), options);
}

export function removeCredentials(server: string): Promise<void> {
  return SecureStore.deleteItemAsync(keyOf(server), options);
}

/** The secure store allows only letters, digits, ".", "-" and "_", so any other character is replaced by its code. */
function keyOf(server: string): string {
  return `server.${server.replace(/[^A-Za-z0-9.-]/g, (c) => `_${c.charCodeAt(0).toString(16)}_`)}`;
}
