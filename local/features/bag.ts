/*
 * Tells the client what lies in the bag, uses items and combines pieces. The handlers run their
 * work inside attempt, so a refusal comes back as a code and the answer is sent either way. Within
 * that work the refusals stand before the payment and the gain after it, so a refused request
 * costs nothing. The changed stacks reach the client apart from the answers, by comparing them
 * with an earlier copy.
 */
import type { DceUseItem } from "#protocol";
import { BagRefusal, ItemType, PINECONE_WHEEL } from "#protocol/requests/bag";
import { Refusal } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { show } from "../game/show";
import { option, row } from "../game/tables";
import { bagOf, stackKinds } from "../own/bag";
import { spinWheel } from "../own/pinecones";
import { speedUp } from "../own/research";
import { feedSpirit } from "../own/spirit-growth";
import { did } from "../own/tally";
import { gain, gift, merged, owned, pay, type Thing, thing, times } from "../own/things";

const stackChanges = show<Record<number, Record<number, number>>>((player, known) => {
  const { stacks } = bagOf(player);
  if (!known) {
    for (const type of stackKinds) {
      const items = Object.entries(stacks[type]).map(([tid, amount]) => ({ tid: Number(tid), amount }));
      player.send("DseStorageList", { type, items });
    }
  } else {
    const drops = stackKinds.flatMap((type) => changes(type, known[type], stacks[type]));
    if (drops.length > 0) player.send("DseItemChange", { list: { drops }, source: 0 });
  }
  // The stacks are changed in place. Without a copy, the next comparison would hold them against
  // themselves and find no change.
  return structuredClone(stacks);
});

function changes(type: number, before: Record<number, number>, now: Record<number, number>) {
  // Ids of both sides are needed, for a stack that is gone counts too: from {5: 3} to {7: 2} gives
  // -3 of 5 and +2 of 7.
  const ids = Object.keys({ ...before, ...now }).map(Number);
  return ids
    .map((index) => ({ type, index, amount: (now[index] ?? 0) - (before[index] ?? 0) }))
    .filter(({ amount }) => amount !== 0);
}

/**
 * Returns what the answer lists as drops. Spirit experience and research time have their effect
 * elsewhere and return an empty list.
 */
function use(player: Player, { tid, amount, param, msgType }: DceUseItem): Thing[] {
  const { Type, RandomID } = row("item", tid) ?? refuse(Refusal.Invalid);
  if (amount < 1 || amount > option(Option.MostUsedAtOnce)) refuse(Refusal.Invalid);
  // called when nothing else can be refused any more
  const take = () => pay(player, [thing(DropType.Item, tid, amount)], Refusal.NotOwned);
  if (msgType === PINECONE_WHEEL) {
    const won = spinWheel(player, tid, amount, take);
    gain(player, won);
    return won;
  }
  if (Type === ItemType.SpiritExp) {
    feedSpirit(player, param, RandomID * amount, take);
    did(player, "grown");
    return [];
  }
  if (Type === ItemType.ResearchTime) {
    speedUp(player, RandomID * amount, take);
    return [];
  }
  const choices = Type === ItemType.PickOne ? row("one_in_more", RandomID)?.gift_list : undefined;
  // The choice counts from 1, so param 1 takes the first gift of the list, and 0 or a number past
  // its end is refused.
  const things = gift(choices ? (choices[param - 1] ?? refuse(Refusal.Invalid)) : RandomID);
  // Must come before take, or an item that brings nothing would be used up.
  if (things.length === 0) refuse(Refusal.Invalid);
  take();
  // One gift is worked out and then multiplied by the amount. The answer shows what gain returns,
  // which can differ from the gift, as with pages that become ink.
  return merged(gain(player, times(things, amount)));
}

/** By the kind of the pieces: what they make, and how many it takes. */
const recipes: Record<number, { makes: DropType; needs: (id: number) => number | undefined } | undefined> = {
  [DropType.SpiritPiece]: { makes: DropType.Spirit, needs: (id) => row("spirits_data", id)?.fragmentNumber },
  [DropType.EquipmentPiece]: { makes: DropType.Equipment, needs: (id) => row("equipment", id)?.synthetic },
  [DropType.GuardianPiece]: { makes: DropType.Guardian, needs: (id) => row("guardian_data", id)?.PieceNum },
};

/**
 * Makes one thing per call. A kind without a recipe, an unknown id and a need of zero are all
 * refused before any piece is paid.
 */
function combine(player: Player, type: DropType, id: number): void {
  const { makes, needs } = recipes[type] ?? refuse(Refusal.Invalid);
  const pieces = needs(id) ?? 0;
  if (pieces <= 0) refuse(Refusal.Invalid);
  // Equipment can be made again and again; a spirit or guardian only while the player has none of
  // that id.
  const isSingle = makes !== DropType.Equipment;
  if (isSingle && owned(player, thing(makes, id)) > 0) refuse(BagRefusal.AlreadyOwned);
  pay(player, [thing(type, id, pieces)]);
  gain(player, [thing(makes, id)]);
}

export default {
  shows: [stackChanges],
  commands: {
    adddrop(player, type, index, amount) {
      // Written this way round, the check also refuses a missing amount or NaN, which "amount <=
      // 0" would let through.
      if (!(amount > 0)) refuse(Refusal.Invalid);
      gain(player, [thing(type, index, amount)]);
    },
  },
  on: {
    DceUseItem(player, request) {
      const { tid, amount, param, msgType } = request;
      let drops: Thing[] = [];
      const code = attempt(() => {
        drops = use(player, request);
      });
      player.send("DseUseItem", { tid, amount, code, list: code ? null : { drops }, msgType, param });
    },
    DceCombineDebris(player, { type, id, param }) {
      const code = attempt(() => combine(player, type, id[0]));
      player.send("DseCombineDebris", { type, id, code, param });
    },
  },
} satisfies Feature;
