/*
 * Carries chat lines and news to those online, and remembers the latest for players who come
 * later. Lines for the town go through `tellAll` into one history per world, lines for a guild
 * through `tellGuild` into one per guild. Both are held in memory only, keyed by the world or
 * guild object itself. `line` builds each message from its speaker's card, and news replaces the
 * row and its params on top of that.
 */
import type { DseChatMsg } from "#protocol";
import { anyOf } from "../game/chance";
import type { Player } from "../game/player";
import type { World } from "../game/world";
import { badgesOf } from "../own/hunt-master";
import { type Guild, guildOf } from "./guilds";
import { boutId, neighboursOf } from "./neighbours";
import { card } from "./people";

const SYSTEM = 1;
export const WORLD = 2;
export const GUILD = 3;

/** Rows of `broadcast`. */
const FESTIVAL = 5;
export const SHARED_FIGHT = 6;
export const BEAST_FOUND = 7;

const LONGEST_HISTORY = 30;
const ANSWER_TIME = 2000;

const histories = new WeakMap<World, DseChatMsg[]>();

/** The last lines; a new room has heard a few already. */
function history(world: World): DseChatMsg[] {
  let lines = histories.get(world);
  if (!lines) {
    const people = [...neighboursOf(world).values()];
    // With six people the first spoke 600 * 6 = 3600 seconds ago and the sixth 600 seconds ago, so
    // the oldest line stands first.
    lines = people
      .slice(0, 6)
      .map(({ player, lines }, i) => line(player, WORLD, lines[0], world.now() - 600 * (6 - i)));
    const [one, other] = people.map(({ player }) => player);
    const params = [one.account, other.account, boutId(one.uid, other.uid)];
    lines.push({ ...line(one, SYSTEM, "", world.now()), broadcastid: SHARED_FIGHT, params });
    lines.push({ ...line(one, SYSTEM, "", world.now()), broadcastid: FESTIVAL });
    histories.set(world, lines);
  }
  return lines;
}

function line(speaker: Player, chattype: number, content: string, time: number): DseChatMsg {
  const { uid, name, level, head, headframe, viplevel } = card(speaker);
  const who = { uid, name, level, head, headframe, viplevel };
  return { ...who, content, chattype, chattime: String(time), broadcastid: 0, params: [], logos: badgesOf(speaker) };
}

const guildTalk = new WeakMap<Guild, DseChatMsg[]>();

/** What a player has missed: the town's lines, and those of his guild. */
export function missedBy(player: Player): DseChatMsg[] {
  const guild = guildOf(player);
  return [...history(player.world), ...((guild && guildTalk.get(guild)) ?? [])];
}

/** Everybody who is here hears it, or the speaker's guild alone. */
export function say(speaker: Player, channel: number, content: string): void {
  const { world } = speaker;
  const said = line(speaker, channel, content, world.now());
  if (channel === GUILD) tellGuild(speaker, said);
  else tellAll(world, said);
}

function tellGuild(speaker: Player, said: DseChatMsg): void {
  const guild = guildOf(speaker);
  // Without a guild the line is dropped silently: no refusal, nothing remembered.
  if (!guild) return;
  // Keeps the newest 30: when 30 are there, the oldest goes as this one comes.
  guildTalk.set(guild, [...(guildTalk.get(guild) ?? []), said].slice(-LONGEST_HISTORY));
  for (const listener of speaker.world.online) if (guildOf(listener) === guild) listener.send("DseChatMsg", said);
}

/** News for the speaker's guild, in the words of the table `broadcast`. */
export function callGuild(speaker: Player, broadcastid: number, params: string[]): void {
  tellGuild(speaker, { ...line(speaker, GUILD, "", speaker.world.now()), broadcastid, params });
}

function tellAll(world: World, said: DseChatMsg): void {
  // Fetched before the push, so that even the very first message lands behind the lines a new room
  // starts with.
  const lines = history(world);
  lines.push(said);
  // Dropping one is enough, because a room starts with at most 6 + 2 = 8 lines and each call adds
  // one.
  if (lines.length > LONGEST_HISTORY) lines.shift();
  for (const listener of world.online) listener.send("DseChatMsg", said);
}

/** News in the words of the table `broadcast`. */
export function announce(hero: Player, broadcastid: number, params: string[]): void {
  const { world } = hero;
  tellAll(world, { ...line(hero, SYSTEM, "", world.now()), broadcastid, params });
}

/** Somebody answers: who was named, or anyone. */
export function waitForAnswer(world: World, content: string): void {
  const people = [...neighboursOf(world).values()];
  const named = people.find(({ player }) => content.includes(player.account));
  const { player, lines } = named ?? anyOf(people);
  // Who answers is settled at once, but what he says only when the time is up. The answer goes
  // through `say`, so it is remembered like any other line, and it calls forth no further answer.
  world.after(ANSWER_TIME, () => say(player, WORLD, anyOf(lines)));
}
