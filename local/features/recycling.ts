import { Refusal } from "#protocol/requests/common";
import { REBIRTH_PRICE, RESOLVE_LIMIT, RESOLVE_SHARE, ReforgeSpirit } from "#protocol/requests/recycling";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import { stepPrice } from "../own/spirit-growth";
import { newSpirit, placeOf, type Spirit, spiritOf, spiritsOf } from "../own/spirits";
import { gain, merged, pay, type Thing, thing, times } from "../own/things";

/** Everything that the growth of a spirit has cost. */
function spent({ tid, breakthrough, upgraded, star, totalexp }: Spirit): Thing[] {
  const steps = rows("break_rate").filter(({ id }) => id < 1000 + 10 * upgraded + breakthrough);
  const breaks = steps.flatMap((step) => stepPrice(tid, step));
  const stars = rows("spirit_star_data")
    .filter(({ id }) => id <= star)
    .flatMap(({ costType, costId, costNumber }) => costType.map((type, i) => thing(type, costId[i], costNumber[i])));
  return merged([...breaks, ...stars, ...books(totalexp)].filter(({ amount }) => amount > 0));
}

/** Experience as the items that give it, the largest first. */
function books(exp: number): Thing[] {
  let left = exp;
  const items = rows("item").filter(({ id, Type, RandomID }) => Type === 7 && id > 1001 && RandomID > 0);
  return items.reverse().map(({ id, RandomID }) => {
    const amount = Math.floor(left / RandomID);
    left -= amount * RandomID;
    return thing(DropType.Item, id, amount);
  });
}

/** The spirit itself comes back as the contracts that its pieces are worth. */
function returns(spirits: Spirit[], isResolve: boolean): Thing[] {
  const growth = merged(spirits.flatMap(spent));
  if (!isResolve) return growth;
  const worth = spirits.map(({ tid }) => thing(DropType.Currency, 3, row("spirits_data", tid)?.DecCount));
  return merged([...times(growth, RESOLVE_SHARE), ...worth]).filter(({ amount }) => amount > 0);
}

function resolve(player: Player, spirits: Spirit[]): void {
  if (spirits.length < 1 || spirits.length > RESOLVE_LIMIT) refuse(Refusal.Invalid);
  if (spirits.some(({ tid }) => placeOf(player, tid))) refuse(Refusal.ConditionMissing);
  const part = spiritsOf(player);
  part.list = part.list.filter((spirit) => !spirits.includes(spirit));
}

function rebear(player: Player, spirits: Spirit[]): void {
  if (spirits.length !== 1) refuse(Refusal.Invalid);
  const { tid, level, reformed, breakthrough, upgraded, awakened } = spirits[0];
  if (placeOf(player, tid) || (level === 1 && !reformed && !breakthrough && !upgraded && !awakened))
    refuse(Refusal.ConditionMissing);
  pay(player, [thing(DropType.Cash, 0, REBIRTH_PRICE)]);
  Object.assign(spirits[0], newSpirit(spirits[0].tid));
}

export default {
  on: {
    DceReforgeSpirit(player, { action, tid }) {
      let drops: Thing[] = [];
      const code = attempt(() => {
        const spirits = [...new Set(tid)].map((id) => spiritOf(player, id));
        drops = returns(spirits, action === ReforgeSpirit.Resolve || action === ReforgeSpirit.ResolvePreview);
        if (action === ReforgeSpirit.Resolve) resolve(player, spirits);
        else if (action === ReforgeSpirit.Rebirth) rebear(player, spirits);
        else if (action !== ReforgeSpirit.ResolvePreview && action !== ReforgeSpirit.RebirthPreview)
          refuse(Refusal.Invalid);
        if (action === ReforgeSpirit.Resolve || action === ReforgeSpirit.Rebirth) drops = gain(player, drops);
      });
      player.send("DseReforgeSpirit", { action, tid, list: { drops }, code });
    },
  },
} satisfies Feature;
