import type { Credentials } from "./credentials";

export type { Credentials };

// A browser has no secure store. What lies here can be read by every script that runs on this page's
// address and by whoever uses this browser profile, until the sign-out removes it.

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
