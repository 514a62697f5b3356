/*
 * Takes the daily donations of guild members, in money or materials, and reports how far the guild
 * has come. A donation is counted for the day, logged with the member and rewarded with guild
 * points. The state is then worked out from the counts and logs of all members, so it includes the
 * donation just made. Money has a limit for each option, while materials share a single one.
 */
import { Refusal } from "#protocol/requests/common";
import { Donation, GuildDonate } from "#protocol/requests/guild";
import { Gate } from "#protocol/requests/options";
import { Currency, DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { mayUse } from "../../own/record";
import { did } from "../../own/tally";
import { gain, pay, thing } from "../../own/things";
import { shareGift } from "../../people/guild-gifts";
import { donatedToday, type Guild, guildOf, membersOf, tellMembers } from "../../people/guilds";
import { card } from "../../people/people";

const MOST_MATERIAL = 10;
/**
 * Limits both the log each member keeps and the joint list sent to the client.
 */
const LONGEST_LOG = 20;
const OPTIONS = 3;
/** Whoever gives the most lets all others have something of it. */
const GENEROUS = 3;
const PRESENT = 2;

/** Other materials are wanted each day. */
function wantedToday(player: Player) {
  const all = rows("guild_donation_material");
  // Moves on by three each day and starts over at the end of the table: with 8 materials, day 2
  // begins at index 6 and offers 6, 7 and 0.
  return Array.from({ length: OPTIONS }, (_, i) => all[(player.world.day() * OPTIONS + i) % all.length]);
}

const sum = (numbers: number[]) => numbers.reduce((a, b) => a + b, 0);
/**
 * The counts are kept by kind and then by option, so this adds up the options of one kind.
 */
const timesOf = (player: Player, kind: number) => sum(Object.values(donatedToday(player).times[kind]));

export function donate(player: Player, guild: Guild, kind: number, id: number): void {
  // A kind without counts is refused here, before it can reach the tables.
  const times = donatedToday(player).times[kind] ?? refuse(Refusal.Invalid);
  const money = kind === Donation.Money ? row("guild_donation_magatama", id) : undefined;
  const option =
    money ?? (kind === Donation.Material ? row("guild_donation_material", id) : undefined) ?? refuse(Refusal.Invalid);
  // Money is limited by the number in its own row. For materials all of today's donations count
  // together, whichever were given.
  const isUsedUp = money ? (times[id] ?? 0) >= money.number : timesOf(player, kind) >= MOST_MATERIAL;
  if (isUsedUp) refuse(Refusal.NoneLeftToday);
  // Money leaves the refusal to the default of pay, while a missing material is reported as not
  // owned.
  pay(player, [thing(option.type, option.Item, option.Count)], money ? undefined : Refusal.NotOwned);
  // Counted only after the payment, so a refused one doesn't use up a turn.
  times[id] = (times[id] ?? 0) + 1;
  did(player, "donated");
  const membership = guild.members[player.uid];
  const donation = { kind, tblid: id, time: player.world.now() };
  membership.exp += option.contribution;
  // Both kinds share this log, so many gifts of money can push a member's materials out of it.
  membership.donations = [...membership.donations, donation].slice(-LONGEST_LOG);
  gain(player, [thing(DropType.Currency, Currency.GuildPoints, option.currency)]);
  // Only the money option with this id brings the others a present, never a material with the same
  // id.
  if (money && id === GENEROUS) shareGift(player, guild, PRESENT);
  tellMembers(player.world, guild);
}

/** The last donations of a kind, the latest at the end. */
function logOf(members: Player[], guild: Guild, kind: number) {
  const donations = members.flatMap((person) => {
    const { uid, name } = card(person);
    return guild.members[uid].donations.map((donation) => ({ uid, name, ...donation }));
  });
  const some = donations.filter((donation) => donation.kind === kind).sort((a, b) => a.time - b.time);
  // The time was needed for sorting and the kind for choosing, and neither is sent.
  return some.slice(-LONGEST_LOG).map(({ uid, name, tblid }) => ({ uid, name, tblid }));
}

function state(player: Player, guild: Guild) {
  const { times } = donatedToday(player);
  const members = membersOf(player.world, guild);
  const madeBy = (kind: number) => sum(members.map((person) => timesOf(person, kind)));
  const list = (kind: number, options: readonly { id: number }[]) =>
    options.map(({ id }) => ({ id, times: times[kind][id] ?? 0 }));
  // The totals below are the most the guild can reach in a day. With 4 members and money limits
  // that add up to 6, that makes 24 gifts of money, and 40 of materials.
  const money = rows("guild_donation_magatama");
  return {
    moneydonatelist: list(Donation.Money, money),
    materialdonatelist: list(Donation.Material, wantedToday(player)),
    guildmoneytimes: madeBy(Donation.Money),
    guildmoneytotal: members.length * sum(money.map(({ number }) => number)),
    guildmaterialtimes: madeBy(Donation.Material),
    guildmaterialtotal: members.length * MOST_MATERIAL,
    materialtimes: timesOf(player, Donation.Material),
    materialmax: MOST_MATERIAL,
    moneyrecords: logOf(members, guild, Donation.Money),
    materialrecords: logOf(members, guild, Donation.Material),
  };
}

export default {
  dots: {
    6(player) {
      // Takes the first row of the table as the cheapest. The dot goes out once that one was
      // donated today, whatever else is left.
      const [cheapest] = rows("guild_donation_magatama");
      const isOpen = !!guildOf(player) && mayUse(player, Gate.GuildDonations);
      return isOpen && !donatedToday(player).times[Donation.Money][cheapest.id];
    },
  },
  fills: {
    DseGuildDonate: {
      moneydonatelist: "always",
      materialdonatelist: "always",
      guildmoneytotal: "always",
      materialmax: "always",
      moneyrecords: "always",
      materialrecords: "always",
    },
  },
  on: {
    DceGuildDonate(player, { type, donatetype, id }) {
      const guild = guildOf(player);
      const res = attempt(() => {
        if (!guild) refuse(Refusal.NotInGuild);
        if (type === GuildDonate.Donate) donate(player, guild, donatetype, id);
      });
      // Without a guild or after a refusal there is nothing to spread, and the reply carries only
      // the result and the request.
      player.send("DseGuildDonate", { res, type, donatetype, id, ...(guild && !res && state(player, guild)) });
    },
  },
} satisfies Feature;
