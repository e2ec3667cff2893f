import type { StyleProp, TextStyle } from "react-native";

import { popToBottomTab, showSearchModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

interface Props {
  /** Without its "#". */
  hashtag: string;
  linkStyle: StyleProp<TextStyle>;
  /** Called instead of searching for the hashtag. */
  onHashtagPress?: (hashtag: string) => void;
}

export function MessageHashtag({ hashtag, linkStyle, onHashtagPress }: Props) {
  const press = useGuardedPress(async () => {
    if (onHashtagPress) return onHashtagPress(hashtag);
    await popToBottomTab();
    showSearchModal(`#${hashtag}`);
  });
  return (
    <Text accessibilityRole="link" style={linkStyle} onPress={press}>
      #{hashtag}
    </Text>
  );
}
