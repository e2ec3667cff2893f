import { fireEvent, screen, waitFor } from "@testing-library/react-native";
import { Linking } from "react-native";

import {
  goToAssignScreen,
  popToBottomTab,
  showModalOverCurrentContext,
  showSearchModal,
} from "@/navigation/helpers";
import { RuntimeState } from "@/navigation/runtimeState";
import { copyText } from "@/platform/clipboard";
import { CachedImage } from "@/platform/image";
import { everyBlock } from "@/testing/everyBlock";
import { renderWithStore } from "@/testing/store";
import type { OptionsModalProps } from "@/ui/kit/dialogs/OptionsModal";

import { Markdown } from "../Markdown";
import type { BlockNode } from "./nodes";

jest.mock("@/navigation/helpers");
jest.mock("@/platform/clipboard");
jest.mock("@/common/afterPaint", () => ({ afterPaint: (task: () => void) => task() }));

beforeEach(() => (RuntimeState.currentServerUrl = "https://own.example"));

test("a message shows every kind of block, and its code and tables can be opened", () => {
  renderWithStore(<Markdown value={everyBlock} />);
  const opened = () => jest.mocked(goToAssignScreen).mock.lastCall;

  for (const text of ["#发布", "（已编辑）", "周五之前告诉我结果。", "9.", "11.", "松散的一项"])
    expect(screen.getByText(text)).toBeTruthy();
  // The bullet depends on the depth: "◦" for a list inside one list, "•" for a list inside two lists or none.
  expect(screen.getAllByText("◦")).toHaveLength(2);
  expect(screen.getAllByText("•")).toHaveLength(3);

  expect(screen.getByText("+2 行")).toBeTruthy();
  expect(screen.queryByText("plan([]);")).toBeNull();
  fireEvent.press(screen.getByText("TypeScript"));
  expect(opened()).toMatchObject(["Code", { title: "TypeScript 代码" }]);
  expect(opened()![1]).toMatchObject({ content: expect.stringMatching(/plan\(\[\]\);$/) });
  fireEvent.press(screen.getByText("npm start"));
  expect(opened()).toEqual(["Code", { title: "代码", content: "npm start" }]);

  expect(screen.queryByText("海外")).toBeNull();
  fireEvent.press(screen.getByText("项目"));
  expect(opened()).toMatchObject(["Table", { tableWidth: 960, renderAsFlex: false }]);
  fireEvent.press(screen.getByText("华东"));
  const imageSource = "https://own.example/static/emoji/qel_kobi_2.png";
  expect(opened()).toEqual(["TableImage", { imageSource }]);
});

test("a hashtag starts a search, unless a handler takes it", async () => {
  const value: BlockNode[] = [{ kind: "paragraph", children: [{ kind: "hashtag", hashtag: "发布" }] }];
  const onHashtagPress = jest.fn();
  const { rerender } = renderWithStore(<Markdown value={value} onHashtagPress={onHashtagPress} />);
  fireEvent.press(screen.getByText("#发布"));
  expect(onHashtagPress).toHaveBeenCalledWith("发布");
  expect(popToBottomTab).not.toHaveBeenCalled();

  rerender(<Markdown key="another" value={value} />);
  fireEvent.press(screen.getByText("#发布"));
  await waitFor(() => expect(showSearchModal).toHaveBeenCalledWith("#发布"));
  expect(popToBottomTab).toHaveBeenCalledTimes(1);
});

test("a picture can be enlarged once its size is known, and its address can be copied", async () => {
  const source = "/pictures/7?size=large";
  renderWithStore(<Markdown value={[{ kind: "image", literal: "草图", source }]} />);
  const picture = screen.getByLabelText("草图");
  expect(picture).toBeDisabled();
  fireEvent(screen.UNSAFE_getByType(CachedImage), "load", { source: { width: 800, height: 400 } });
  fireEvent.press(picture);
  fireEvent(picture, "longPress");
  await waitFor(() => expect(showModalOverCurrentContext).toHaveBeenCalledTimes(2));
  const [preview, sheet] = jest.mocked(showModalOverCurrentContext).mock.calls;
  const uri = `https://own.example${source}`;
  expect(preview).toMatchObject(["ImagePreview", { uri, name: "7.png", width: 800, height: 400 }]);
  (sheet as unknown as [string, OptionsModalProps])[1].items[0]!.action!();
  await waitFor(() => expect(copyText).toHaveBeenCalledWith(source));
});

test("a picture that does not load still opens its link", async () => {
  const openURL = jest.spyOn(Linking, "openURL").mockResolvedValue();
  const linkDestination = "HTTPS://example.com/A";
  renderWithStore(
    <Markdown value={[{ kind: "image", literal: "草图", source: "/7.svg", linkDestination }]} />,
  );
  // An SVG can load without a size.
  fireEvent(screen.UNSAFE_getByType(CachedImage), "load", { source: { width: 0, height: 0 } });
  expect(screen.UNSAFE_queryByType(CachedImage)).toBeNull();
  fireEvent.press(screen.getByLabelText("草图"));
  expect(openURL).toHaveBeenCalledWith("https://example.com/A");
});
