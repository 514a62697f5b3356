/*
 * Lets players draw things during an event, collect points for each draw and claim rewards tier by
 * tier. Every request passes through one function that sorts out its type, and the reply is then
 * built from the record kept for the event. Draws that go without luck are counted there, and
 * enough of them open a stretch of better draws whose length comes from the event's settings. The
 * same test that guards a claim also decides about the event's light.
 */
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { FallDraw, SpiritFall } from "#protocol/requests/games";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { isRunning, keptDuring, lightWhen, paramOf } from "../../own/events";
import { fallenThing } from "../../own/game-luck";
import { gift, pay, type Thing, thing } from "../../own/things";

const FREE = 1;
const POINTS = 10;
/** After so many draws without it an hour of luck begins. */
const LUCK_AFTER = 10;
/** Where the event's settings stand in its list. */
const [POOL, ONE, TEN, LUCK_SECONDS] = [1, 3, 4, 9];

const fallOf = keptDuring(EventGroup.SpiritFall, "spirit-fall", () => ({
  free: FREE,
  points: 0,
  claimed: 0,
  luckSince: 0,
  unlucky: 0,
}));

/**
 * Settings are looked up by position and made numbers here, so the places above must fit the order
 * of the list.
 */
const setting = (place: number) => Number(paramOf(EventGroup.SpiritFall)[place]);

const isLucky = (player: Player) => player.now() < fallOf(player).luckSince + setting(LUCK_SECONDS);

function drawOne(player: Player): Thing {
  const fall = fallOf(player);
  // Read before the counter moves, so the draw that starts the luck is itself still an unlucky
  // one. With 4 unlucky draws behind the player, the sixth of ten new ones starts it and the last
  // four are lucky.
  const lucky = isLucky(player);
  if (!lucky && ++fall.unlucky >= LUCK_AFTER) Object.assign(fall, { luckSince: player.now(), unlucky: 0 });
  return fallenThing(setting(POOL), lucky);
}

function draw(player: Player, param: number): Thing[] {
  const fall = fallOf(player);
  const count = param === FallDraw.Ten ? 10 : 1;
  // Free draws serve single draws only. Ten at once have a price of their own and leave the free
  // ones alone.
  if (count === 1 && fall.free > 0) fall.free--;
  else pay(player, [thing(DropType.Cash, 0, setting(count === 1 ? ONE : TEN))]);
  fall.points += POINTS * count;
  return Array.from({ length: count }, () => drawOne(player));
}

/**
 * Tiers are claimed strictly in order: the number already claimed, plus one, is the id of the next
 * row.
 */
const nextTier = (player: Player) => row("spirits_falls", fallOf(player).claimed + 1);
/**
 * After the last tier there is no row, and no points reach Infinity, so nothing more can be
 * claimed.
 */
const canClaim = (player: Player) => fallOf(player).points >= (nextTier(player)?.Score ?? Infinity);

function claim(player: Player): Thing[] {
  if (!canClaim(player)) refuse(Refusal.ConditionMissing);
  // Has to be looked up before the count goes up, or the reward of the following tier would be
  // given.
  const tier = nextTier(player);
  fallOf(player).claimed++;
  return gift(tier?.Reward);
}

function act(player: Player, type: number, param: number): Thing[] {
  // Comes before the check of the event, so the state can still be asked for when it isn't
  // running.
  if (type === SpiritFall.State) return [];
  if (!isRunning(player, EventGroup.SpiritFall)) refuse(Refusal.ActivityOver);
  if (type === SpiritFall.Draw) return draw(player, param);
  return type === SpiritFall.Claim ? claim(player) : refuse(Refusal.Invalid);
}

lightWhen(EventGroup.SpiritFall, canClaim);

export default {
  fills: {
    DseLimitSpiritFall: {
      freetimes: [1, 2],
      score: [1, 3],
      reward: [1, 3],
      lastreward: [1, 3],
      luckstarttime: [1, 2],
      droplist: [2],
    },
  },
  on: {
    DceLimitSpiritFall(player, { type, param }) {
      answer(
        player,
        "DseLimitSpiritFall",
        { type, param },
        () => act(player, type, param),
        (droplist) => {
          const { free, points, claimed, luckSince } = fallOf(player);
          const tiers = { score: points, reward: claimed, lastreward: rows("spirits_falls").length };
          if (type === SpiritFall.Claim) return tiers;
          // Luck that has run out is sent as "0", though the record keeps its old start.
          const draws = { freetimes: free, luckstarttime: isLucky(player) ? String(luckSince) : "0" };
          return type === SpiritFall.Draw ? { ...draws, droplist } : { ...tiers, ...draws };
        },
      );
    },
  },
} satisfies Feature;
