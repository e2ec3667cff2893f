import { useEffect, useEffectEvent, useRef } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { getCommands } from "@/actions/system/commands";
import { KeyWord, MINUTE } from "@/constants/general";
import type { Id } from "@/records/common";
import { getOrderedCommands } from "@/store/commands/selectors";
import { useDispatch, useSelector } from "@/store/hooks";

import { CommandItem } from "./CommandItem";
import { searchCommands } from "./searchCommands";

interface Props {
  channelId: Id;
  /** The text being written. */
  text: string;
  handleTextChange: (text: string) => void;
}

/** Suggests commands that match the text. Stays mounted while the user writes, to remember when it last loaded them. */
export function SlashSuggestion({ channelId, text, handleTextChange }: Props) {
  const dispatch = useDispatch();
  const commands = useSelector(getOrderedCommands);
  const requestedAt = useRef(-Infinity);
  const isCommand = text.startsWith(KeyWord.CommandKey) && !text.includes("\n");
  const refresh = useEffectEvent(() => {
    if (!isCommand) return;
    if (commands.length && performance.now() - requestedAt.current < 5 * MINUTE) return;
    requestedAt.current = performance.now();
    void dispatch(getCommands(channelId));
  });
  useEffect(() => refresh(), [text]);

  const term = text.slice(KeyWord.CommandKey.length);
  const matches = isCommand ? searchCommands(commands, term) : [];
  if (!matches.length) return null;
  return (
    <ScrollView keyboardShouldPersistTaps="always" style={styles.list}>
      {matches.map((command) => (
        <CommandItem key={command.key} command={command} term={term} handleTextChange={handleTextChange} />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ list: { flexGrow: 0, maxHeight: 250 } });
