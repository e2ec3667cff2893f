import type { RootState } from "../types";

export const getConnection = (state: RootState) => state.device.connection;

export const isLandscape = (state: RootState) =>
  state.device.dimension.deviceWidth > state.device.dimension.deviceHeight;

export const isTablet = (state: RootState) => state.device.isTablet;
