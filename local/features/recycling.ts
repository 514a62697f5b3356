/*
 * Takes back what was invested in spirits, either by giving the spirits up for a share of it or by
 * resetting a single one for a fee. The handler first works out the returns from the spirits as
 * they are, then lets the chosen action check its conditions and change the player, and hands out
 * the goods last. That order matters, since a reset wipes the very fields the returns are counted
 * from. The previews stop after the counting and change nothing.
 */
import { ItemType } from "#protocol/requests/bag";
import { Refusal } from "#protocol/requests/common";
import { REBIRTH_PRICE, RESOLVE_LIMIT, RESOLVE_SHARE, ReforgeSpirit } from "#protocol/requests/recycling";
import { Currency, DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import { exploreOf } from "../own/exploration";
import { stepPrice } from "../own/spirit-growth";
import { newSpirit, placeOf, reformOf, type Spirit, spiritOf, spiritsOf } from "../own/spirits";
import { gain, merged, pay, type Thing, thing } from "../own/things";

/** What its steps and stars have cost; what it has learned from comes beside them. */
function stepsOf({ tid, breakthrough, upgraded, star }: Spirit): Thing[] {
  // The id of a step is 1000 + 10 * upgraded + breakthrough before it is taken, so the current id
  // is still unpaid: at upgraded 0 and breakthrough 3, the steps 1000 to 1002 count.
  const steps = rows("break_rate").filter(({ id }) => id < 1000 + 10 * upgraded + breakthrough);
  const breaks = steps.flatMap((step) => stepPrice(tid, step));
  // A star's row holds the price of reaching it, so the current star is included here, unlike the
  // current step above.
  const stars = rows("spirit_star_data")
    .filter(({ id }) => id <= star)
    .flatMap(({ costType, costId, costNumber }) => costType.map((type, i) => thing(type, costId[i], costNumber[i])));
  return [...breaks, ...stars];
}

/** Experience as the items that give it, the largest first. A started one is a whole one. */
function books(exp: number): Thing[] {
  let left = exp;
  const items = rows("item").filter(
    ({ id, Type, RandomID }) => Type === ItemType.SpiritExp && id > 1001 && RandomID > 0,
  );
  return items.reverse().map(({ id, RandomID }, place) => {
    const isSmallest = place === items.length - 1;
    // Every item but the last rounds down and leaves the rest to the smaller ones. With items
    // worth 1000 and 100, an experience of 2350 gives 2 and then 4, since the remaining 350 is
    // rounded up.
    const amount = isSmallest ? Math.ceil(left / RandomID) : Math.floor(left / RandomID);
    left -= amount * RandomID;
    return thing(DropType.Item, id, amount);
  });
}

/** What went into the spirits comes back; those who leave keep a share of it, and leave contracts. */
function returns(spirits: Spirit[], isResolve: boolean): Thing[] {
  const share = isResolve ? RESOLVE_SHARE : 1;
  // Merging comes before rounding, so each kind of thing is rounded up once. At a share of 0.8,
  // two spirits with 3 pieces each give 5 (from 4.8), where rounding them singly would give 6.
  const steps = merged(spirits.flatMap(stepsOf)).map((one) => ({ ...one, amount: Math.ceil(one.amount * share) }));
  const lessons = books(spirits.reduce((sum, { totalexp }) => sum + totalexp * share, 0));
  const contracts = isResolve ? spirits.map(({ tid }) => row("spirits_data", tid)?.DecCount ?? 0) : [];
  const worth = contracts.map((count) => thing(DropType.Currency, Currency.Decree, count));
  return merged([...steps, ...lessons, ...worth]).filter(({ amount }) => amount > 0);
}

function resolve(player: Player, spirits: Spirit[]): void {
  if (spirits.length < 1 || spirits.length > RESOLVE_LIMIT) refuse(Refusal.Invalid);
  if (spirits.some(({ tid }) => placeOf(player, tid))) refuse(Refusal.ConditionMissing);
  if (spirits.some(({ tid }) => reformOf(player).tid === tid)) refuse(Refusal.Busy);
  const part = spiritsOf(player);
  // This compares by identity, so the spirits must be the very objects the list holds, not copies.
  part.list = part.list.filter((spirit) => !spirits.includes(spirit));
  const { troop } = exploreOf(player);
  // The place is emptied with 0 rather than cut out, so the others in the troop keep their
  // positions.
  for (const { tid } of spirits) if (troop.includes(tid)) troop[troop.indexOf(tid)] = 0;
}

function beginAnew(player: Player, spirits: Spirit[]): void {
  if (spirits.length !== 1) refuse(Refusal.Invalid);
  const { tid, level, reformed, breakthrough, upgraded, awakened } = spirits[0];
  if (placeOf(player, tid) || (level === 1 && !reformed && !breakthrough && !upgraded && !awakened))
    refuse(Refusal.ConditionMissing);
  if (reformOf(player).tid === tid) refuse(Refusal.Busy);
  pay(player, [thing(DropType.Cash, 0, REBIRTH_PRICE)]);
  // The stored spirit is overwritten in place, after the payment, so a refused payment leaves it
  // as it was.
  Object.assign(spirits[0], newSpirit(tid));
}

export default {
  fills: {
    DseReforgeSpirit: { list: "always" },
  },
  on: {
    DceReforgeSpirit(player, { action, tid }) {
      let drops: Thing[] = [];
      const code = attempt(() => {
        // An id sent twice counts once; otherwise its returns would be added up twice.
        const spirits = [...new Set(tid)].map((id) => spiritOf(player, id));
        drops = returns(spirits, action === ReforgeSpirit.Resolve || action === ReforgeSpirit.ResolvePreview);
        if (action === ReforgeSpirit.Resolve) resolve(player, spirits);
        else if (action === ReforgeSpirit.Rebirth) beginAnew(player, spirits);
        else if (action !== ReforgeSpirit.ResolvePreview && action !== ReforgeSpirit.RebirthPreview)
          refuse(Refusal.Invalid);
        if (action === ReforgeSpirit.Resolve || action === ReforgeSpirit.Rebirth) drops = gain(player, drops);
      });
      player.send("DseReforgeSpirit", { action, tid, list: code ? null : { drops }, code });
    },
  },
} satisfies Feature;
