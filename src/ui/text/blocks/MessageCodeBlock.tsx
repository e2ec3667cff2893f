import {
  Keyboard,
  Platform,
  Pressable,
  StyleSheet,
  View,
  type StyleProp,
  type TextStyle,
} from "react-native";

import { afterPaint } from "@/common/afterPaint";
import { Colors, Type } from "@/constants/theme";
import { useIntl } from "@/i18n/IntlProvider";
import { goToAssignScreen } from "@/navigation/helpers";
import { ContextMenuArea } from "@/platform/contextMenuArea";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { showCopyMenu } from "@/ui/kit/dialogs/copyAndShowResult";

import { FormattedText } from "../FormattedText";
import { getLanguageName } from "./languages";
import { LineNumbers } from "./LineNumbers";

interface Props {
  content: string;
  /** The language as it was written after the fence. */
  language?: string;
  textStyle: StyleProp<TextStyle>;
}

const PREVIEW_LINES = 4;

/** The first lines of a code block: a tap opens the whole, a long press offers to copy it. */
export function MessageCodeBlock({ content, language, textStyle }: Props) {
  const { formatMessage } = useIntl();
  const lines = content.split("\n");
  const previewLines = lines.slice(0, PREVIEW_LINES);
  const hidden = lines.length - previewLines.length;
  const name = getLanguageName(language);

  const open = useGuardedPress(() => {
    const title = name
      ? formatMessage({ id: "mobile.routes.code", defaultMessage: "{language} Code" }, { language: name })
      : formatMessage({ id: "mobile.routes.code.noLanguage", defaultMessage: "Code" });
    Keyboard.dismiss();
    afterPaint(() => goToAssignScreen("Code", { title, content }));
  });
  const copy = () =>
    showCopyMenu(
      formatMessage({ id: "mobile.markdown.code.copy_code", defaultMessage: "Copy Code" }),
      content,
    );

  return (
    <ContextMenuArea onOpen={copy}>
      <Pressable accessibilityRole="button" onPress={open} onLongPress={copy} style={styles.block}>
        <LineNumbers count={previewLines.length} textStyle={textStyle} />
        <View style={styles.lines}>
          {previewLines.map((line, at) => (
            <Text key={at} numberOfLines={1} ellipsizeMode="clip" style={[textStyle, styles.line]}>
              {line}
            </Text>
          ))}
          {hidden > 0 && (
            <FormattedText
              id="mobile.markdown.code.plusMoreLines"
              defaultMessage="+{count, number} more {count, plural, one {line} other {lines}}"
              values={{ count: hidden }}
              style={styles.more}
            />
          )}
        </View>
        {!!name && <Text style={styles.language}>{name}</Text>}
      </Pressable>
    </ContextMenuArea>
  );
}

const styles = StyleSheet.create({
  block: {
    flexDirection: "row",
    overflow: "hidden",
    borderWidth: 1,
    borderColor: `${Colors.text}26`,
    borderRadius: 4,
    backgroundColor: Colors.surface,
  },
  lines: { flex: 1, padding: 6 },
  // Browsers would drop the indentation of a single line.
  line: Platform.OS === "web" ? ({ whiteSpace: "pre", textOverflow: "clip" } as TextStyle) : {},
  more: { ...Type.small, marginTop: 2 },
  language: {
    ...Type.small,
    position: "absolute",
    top: 0,
    right: 0,
    paddingHorizontal: 6,
    // High enough to cover the whole line of code behind the label.
    lineHeight: 26,
    backgroundColor: Colors.panel,
  },
});
