/*
 * Lets a player pay cash for a spin that wins cash back, at a price that depends on how many spins
 * came before. The number of spins is bounded twice, by the table's rows and by the player's VIP
 * level. Spins, the last win and a list of recent winners are kept for the event, and the reply is
 * read from them.
 */
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { GameRefusal, LuckyCat } from "#protocol/requests/games";
import { Privilege } from "#protocol/requests/options";
import { DropType } from "#rules/drop-type";
import { anyOf } from "../../game/chance";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { privilege, row } from "../../game/tables";
import { answer } from "../../own/answers";
import { isRunning, keptDuring } from "../../own/events";
import { catPrize } from "../../own/game-luck";
import { recordOf, vipLevel } from "../../own/record";
import { pay, type Thing, thing } from "../../own/things";
import { everybody } from "../../people/people";

const WINNERS = 12;

/**
 * The list starts with six people and fixed sums from 60 to 379: the fourth gets 60 + 411 % 320 =
 * 151.
 */
const catOf = keptDuring(EventGroup.LuckyCat, "lucky-cat", ({ world }) => ({
  spins: 0,
  won: 0,
  /** The newest last. */
  winners: everybody(world)
    .slice(0, 6)
    .map((person, i) => ({ name: recordOf(person).name, cash: 60 + ((i * 137) % 320) })),
}));

function spin(player: Player): Thing[] {
  if (!isRunning(player, EventGroup.LuckyCat)) refuse(Refusal.ActivityOver);
  const cat = catOf(player);
  // Row 1 belongs to the first spin, and running past the last row ends the spins.
  const { cost, maxnumber } = row("luckycat", cat.spins + 1) ?? refuse(Refusal.NoneLeftToday);
  const record = recordOf(player);
  if (cat.spins >= privilege(Privilege.CatSpins, vipLevel(record))) refuse(GameRefusal.NoSpinsLeft);
  pay(player, [thing(DropType.Cash, 0, cost)]);
  cat.spins++;
  cat.won = catPrize(cost, maxnumber);
  // Somebody picked at random joins the list beside the player. That win is only shown; nothing is
  // paid for it.
  const neighbour = anyOf(everybody(player.world));
  cat.winners.push(
    { name: recordOf(neighbour).name, cash: catPrize(cost, maxnumber) },
    { name: record.name, cash: cat.won },
  );
  // Two entries come with each spin, so twelve cover the last six.
  cat.winners = cat.winners.slice(-WINNERS);
  // The win is handed to answer as the reward and not added to the purse here.
  return [thing(DropType.Cash, 0, cat.won)];
}

export default {
  fills: {
    DseLuckCat: { cash: "always", time: "always", luckcatlist: [1] },
  },
  on: {
    DceLuckCat(player, { type }) {
      answer(
        player,
        "DseLuckCat",
        { type },
        () => (type === LuckyCat.Spin ? spin(player) : []),
        () => {
          const { spins, won, winners } = catOf(player);
          return { cash: won, time: spins, luckcatlist: type === LuckyCat.State ? winners : [] };
        },
      );
    },
  },
} satisfies Feature;
