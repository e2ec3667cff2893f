/**
 * Demo data, built anew at every start: the same each time but for the dates, which lie around today. Ids are made of
 * readable names by `fixedId`, so that tests can name them.
 */
import { seedChats, seedFirstChat } from "./chats";
import { seedHours } from "./hours";
import { seedLargeCompany } from "./largeCompany";
import { enterprises, seedAccounts, seedCompany, seedOrganisation, who } from "./people";
import { seedProgress } from "./progress";
import { seedTemplates } from "./templates";
import { seedDefinitions, seedFirstTask, seedObjectives, seedReminders, seedWork } from "./work";
import { recordLastUsed } from "../routes/system/lastUsed";

/** "small": one company of five with one task; "large": the same with 300 people and their work; "empty": the accounts alone. */
export type Seed = "demo" | "small" | "large" | "empty";

export function seedDemo(seed: Seed): void {
  seedAccounts();
  if (seed === "empty") return;
  seedCompany();
  if (seed === "small" || seed === "large") {
    seedFirstTask();
    seedFirstChat();
    if (seed === "large") seedLargeCompany();
    return;
  }
  seedDefinitions();
  seedOrganisation();
  recordLastUsed(enterprises.a, who.wangwu, "ChannelMember", [who.lisi, who.hanmeimei, who.fengsi]);
  seedWork();
  seedObjectives();
  seedChats();
  seedReminders();
  seedProgress();
  seedHours();
  seedTemplates();
}
