import {
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useReducer,
  useRef,
  useState,
  type Ref,
} from "react";
import { Keyboard, Platform, Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { createPendingPosts } from "@/actions/messaging/pendingPosts";
import { sendGroupPosts } from "@/actions/messaging/sendQueue";
import { afterPaint } from "@/common/afterPaint";
import { AppEventBus } from "@/common/appEventBus";
import { Colors } from "@/constants/theme";
import { isChannelDefaulted } from "@/domain/channels";
import { useIntl } from "@/i18n/IntlProvider";
import { alert } from "@/navigation/alert";
import { showModalOverCurrentContext } from "@/navigation/helpers";
import { waitUntilClosed } from "@/navigation/nav";
import { useBackOverride } from "@/navigation/useBackOverride";
import { useScreenEvent } from "@/navigation/useScreenEvent";
import { Text, TextInput, type TextInputRef } from "@/platform/text";
import {
  hasScreenKeyboard,
  isHardwareEnter,
  isInterrupted,
  keepFocus,
  onKeyboardHidden,
  startTyping,
} from "@/platform/textEntry";
import { userTyping } from "@/realtime/socket";
import type { Id } from "@/records/common";
import type { Channel } from "@/records/messaging";
import { useDispatch, useStore } from "@/store/hooks";
import { getStaffListInfo } from "@/store/staffs/selectors";
import { addRecentEmoji } from "@/store/views/actions";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { chooseChannelMembers } from "@/ui/pickers/choose";
import { mentionPeople } from "@/ui/pickers/mentionPeople";
import { getEmojiSign, getEmojiText } from "@/ui/text/emojis";

import { EmojiPicker } from "./EmojiPicker";
import { executeCommand, looksLikeCommand } from "./executeCommand";
import { getMentionText } from "./mentions";
import { SlashSuggestion } from "./SlashSuggestion";
import { useDraft } from "./useDraft";

export interface PostInputHandle {
  /** Hides the keyboard and the emoji picker. */
  reset(): void;
  focus(): void;
  blur(): void;
}

/** What is open below the text. */
type OpenPanel = "keyboard" | "emoji" | null;

interface Props {
  ref?: Ref<PostInputHandle>;
  channel: Channel;
  /** The screen's component id. */
  screenId: string;
  /** The id of the post that the message replies to. */
  rootId?: string;
  /** Whether the field has the focus from the start. */
  startsTyping?: boolean;
  onOpenChange?: (open: OpenPanel) => void;
}

const maxMessageLength = 4000;

/** Returns the length of a text, or 0 when all its characters are invisible. */
const getLength = (text: string) => (isInvisible.test(text) ? 0 : text.trim().length);
const isInvisible = /^[\s\p{Cc}\p{Cf}\u115F\u1160\u2800\u3164\uFFA0]*$/u;

/** The input for messages to a channel. The channel must not change while the component is mounted. */
export function PostInput({
  ref,
  channel,
  screenId,
  rootId = "",
  startsTyping = false,
  onOpenChange,
}: Props) {
  const { id: channelId } = channel;
  const intl = useIntl();
  const insets = useSafeAreaInsets();
  const dispatch = useDispatch();
  const store = useStore();
  const input = useRef<TextInputRef>(null);
  const [openPanel, setOpenPanel] = useState<OpenPanel>(null);
  /** Whether a command is waiting for the service's response. */
  const [sending, setSending] = useState(false);
  /** Only set for a moment, see `resetKeyboard`. */
  const [isResetting, setResetting] = useState(false);
  /** While this is set, the field gets the focus back by itself, and the user reads and types on at the same place. */
  const isPaused = useRef(startsTyping);
  const [, renderAgain] = useReducer(() => true, false);
  useLayoutEffect(() => {
    if (!startsTyping) return;
    startTyping(input.current);
    // Makes the effects of the field run now. One of them sets the cursor, which would be wrong after the first key.
    renderAgain();
    // eslint-disable-next-line react-hooks/exhaustive-deps -- runs once
  }, []);

  const alertTooLong = (count: number) => {
    alert(
      intl.formatMessage({ id: "mobile.message_length.title" }),
      intl.formatMessage({ id: "mobile.message_length.message" }, { count, max: maxMessageLength }),
    );
  };
  const draft = useDraft(channelId, (text, before) => {
    const count = getLength(text);
    if (count > maxMessageLength && getLength(before) <= maxMessageLength) alertTooLong(count);
    if (text && store.getState().websocket.connected) dispatch(userTyping(channelId, rootId));
  });
  const { text } = draft;

  // --- Keyboard and emoji picker ---

  const focus = () => input.current?.focus();
  const reset = () => {
    Keyboard.dismiss();
    setOpenPanel(null);
  };
  useImperativeHandle(ref, () => ({ reset, focus, blur: () => input.current?.blur() }));

  const toggleEmojiPicker = useGuardedPress(() => {
    const opens = openPanel !== "emoji";
    if (opens && hasScreenKeyboard()) Keyboard.dismiss();
    else focus();
    // Without a keyboard on the screen, the field has the focus all the time, so that the user can go on typing.
    if (opens || !hasScreenKeyboard()) setOpenPanel(opens ? "emoji" : "keyboard");
  });

  // Before the next frame, because the screen is laid out differently with the emoji picker.
  useLayoutEffect(() => {
    onOpenChange?.(openPanel);
    return () => onOpenChange?.(null);
  }, [openPanel, onOpenChange]);

  // Without a blur, this bar would stay under the system's navigation bar.
  useEffect(() => onKeyboardHidden(() => input.current?.blur()), []);

  // For Android's back button. On iPhones, this would turn off the swipe that goes back.
  useBackOverride(screenId, Platform.OS !== "ios" && openPanel === "emoji" && (() => setOpenPanel(null)));

  // Keyboards on Android continue the word that was removed from the field, unless an option of the field changes. This
  // cannot be the keyboard type: a field for e-mail addresses never becomes an ordinary one again, and Chinese keyboards
  // type Latin letters there.
  const resetKeyboard = () => {
    if (Platform.OS !== "android") return;
    setResetting(true);
    afterPaint(() => setResetting(false));
  };

  const replaceText = (chosen: string) => {
    draft.replace(chosen);
    resetKeyboard();
    focus();
  };

  // --- Mentions ---

  const getStaffs = (userIds: Id[]) => getStaffListInfo(store.getState(), userIds).staffList;

  const selectMembers = useGuardedPress(async (start: number, atSign: string) => {
    await dispatch(
      mentionPeople({
        choose: (choice) => chooseChannelMembers(channelId, choice),
        atSign,
        getText: getMentionText,
        replace: (length, next, people) => draft.insert(next, people, start, start + length),
      }),
    );
    focus();
  });

  const handleTyping = (next: string) => {
    // A keyboard on the screen has already replaced the emoji picker.
    if (!hasScreenKeyboard()) setOpenPanel("keyboard");
    const atSign = isChannelDefaulted(channel) ? -1 : draft.findTypedAtSign(next);
    draft.change(next);
    if (atSign >= 0) selectMembers(atSign, next[atSign]!);
  };

  useScreenEvent(screenId, rootId ? "insert_to_comment" : "insert_to_draft", (piece) => draft.insert(piece));
  useScreenEvent(screenId, "POST_INPUT_CONTENT", (content) => {
    if (content.kind === "reedit") draft.insert(content.message, getStaffs(content.mentionIds));
    else draft.mention(getStaffs([content.userId]));
    focus();
  });

  // --- Sending ---

  const sendPost = (message: Parameters<typeof createPendingPosts>[1]) => {
    dispatch(createPendingPosts(channelId, message));
    void dispatch(sendGroupPosts());
    AppEventBus.emit("scroll-to-bottom", true);
  };

  const runCommand = async (command: Parameters<typeof executeCommand>[0]) => {
    setSending(true);
    const outcome = await dispatch(executeCommand(command, channelId));
    setSending(false);
    return outcome;
  };
  const handleSendMessage = async () => {
    const message = draft.getMessage();
    const count = getLength(message.message);
    if (sending || !count) return;
    if (count > maxMessageLength) return alertTooLong(count);

    const outcome = looksLikeCommand(message.message) ? await runCommand(message) : "message";
    if (outcome === "refused") return;
    draft.removeSent(message.message);
    resetKeyboard();
    if (outcome === "message") sendPost(message);
  };

  const openOptions = async () => {
    reset();
    const modalId = showModalOverCurrentContext("PostTextareaOptionsModal", {
      currentChannelId: channelId,
      handleTextChange: replaceText,
    });
    if (hasScreenKeyboard()) return;
    await waitUntilClosed(modalId);
    isPaused.current = true;
    focus();
  };
  // Both actions share one guard. Otherwise, the second of two quick presses on the send key would open the options.
  const sendOrOpenOptions = useGuardedPress(text ? handleSendMessage : openOptions);

  const handleEmojiPress = (name: string) => {
    draft.insert(getEmojiText(name));
    dispatch(addRecentEmoji(name));
  };
  const sendEmoji = useGuardedPress((name: string) => sendPost({ message: getEmojiSign(name) }));

  return (
    <View style={[styles.bar, { paddingBottom: openPanel === "keyboard" ? 0 : insets.bottom }]}>
      {openPanel === "keyboard" && (
        <View {...keepFocus}>
          <SlashSuggestion channelId={channelId} text={text} handleTextChange={replaceText} />
        </View>
      )}
      <View style={styles.row}>
        <View style={styles.field}>
          <TextInput
            ref={input}
            aria-label="消息"
            multiline
            grows
            value={text}
            selection={draft.selection}
            onChangeText={handleTyping}
            onSelectionChange={({ nativeEvent }) => draft.onSelectionChange(nativeEvent.selection)}
            onKeyPress={(event) => {
              if (event.nativeEvent.key === "Escape" && openPanel === "emoji") setOpenPanel("keyboard");
              if (!isHardwareEnter(event)) return;
              event.preventDefault();
              void handleSendMessage();
            }}
            onFocus={() => {
              const wasPaused = isPaused.current;
              isPaused.current = false;
              if (wasPaused) return;
              setOpenPanel("keyboard");
              AppEventBus.emit("scroll-to-bottom", true);
            }}
            onBlur={() => {
              draft.save();
              isPaused.current = isInterrupted(input.current);
              if (!isPaused.current) setOpenPanel((now) => (now === "keyboard" ? null : now));
            }}
            autoCapitalize={isResetting ? "sentences" : "none"}
            disableFullscreenUI
            underlineColorAndroid="transparent"
            style={styles.input}
          />
        </View>
        <View {...keepFocus} style={styles.keys}>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={openPanel === "emoji" ? "键盘" : "表情"}
            onPress={toggleEmojiPicker}
            style={({ pressed }) => [styles.key, pressed && styles.pressed]}
          >
            <IconFont name={openPanel === "emoji" ? "jianpan" : "expression"} size={24} color={keyColor} />
          </Pressable>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={text ? "发送" : "更多功能"}
            aria-busy={sending}
            onPress={sendOrOpenOptions}
            style={({ pressed }) => [text ? styles.send : styles.key, (pressed || sending) && styles.pressed]}
          >
            {text ? (
              <Text selectable={false} style={styles.sendText}>
                发送
              </Text>
            ) : (
              <IconFont name="function" size={24} color={keyColor} />
            )}
          </Pressable>
        </View>
      </View>
      {openPanel === "emoji" && (
        <View {...keepFocus}>
          <EmojiPicker
            draftMessage={text}
            onEmojiPress={handleEmojiPress}
            sendEmojiPost={sendEmoji}
            onBackPress={draft.deleteBack}
            onSendingPress={handleSendMessage}
          />
        </View>
      )}
    </View>
  );
}

const keyColor = Colors.textWeak;

const fieldPadding = { paddingHorizontal: 12, paddingVertical: 6 };

const styles = StyleSheet.create({
  bar: {
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: Colors.line,
    backgroundColor: Colors.surface,
  },
  row: { flexDirection: "row", alignItems: "flex-end", paddingVertical: 8, paddingLeft: 12, paddingRight: 8 },
  field: {
    flex: 1,
    ...(Platform.OS !== "web" && fieldPadding),
    borderRadius: 8,
    backgroundColor: Colors.panel,
  },
  input: {
    minHeight: 24,
    // The last line is cut in half, so that the user sees that there is more.
    maxHeight: 108,
    padding: 0,
    // In browsers, a click beside the text, but within the field, also gives the focus. The heights include the padding.
    ...(Platform.OS === "web" && { ...fieldPadding, minHeight: 36, maxHeight: 114 }),
    fontSize: 18,
    color: Colors.text,
    textAlignVertical: "center",
    // Phones center the lines without a line height.
    lineHeight: Platform.OS === "web" ? 24 : undefined,
  },
  keys: { flexDirection: "row", alignItems: "center", marginLeft: 4 },
  key: { width: 40, height: 36, alignItems: "center", justifyContent: "center", borderRadius: 8 },
  pressed: { opacity: 0.6 },
  send: {
    height: 36,
    marginHorizontal: 4,
    paddingHorizontal: 12,
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: Colors.primary,
  },
  sendText: { fontSize: 16, color: Colors.onFill },
});
