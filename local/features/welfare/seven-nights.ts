/*
 * Gives a gift for each day that the event has reached and a grand prize at its end. `dayNow`
 * turns the start of the run into a day number, and both the light and `claim` measure against it
 * and against the same kept record of what was taken. A claim marks that record before it makes
 * the gift, and the answer lists the record anew.
 */
import { DAY } from "#framework/time/seconds";
import type { DceAnniversarySign } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { AnniversarySign } from "#protocol/requests/welfare";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { keptDuring, lightWhen, runOf } from "../../own/events";
import { gift, type Thing } from "../../own/things";

const takenOf = keptDuring(EventGroup.SevenNights, "seven-nights", () => ({ days: [] as number[], hasGrand: false }));

/**
 * Counts from 1: a day and a half after the start is floor(1.5) + 1 = 2. With no run the start is
 * Infinity, so the result is -Infinity and no day counts as reached.
 */
const dayNow = (player: Player) =>
  Math.floor((player.world.now() - (runOf(player, EventGroup.SevenNights)?.start ?? Infinity)) / DAY) + 1;

/**
 * Days that were missed stay open, since any day up to the current one will do.
 */
const canClaim = (player: Player, day: number) => day <= dayNow(player) && !takenOf(player).days.includes(day);

lightWhen(EventGroup.SevenNights, (player) => {
  const days = rows("everyday_gift");
  return days.some(({ id }) => canClaim(player, id)) || (dayNow(player) >= days.length && !takenOf(player).hasGrand);
});

function claim(player: Player, { type, param }: DceAnniversarySign): Thing[] {
  const taken = takenOf(player);
  const days = rows("everyday_gift");
  if (type === AnniversarySign.State) return [];
  if (type === AnniversarySign.ClaimGrand) {
    if (taken.hasGrand) refuse(Refusal.AlreadyTaken);
    if (dayNow(player) < days.length) refuse(Refusal.TooSoon);
    taken.hasGrand = true;
    const [prize] = rows("event_calendar").flatMap(({ id, gifts = [] }) => (id === 90001 ? gifts : []));
    return gift(prize);
  }
  const day = row("everyday_gift", param) ?? refuse(Refusal.Invalid);
  // `canClaim` fails for two reasons, so the record tells which one to name.
  if (!canClaim(player, param)) refuse(taken.days.includes(param) ? Refusal.AlreadyTaken : Refusal.TooSoon);
  taken.days.push(param);
  return gift(day.gift);
}

export default {
  fills: {
    DseAnniversarySign: {
      signed: "always",
      spicalaward: "always",
      droplist: [AnniversarySign.Claim, AnniversarySign.ClaimGrand],
    },
  },
  on: {
    DceAnniversarySign(player, request) {
      const act = () => claim(player, request);
      answer(player, "DseAnniversarySign", request, act, (droplist) => ({
        signed: rows("everyday_gift").map(({ id }) => takenOf(player).days.includes(id)),
        spicalaward: takenOf(player).hasGrand,
        droplist,
      }));
    },
  },
} satisfies Feature;
