import { useMemo } from "react";
import { StyleSheet, View } from "react-native";

import { toList } from "@/common/parse";
import { getFullNameOfStaff } from "@/domain/staffNames";
import type { Person } from "@/records/organisation";
import { getStickerName } from "@/ui/text/emojis";
import { Markdown } from "@/ui/text/Markdown";

import { BigSticker } from "./BigSticker";
import { Bubble, messageText } from "./Bubble";
import type { PostBodyProps } from "./CustomPostBody";

/** Shows the text of a post. A single sticker is shown large and without a bubble. */
export function TextBody({ post: { message, props }, onRight, terms }: PostBodyProps) {
  const mentionMembers = useMemo(() => {
    const members = toList(props.mention_members) as Person[];
    return Object.fromEntries(members.map((member) => [getFullNameOfStaff(member), member]));
  }, [props]);

  const sticker = getStickerName(message);
  if (sticker)
    return (
      <View style={!terms && styles.sticker}>
        <BigSticker emojiName={sticker} />
      </View>
    );
  return (
    <Bubble own={onRight} bare={!!terms}>
      <Markdown
        value={message}
        baseTextStyle={messageText}
        mentionMembers={mentionMembers}
        disableAtMentions={!!terms}
        terms={terms}
      />
    </Bubble>
  );
}

const styles = StyleSheet.create({ sticker: { paddingHorizontal: 12, paddingVertical: 13 } });
