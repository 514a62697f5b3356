/*
 * Opens, lists and clears away the gift boxes a player has from the guild. Opening one and opening
 * all run through the same steps, which mark the boxes, add keys and put the rewards together.
 * Opened boxes stay in the list until they are deleted or tidied away.
 */
import { Refusal } from "#protocol/requests/common";
import { GuildGift, OPEN_ALL_LEVEL } from "#protocol/requests/guild";
import { Privilege } from "#protocol/requests/options";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { privilege } from "../../game/tables";
import { answer } from "../../own/answers";
import { recordOf, vipLevel } from "../../own/record";
import { merged, type Thing } from "../../own/things";
import { addKeys, giftState, giftsOf } from "../../people/guild-gifts";
import { type Guild, guildOf } from "../../people/guilds";

/**
 * A box can be opened only while it is closed and its time lies ahead. The dot counts the same
 * boxes.
 */
const waiting = (player: Player) =>
  giftsOf(player).boxes.filter(({ isOpen, expiretime }) => !isOpen && expiretime > player.world.now());

function open(player: Player, guild: Guild, boxes: ReturnType<typeof waiting>): Thing[] {
  // The filter passes on the boxes of the record itself, so marking them here is enough to keep
  // them from being opened twice.
  for (const box of boxes) box.isOpen = true;
  for (const { tblid } of boxes) addKeys(player, guild, tblid);
  return merged(boxes.map(({ reward }) => reward));
}

function act(player: Player, guild: Guild, type: number, id: string): Thing[] {
  const mine = giftsOf(player);
  const { world } = player;
  if (type === GuildGift.Open) {
    // Searched among the waiting boxes, so one that is open, expired or unknown is refused alike.
    return open(player, guild, [waiting(player).find((box) => box.id === id) ?? refuse(Refusal.ActivityOver)]);
  }
  if (type === GuildGift.OpenAll) {
    const record = recordOf(player);
    // Either is enough, the level or the privilege that comes with the VIP level.
    const isAllowed = record.level >= OPEN_ALL_LEVEL || privilege(Privilege.OpenAllGifts, vipLevel(record));
    return isAllowed ? open(player, guild, waiting(player)) : refuse(Refusal.VipTooLow);
  }
  // Deletes a box even if it was never opened, and an unknown id changes nothing.
  if (type === GuildGift.Delete) mine.boxes = mine.boxes.filter((box) => box.id !== id);
  else if (type === GuildGift.Tidy) mine.boxes = mine.boxes.filter((b) => !b.isOpen && b.expiretime > world.now());
  else if (type !== GuildGift.List) refuse(Refusal.Invalid);
  return [];
}

export default {
  fills: {
    DseGuildGift: { guildgift: "always", reward: [GuildGift.Open, GuildGift.OpenAll] },
  },
  dots: { 5: (player) => !!guildOf(player) && waiting(player).length > 0 },
  on: {
    DceGuildGift(player, { type, id }) {
      const guild = guildOf(player);
      // The missing guild is refused inside this function, so it happens when the answer runs it
      // and not before.
      const open = () => act(player, guild ?? refuse(Refusal.NotInGuild), type, id);
      answer(player, "DseGuildGift", { type, id }, open, (reward) => ({
        guildgift: guild && giftState(player, guild),
        reward,
      }));
    },
  },
} satisfies Feature;
