import { devicePolicy } from "./devicePolicy";

export function exitApp(): void {
  devicePolicy?.exitApp();
}
