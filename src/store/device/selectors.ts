import type { RootState } from "../types";

export const getConnection = (state: RootState) => state.device.connection;

/** The size of the window, in points. */
export const getDimensions = (state: RootState) => state.device.dimension;

export const isLandscape = (state: RootState) =>
  getDimensions(state).deviceWidth > getDimensions(state).deviceHeight;

export const isTablet = (state: RootState) => state.device.isTablet;
