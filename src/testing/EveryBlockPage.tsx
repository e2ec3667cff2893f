import { useEffect, type PropsWithChildren } from "react";
import { ScrollView, useWindowDimensions, View } from "react-native";
import { Provider } from "react-redux";

import { AppConfig } from "@/constants/appConfig";
import { IntlProvider } from "@/i18n/IntlProvider";
import { makeEntry, provideScreens, setRoot } from "@/navigation/nav";
import { NavHost } from "@/navigation/NavHost";
import { RuntimeState } from "@/navigation/runtimeState";
import { Bubble, messageText } from "@/screens/channels/posts/Bubble";
import { loadIconFonts } from "@/ui/kit/icons/loadIconFonts";
import { Markdown } from "@/ui/text/Markdown";

import { everyBlock } from "./everyBlock";
import { makeStore } from "./makeStore";

const store = makeStore();

const Wrapper = ({ children }: PropsWithChildren) => (
  <Provider store={store}>
    <IntlProvider locale="zh-CN">{children}</IntlProvider>
  </Provider>
);

/** Shows the blocks at the width of a message in a channel. */
function Message() {
  const { width } = useWindowDimensions();
  return (
    <ScrollView contentContainerStyle={{ padding: 12 }}>
      <View style={{ maxWidth: 0.84 * (width - 76) }}>
        <Bubble own={false} bare={false}>
          <Markdown value={everyBlock} baseTextStyle={messageText} />
        </Bubble>
      </View>
    </ScrollView>
  );
}

const screens = {
  Message: async () => ({ default: Message }),
  Code: () => import("@/ui/text/blocks/Code"),
  Table: () => import("@/ui/text/blocks/Table"),
  TableImage: () => import("@/ui/text/blocks/TableImage"),
  ImagePreview: () => import("@/ui/media/ImagePreview"),
  OptionsModal: () => import("@/ui/kit/dialogs/OptionsModal"),
  OperateResult: () => import("@/ui/kit/dialogs/OperateResult"),
};

/** Shows all kinds of message blocks: real messages contain only paragraphs. See /every_block with `npm run dev`. */
export default function EveryBlockPage() {
  useEffect(() => {
    RuntimeState.currentServerUrl = AppConfig.DefaultServerUrl;
    provideScreens(screens, Wrapper, console.error);
    void loadIconFonts().then(() => setRoot("Message", [{ id: "Message", entries: [makeEntry("Message")] }]));
  }, []);
  return <NavHost />;
}
