/*
 * Gives the members of a guild boxes with rewards, and turns the keys from those boxes into chests
 * for all. `shareGift` puts a box into each member's own kept list, `giftState` shows that list,
 * and `addKeys` raises the guild's experience and keys until a chest is due, which goes out
 * through `shareGift` again. Boxes belong to the player, experience and keys to the guild.
 */
import { HOUR } from "#framework/time/seconds";
import type { GuildGiftData, MessageFields } from "#protocol";
import { GuildGift } from "#protocol/requests/guild";
import { anyOf } from "../game/chance";
import { kept, type Player } from "../game/player";
import { row } from "../game/tables";
import { gift, type Thing } from "../own/things";
import { type Guild, guildOf, membersOf } from "./guilds";
import { neighboursOf } from "./neighbours";
import { card, keepPerson } from "./people";

interface Box {
  id: string;
  tblid: number;
  expiretime: number;
  isOpen: boolean;
  reward: Thing;
  fromname: string;
  isNew: boolean;
}

const FRESH = 8 * HOUR;
const MOST_BOXES = 30;
const LEVEL = 20;
const CHEST = 4;
const LARGE_CHEST = 5;

export const giftsOf = kept("guild-gifts", () => ({ boxes: [] as Box[], nextId: 1 }));

/**
 * Levels start at 1 and take 20 experience each: 45 gives 1 + 2 = level 3, with 45 % 20 = 5
 * towards the next. A chest then needs 8 + 2 * 3 = 14 keys.
 */
const giftLevel = ({ giftExp }: Guild) => 1 + Math.floor(giftExp / LEVEL);
const nextChest = (guild: Guild) => (giftLevel(guild) < 5 ? CHEST : LARGE_CHEST);
const neededKeys = (guild: Guild) => 8 + 2 * giftLevel(guild);

export function giftState(player: Player, guild: Guild): MessageFields<GuildGiftData> {
  const { boxes } = giftsOf(player);
  const giftlist = boxes.map(({ expiretime, isOpen, reward, isNew, ...box }) => ({
    ...{ ...box, expiretime: String(expiretime), status: isOpen ? 1 : 0, isnewget: isNew },
    // nobody sees into a closed one before it is too late
    reward: isOpen || expiretime <= player.world.now() ? { drops: [reward] } : undefined,
  }));
  // Cleared only after the list is built, so a box is reported as new once. The list pushed by
  // `shareGift` counts as that one time.
  for (const box of boxes) box.isNew = false;
  return {
    ...{ giftlevel: giftLevel(guild), nexthaveexp: guild.giftExp % LEVEL, nextneedexp: LEVEL, giftlist },
    ...{ nextgiftid: nextChest(guild), keyenergy: guild.keys, nextgiftneedkey: neededKeys(guild) },
  };
}

/** Puts a box before each member's door. Neighbours have no use for them. */
export function shareGift(giver: Player, guild: Guild, tblid: number): void {
  const { world } = giver;
  for (const person of membersOf(world, guild)) {
    if (neighboursOf(world).has(person.uid)) continue;
    const mine = giftsOf(person);
    const box = { tblid, expiretime: world.now() + FRESH, isOpen: false, isNew: true, fromname: card(giver).name };
    // Drawn here, separately for each member, so the reward is fixed before the box is opened.
    const reward = anyOf(gift(row("guild_gift", tblid)?.gift));
    // The newest stands first, so the cut at 30 drops the oldest, opened or not.
    mine.boxes = [{ ...box, id: String(mine.nextId++), reward }, ...mine.boxes].slice(0, MOST_BOXES);
    keepPerson(person);
    if (person.session && guildOf(person))
      person.send("DseGuildGift", { type: GuildGift.List, guildgift: giftState(person, guild) });
  }
}

/** What a box adds for all: enough keys open a chest. */
export function addKeys(player: Player, guild: Guild, tblid: number): void {
  const { key = 0 } = row("guild_gift", tblid) ?? {};
  guild.giftExp += key;
  guild.keys += key;
  player.world.keep(player.world.town);
  // Reckoned after the experience has grown: a box that lifts the guild a level also raises the
  // price of this chest. Keys beyond the price stay for the next one.
  const needed = neededKeys(guild);
  if (guild.keys < needed) return;
  guild.keys -= needed;
  shareGift(player, guild, nextChest(guild));
}
