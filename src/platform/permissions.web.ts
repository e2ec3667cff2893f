import type { PermissionKind, PermissionStatus } from "./permissions";

export type { PermissionKind, PermissionStatus };

// The browser asks by itself when a page uses the camera or opens a file.

export async function checkPermission(_kind: PermissionKind): Promise<PermissionStatus> {
  return "granted";
}

export async function requestPermission(_kind: PermissionKind): Promise<PermissionStatus> {
  return "granted";
}

export async function openAppSettings(): Promise<void> {}
