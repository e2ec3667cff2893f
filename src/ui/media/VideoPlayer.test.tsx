import { act, fireEvent, screen } from "@testing-library/react-native";
import { cloneElement } from "react";
import { AccessibilityInfo } from "react-native";

import { alert } from "@/navigation/alert";
import { Video } from "@/platform/video";
import { renderWithStore } from "@/testing/store";

import { VideoPlayer } from "./VideoPlayer";

jest.mock("@/navigation/alert");
const mockSeek = jest.fn();
const mockMount = jest.fn();
jest.mock("@/platform/video", () => {
  const { useEffect, useImperativeHandle } = jest.requireActual("react");
  const FakeVideo = jest.fn(({ ref }) => {
    useImperativeHandle(ref, () => ({ seek: mockSeek }));
    useEffect(() => mockMount(), []);
    return null;
  });
  return { Video: FakeVideo };
});
let mockIsSeen = true;
jest.mock("@/ui/lists/useIsSeen", () => ({ useIsSeen: () => mockIsSeen }));
const video = () => jest.mocked(Video).mock.lastCall![0];

test("a failed video is reloaded by the next press and resumes where it stopped", () => {
  renderWithStore(<VideoPlayer uri="https://own.example/7" onFullScreen={() => {}} />);
  act(() => video().onLoad(60));
  fireEvent.press(screen.getByLabelText("播放"));
  act(() => video().onProgress(12));
  act(() => video().onError());
  expect(alert).toHaveBeenCalledTimes(1);
  expect(mockMount).toHaveBeenCalledTimes(1);

  fireEvent.press(screen.getByLabelText("播放"));
  expect(mockMount).toHaveBeenCalledTimes(2);
  act(() => video().onLoad(60));
  expect(mockSeek).toHaveBeenLastCalledWith(12);
  expect(video().paused).toBe(false);
});

test("a video without a known length can be played", () => {
  renderWithStore(<VideoPlayer uri="https://own.example/7" onFullScreen={() => {}} />);
  act(() => video().onLoad(0));
  fireEvent.press(screen.getByLabelText("播放"));
  act(() => video().onProgress(12));
  expect(screen.getAllByText("00:12")).toHaveLength(2);
});

test("a video pauses when another screen covers it, and does not resume by itself", () => {
  const player = <VideoPlayer uri="https://own.example/7" onFullScreen={() => {}} />;
  renderWithStore(player);
  act(() => video().onLoad(60));
  fireEvent.press(screen.getByLabelText("播放"));
  expect(video().paused).toBe(false);
  for (mockIsSeen of [false, true]) {
    screen.rerender(cloneElement(player));
    expect(video().paused).toBe(true);
  }
});

test("with a screen reader, the button that pauses a video does not fade out", async () => {
  jest.useFakeTimers();
  for (const isOn of [false, true]) {
    jest.mocked(AccessibilityInfo.isScreenReaderEnabled).mockResolvedValueOnce(isOn);
    renderWithStore(<VideoPlayer uri="https://own.example/7" onFullScreen={() => {}} />);
    await act(async () => video().onLoad(60));
    fireEvent.press(screen.getByLabelText("播放"));
    act(() => jest.advanceTimersByTime(5000));
    expect(!!screen.queryByLabelText("暂停")).toBe(isOn);
    screen.unmount();
  }
});
