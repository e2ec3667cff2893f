/**
 * Demo data, created at every start. It is always the same except for the dates, which are around today. `fixedId`
 * makes the ids from readable names, so that tests can refer to them.
 */
import { seedChats, seedFirstChat } from "./chats";
import { seedHours } from "./hours";
import { seedLargeCompany } from "./largeCompany";
import { enterprises, seedAccounts, seedCompany, seedOrganisation, who } from "./people";
import { seedProgress } from "./progress";
import { seedTemplates } from "./templates";
import { seedDefinitions, seedFirstTask, seedObjectives, seedReminders, seedWork } from "./work";
import { clearData } from "../core/data";
import { recordLastUsed } from "../routes/system/lastUsed";

/** "small": one task in a company of five; "large": the same with 300 people and their work; "empty": only accounts. */
const seeds = ["demo", "small", "large", "empty"] as const;
export type Seed = (typeof seeds)[number];

/** Replaces all data of the service. */
export function seedDemo(seed: Seed): void {
  if (!seeds.includes(seed)) throw new Error(`There is no seed "${seed}", only ${seeds.join(", ")}.`);
  clearData();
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
