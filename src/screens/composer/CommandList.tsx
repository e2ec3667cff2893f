import { useState } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { getCommands } from "@/actions/system/commands";
import { ElementColors } from "@/constants/theme";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import { getOrderedCommands } from "@/store/commands/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { SearchBar } from "@/ui/kit/bars/SearchBar";
import { alertError } from "@/ui/kit/dialogs/alerts";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { Page } from "@/ui/kit/pages/Page";

import { CommandItem } from "./CommandItem";
import { searchCommands } from "./searchCommands";

interface Props {
  currentChannelId: Id;
  /** Replaces the text of the channel's post input. */
  handleTextChange: (text: string) => void;
}

/** Lists all slash commands, for users who do not know their names. */
export default function CommandList({ componentId, currentChannelId, handleTextChange }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const commands = useSelector(getOrderedCommands);
  const [searchActived, setSearchActived] = useState(false);
  const [searchText, setSearchText] = useState("");
  /** The last term that was not empty. Its results stay visible when the user clears the search field. */
  const [term, setTerm] = useState("");

  const load = async () => {
    const result = await dispatch(getCommands(currentChannelId));
    alertError(result.error?.server_error_id);
    return result;
  };

  const search = (text: string) => {
    setSearchText(text);
    if (text) setTerm(text);
  };
  const cancelSearch = () => {
    setSearchActived(false);
    setSearchText("");
    setTerm("");
  };
  const choose = async (text: string) => {
    await dismissSpecifiedModal(componentId);
    handleTextChange(text);
  };

  const results = term ? searchCommands(commands, term) : [];
  const margin = searchActived ? 16 : 32;
  return (
    <Page title="快捷操作">
      <SearchBar
        value={searchText}
        active={searchActived}
        marginLeft={margin}
        marginRight={margin}
        marginTop={8}
        marginBottom={8}
        onActive={() => setSearchActived(true)}
        onChangeText={search}
        onDelete={() => search("")}
        onCancelButtonPress={cancelSearch}
      />
      <Loaded value={commands.length ? commands : null} load={load} emptyText="快捷操作">
        {(commands) => (
          <ScrollView keyboardShouldPersistTaps="handled" style={styles.list}>
            {(searchActived ? results : commands).map((command) => (
              <CommandItem key={command.key} command={command} term={term} handleTextChange={choose} />
            ))}
          </ScrollView>
        )}
      </Loaded>
    </Page>
  );
}

const styles = StyleSheet.create({ list: { flex: 1, backgroundColor: ElementColors.listPanel } });
