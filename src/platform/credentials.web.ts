import type { Credentials } from "./credentials";

export type { Credentials };

// Browsers have no secure store. Until the user signs out, the credentials can be read by every script on this page's
// address, and by anyone who uses this browser profile.

export async function getCredentials(server: string): Promise<Credentials | null> {
  const text = localStorage.getItem(keyOf(server));
  return text === null ? null : { server, ...(JSON.parse(text) as Omit<Credentials, "server">) };
}

export async function setCredentials(server: string, username: string, password: string): Promise<void> {
  localStorage.setItem(keyOf(server), JSON.stringify({ username, password }));
}

export async function removeCredentials(server: string): Promise<void> {
  localStorage.removeItem(keyOf(server));
}

function keyOf(server: string): string {
  return `credentials.${server}`;
}
