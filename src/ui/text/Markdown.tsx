import { Fragment, memo, useMemo } from "react";
import { StyleSheet, type StyleProp, type TextStyle } from "react-native";

import { AppConfig } from "@/constants/appConfig";
import { Text } from "@/platform/text";
import { getAutolinkedUrlSchemes } from "@/store/general/selectors";
import { useSelector } from "@/store/hooks";

import { AtMention, type MentionMembers } from "./AtMention";
import { Emoji } from "./Emoji";
import { HighlightedText } from "./HighlightedText";
import { MessageLink } from "./MessageLink";
import { parseMessage, type MarkdownNode } from "./parseMessage";

interface Props {
  /** The text of the message. */
  value: string;
  baseTextStyle?: StyleProp<TextStyle>;
  /** Who is mentioned; any other name behind an "@" is plain text. */
  mentionMembers?: MentionMembers;
  disableAtMentions?: boolean;
  /** The characters to highlight, as `splitCharacters` gives them. */
  terms?: ReadonlySet<string>;
  onPermalinkPress?: (postId: string, teamName: string) => void;
}

const nobody: MentionMembers = {};

/** In an address they would turn the text around it. */
const directionMarks = /[\u200E\u200F\u202A-\u202E\u2066-\u2069]/g;

/** The text of a message with its mentions, emoji and links, one block for each paragraph. */
export const Markdown = memo(function Markdown({
  value,
  baseTextStyle,
  mentionMembers = nobody,
  disableAtMentions,
  terms,
  onPermalinkPress,
}: Props) {
  const linkSchemes = useSelector(getAutolinkedUrlSchemes);
  const paragraphs = useMemo(
    () => parseMessage(value, linkSchemes, Object.keys(mentionMembers)),
    [value, linkSchemes, mentionMembers],
  );

  const plain = (text: string) => (terms ? <HighlightedText text={text} terms={terms} /> : text);

  function draw(node: MarkdownNode) {
    switch (node.kind) {
      case "text":
        return plain(node.literal);
      case "emoji": {
        const size = StyleSheet.flatten(baseTextStyle)?.fontSize ?? 14;
        return <Emoji emojiName={node.emojiName} literal={node.literal} size={size} />;
      }
      case "at_mention":
        if (disableAtMentions) return plain(node.literal);
        return <AtMention mentionName={node.mentionName} mentionMembers={mentionMembers} />;
      case "link":
        return (
          <MessageLink href={node.destination} onPermalinkPress={onPermalinkPress}>
            {plain(
              AppConfig.ExperimentalNormalizeMarkdownLinks
                ? node.destination
                : node.literal.replace(directionMarks, ""),
            )}
          </MessageLink>
        );
    }
  }

  return paragraphs.map((nodes, index) => (
    <Text key={index} style={[baseTextStyle, index > 0 && styles.nextParagraph]}>
      {nodes.map((node, at) => (
        <Fragment key={at}>{draw(node)}</Fragment>
      ))}
    </Text>
  ));
});

const styles = StyleSheet.create({ nextParagraph: { marginTop: 12 } });
