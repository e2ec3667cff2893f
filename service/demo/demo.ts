/**
 * Demo data, built anew at every start: the same each time but for the dates, which lie around today. Ids are made of
 * readable names by `fixedId`, so that tests can name them.
 */
import { seedChats, seedFirstChat } from "./chats";
import { seedAccounts, seedCompany, seedOrganisation } from "./people";
import { seedTemplates } from "./templates";
import { seedDefinitions, seedFirstTask, seedObjectives, seedReminders, seedWork } from "./work";

/** "small": one company of five with one task; "empty": the accounts alone. */
export type Seed = "demo" | "small" | "empty";

export function seedDemo(seed: Seed): void {
  seedAccounts();
  if (seed === "empty") return;
  seedCompany();
  if (seed === "small") {
    seedFirstTask();
    seedFirstChat();
    return;
  }
  seedDefinitions();
  seedOrganisation();
  seedWork();
  seedObjectives();
  seedChats();
  seedReminders();
  seedTemplates();
}
