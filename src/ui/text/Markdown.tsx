import { Fragment, memo, useMemo } from "react";
import { StyleSheet, View, type StyleProp, type TextStyle } from "react-native";

import { AppConfig } from "@/constants/appConfig";
import { Text, TextPart } from "@/platform/text";
import { getAutolinkedUrlSchemes } from "@/store/general/selectors";
import { useSelector } from "@/store/hooks";

import { AtMention, type MentionMembers } from "./AtMention";
import { MessageBlockQuote } from "./blocks/MessageBlockQuote";
import { MessageCodeBlock } from "./blocks/MessageCodeBlock";
import { MessageImage } from "./blocks/MessageImage";
import { MessageList } from "./blocks/MessageList";
import { blockStyles, textStyles } from "./blocks/messageStyles";
import { MessageTable } from "./blocks/MessageTable";
import { MessageTableImage } from "./blocks/MessageTableImage";
import type { BlockNode, ImageNode, LineNode } from "./blocks/nodes";
import { Emoji } from "./Emoji";
import { FormattedText } from "./FormattedText";
import { HighlightedText } from "./HighlightedText";
import { MessageHashtag } from "./MessageHashtag";
import { MessageLink } from "./MessageLink";
import { parseMessage } from "./parseMessage";

interface Props {
  /** The text of the message, or its blocks when the caller has them already. */
  value: string | readonly BlockNode[];
  baseTextStyle?: StyleProp<TextStyle>;
  /** The mentioned members. Any other name after an "@" is plain text. */
  mentionMembers?: MentionMembers;
  disableAtMentions?: boolean;
  /** The characters to highlight, as `splitCharacters` returns them. */
  terms?: ReadonlySet<string>;
  onPermalinkPress?: (postId: string, teamName: string) => void;
  disableHashtags?: boolean;
  /** Called with a pressed hashtag. When omitted, a press searches for the hashtag. */
  onHashtagPress?: (hashtag: string) => void;
}

const nobody: MentionMembers = {};

/** Unicode marks that would change the direction of the text around a link. */
const directionMarks = /[\u200E\u200F\u202A-\u202E\u2066-\u2069]/g;

/** A message with its mentions, emoji and links, block by block. */
export const Markdown = memo(function Markdown({
  value,
  baseTextStyle,
  mentionMembers = nobody,
  disableAtMentions,
  terms,
  onPermalinkPress,
  disableHashtags,
  onHashtagPress,
}: Props) {
  const linkSchemes = useSelector(getAutolinkedUrlSchemes);
  const blocks = useMemo(
    () =>
      typeof value === "string"
        ? parseMessage(value, linkSchemes, Object.keys(mentionMembers)).map(toParagraph)
        : value,
    [value, linkSchemes, mentionMembers],
  );

  const renderText = (text: string) =>
    terms ? <HighlightedText text={text} terms={terms} /> : <TextPart>{text}</TextPart>;

  function renderNode(node: LineNode | ImageNode) {
    switch (node.kind) {
      case "text":
        return renderText(node.literal);
      case "emoji": {
        const size = StyleSheet.flatten(baseTextStyle)?.fontSize ?? 14;
        return <Emoji emojiName={node.emojiName} literal={node.literal} size={size} />;
      }
      case "at_mention":
        if (disableAtMentions) return renderText(node.literal);
        return <AtMention mentionName={node.mentionName} mentionMembers={mentionMembers} />;
      case "link":
        return (
          <MessageLink href={node.destination} onPermalinkPress={onPermalinkPress}>
            {renderText(
              AppConfig.ExperimentalNormalizeMarkdownLinks
                ? node.destination
                : node.literal.replace(directionMarks, ""),
            )}
          </MessageLink>
        );
      case "hashtag":
        if (disableHashtags) return renderText(`#${node.hashtag}`);
        return (
          <MessageHashtag
            hashtag={node.hashtag}
            linkStyle={textStyles.link}
            onHashtagPress={onHashtagPress}
          />
        );
      case "editedIndicator":
        return <FormattedText id="post_message_view.edited" defaultMessage="(edited)" />;
      case "image":
        return (
          <MessageTableImage source={node.source} textStyle={textStyles.link}>
            {node.literal}
          </MessageTableImage>
        );
    }
  }

  const renderLine = (nodes: readonly (LineNode | ImageNode)[]) =>
    nodes.map((node, at) => <Fragment key={at}>{renderNode(node)}</Fragment>);

  /** `level` is the number of lists that contain the blocks, `tight` leaves out the space between them. */
  const renderBlocks = (nodes: readonly BlockNode[], level = 0, tight = false) =>
    nodes.map((node, index) => {
      const spacing = index > 0 && !tight && blockStyles.adjacentParagraph;
      return node.kind === "paragraph" ? (
        <Text key={index} style={[baseTextStyle, spacing]}>
          {renderLine(node.children)}
        </Text>
      ) : (
        <View key={index} style={spacing}>
          {renderBlock(node, level)}
        </View>
      );
    });

  function renderBlock(node: Exclude<BlockNode, { kind: "paragraph" }>, level: number) {
    switch (node.kind) {
      case "blockQuote":
        return (
          <MessageBlockQuote continue={node.continue} iconStyle={blockStyles.quoteBlockIcon}>
            {renderBlocks(node.children, level)}
          </MessageBlockQuote>
        );
      case "codeBlock":
        return (
          <MessageCodeBlock
            content={node.literal.replace(/\n$/, "")}
            language={node.language}
            textStyle={textStyles.codeBlock}
          />
        );
      case "image":
        return (
          <MessageImage
            key={node.source}
            source={node.source}
            linkDestination={node.linkDestination}
            errorTextStyle={[baseTextStyle, textStyles.error]}
          >
            {node.literal}
          </MessageImage>
        );
      case "list":
        return (
          <MessageList
            ordered={node.listType !== "bullet"}
            start={node.start}
            tight={node.tight}
            level={level + 1}
            bulletStyle={baseTextStyle}
            items={node.children}
            renderItem={(item) => renderBlocks(item.children, level + 1, node.tight)}
          />
        );
      case "table":
        return (
          <MessageTable
            numColumns={node.numColumns}
            rows={node.children}
            textStyle={baseTextStyle}
            renderLine={renderLine}
          />
        );
    }
  }

  return renderBlocks(blocks);
});

const toParagraph = (children: readonly LineNode[]): BlockNode => ({ kind: "paragraph", children });
