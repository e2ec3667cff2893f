import type { SlashCommand } from "@/records/messaging";

/** Finds commands by their name, their description or one of the words that run them. */
export function searchCommands(commands: SlashCommand[], term: string) {
  const query = term.trim().toLowerCase();
  return commands.filter(({ display_name, input_desc, triggers }) =>
    [display_name, input_desc, ...triggers].some((text) => text.toLowerCase().includes(query)),
  );
}
