import type { SlashCommand } from "@/records/messaging";

/** By name, description or one of the words that call the command. */
export function searchCommands(commands: SlashCommand[], term: string) {
  const wanted = term.trim().toLowerCase();
  return commands.filter(({ display_name, input_desc, triggers }) =>
    [display_name, input_desc, ...triggers].some((text) => text.toLowerCase().includes(wanted)),
  );
}
