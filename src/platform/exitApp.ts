import { devicePolicy } from "./devicePolicy";

/** Ends the app at once. */
export function exitApp(): void {
  devicePolicy?.exitApp();
}
