import { DeviceTypes } from "@/constants/views";

export type Orientation = "PORTRAIT" | "LANDSCAPE";

export const connection = (isConnected: boolean) => ({
  type: DeviceTypes.CONNECTION_CHANGED,
  data: isConnected,
});

/** Size of the window, in points. */
export const setDeviceDimensions = (deviceHeight: number, deviceWidth: number) => ({
  type: DeviceTypes.DEVICE_DIMENSIONS_CHANGED,
  data: { deviceHeight, deviceWidth },
});

export const setDeviceOrientation = (orientation: Orientation) => ({
  type: DeviceTypes.DEVICE_ORIENTATION_CHANGED,
  data: orientation,
});

export const setDeviceAsTablet = () => ({ type: DeviceTypes.DEVICE_TYPE_CHANGED, data: true });

type Creators = typeof import("./actions");

export type DeviceAction = ReturnType<Creators[keyof Creators]>;
