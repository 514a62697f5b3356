/*
 * Answers the client's wishes about equipment: wearing, enhancing, refining and recycling pieces.
 * A handler looks the piece up by `oid` and runs the work inside `attempt` or `tryToGain`, so that
 * a refusal from deep inside becomes the code of the answer, with 0 for success. The work changes
 * the player's own piece objects in place; `pos` 0 marks a piece nobody wears. `costgold` and
 * `refined_costed` add up what a piece has swallowed, and recycling pays back from them, so
 * whatever charges for a piece must keep them up to date.
 */
import { Refusal } from "#protocol/requests/common";
import { EquipmentRefusal, HIGHEST_REFINEMENT, OnekeyEquipmentOpt } from "#protocol/requests/equipment";
import { REBIRTH_PRICE, RESOLVE_LIMIT, RESOLVE_SHARE, ReforgeEquip } from "#protocol/requests/recycling";
import { Currency, DropType } from "#rules/drop-type";
import { enhancementCost } from "#rules/equipment/sums";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { showRecords } from "../game/show";
import { row } from "../game/tables";
import { tryToGain } from "../own/answers";
import { dataOf, equipmentOf, type Piece, pieceInfo, pieceOf, wornAt } from "../own/equipment";
import { recordOf } from "../own/record";
import { lineUpOf, spiritOf } from "../own/spirits";
import { spiritInfo } from "../own/strength";
import { did } from "../own/tally";
import { pay, type Thing, thing } from "../own/things";

/**
 * The highest place a piece can be put in; 0 is allowed too and takes it off.
 */
const PLACES = 7;
/**
 * The values of `Type` that are enhanced together; their order is that of the booleans in the
 * answer.
 */
const SLOTS = [1, 2, 3, 4];
const REFINING_CHANCE = 0.6;

const sameSlot = (a: Piece, b: Piece) => dataOf(a).Type === dataOf(b).Type;

/** Whoever changes a piece keeps the better enhancement of the two, so that a finer one never makes weaker. */
function wear(player: Player, piece: Piece, place: number): void {
  // Checked before anything changes, so that a refusal leaves both pieces alone.
  if (place < 0 || place > PLACES) refuse(Refusal.Invalid);
  // Place 0 has no predecessor to look for: the piece just comes off and keeps its enhancement.
  const old = place ? wornAt(player, place).find((other) => sameSlot(other, piece)) : undefined;
  if (old) {
    // An old piece at 30 and a new one at 1 change levels; with the old at 1 and the new at 30
    // both stay as they are. Refinement never moves.
    if (old.enhanceLevel > piece.enhanceLevel) swapEnhancement(old, piece);
    old.pos = 0;
  }
  // Set last, because a piece that is put on where it already sits can be found as its own
  // predecessor and has just had its `pos` cleared.
  piece.pos = place;
}

/** Tries on every free piece, and keeps what makes the wearer stronger: a finer one may tear up a set. */
function wearBest(player: Player, place: number): void {
  const wearer = spiritOf(player, lineUpOf(player).places[place]);
  const equipment = equipmentOf(player);
  const powerAtFirst = spiritInfo(player, wearer).power;
  let power = powerAtFirst;
  // The ids are collected once, so a piece that comes off on the way isn't tried again. Ids and
  // not objects, since undoing a try replaces the whole list with copies.
  for (const { oid } of equipment.pieces.filter(({ pos }) => pos === 0)) {
    // Copied before the try, because `wear` may change two pieces, levels and costs included.
    const before = structuredClone(equipment.pieces);
    wear(player, pieceOf(player, oid), place);
    const powerNow = spiritInfo(player, wearer).power;
    // Equal power is no gain and is undone. From 1000, tries that give 1200, 1100 and 1300 keep
    // the first and the third.
    if (powerNow > power) power = powerNow;
    else equipment.pieces = before;
  }
  // By now each try has been undone, so the refusal leaves the equipment as it was.
  if (power === powerAtFirst) refuse(EquipmentRefusal.NothingToWear);
}

function swapEnhancement(a: Piece, b: Piece): void {
  [a.enhanceLevel, b.enhanceLevel] = [b.enhanceLevel, a.enhanceLevel];
  // The cost travels with the level it paid for; otherwise recycling would pay back for levels the
  // piece no longer has.
  [a.costgold, b.costgold] = [b.costgold, a.costgold];
}

/** One enhancement, at the price of `level`: mostly one level, with luck up to five. */
function enhance(player: Player, piece: Piece, level: number): number {
  const { Type, Quality } = dataOf(piece);
  // A piece may reach three times the player's level: at level 20 that is 60, so a piece at 58 has
  // room for 2.
  const room = 3 * recordOf(player).level - piece.enhanceLevel;
  if (room <= 0) refuse(EquipmentRefusal.LevelCap);
  const { upCost } = row("equip_strengthen", level) ?? refuse(EquipmentRefusal.LevelCap);
  // A type or quality without a row leaves the price unchanged.
  const byType = row("equip_type_coefficient", Type)?.coefficient ?? 1;
  const byQuality = row("equip_quality_coefficient", Quality)?.coefficient ?? 1;
  const gold = enhancementCost(upCost, byType, byQuality);
  // Paid before the level is raised, so a refusal here leaves the piece untouched.
  pay(player, [thing(DropType.Gold, 0, gold)], 501);
  const luck = Math.random();
  // One level in 80% of cases, two in 15%, three in 4% and five in 1%, cut to the room left: a
  // draw of 0.995 with room for 2 gives 2.
  const levels = Math.min(room, luck < 0.8 ? 1 : luck < 0.95 ? 2 : luck < 0.99 ? 3 : 5);
  piece.enhanceLevel += levels;
  did(player, "enhancements");
  piece.costgold += gold;
  return levels;
}

/**
 * Enhances until something is in the way; only when that comes first it is a refusal. Luck changes no price: five times
 * cost what the player has been told.
 */
function enhanceTimes(player: Player, piece: Piece, times: number): number[] {
  const { enhanceLevel } = piece;
  // The first one runs outside `attempt`, so its refusal reaches the caller.
  const gained = [enhance(player, piece, enhanceLevel)];
  // Prices go up one row at a time from the level at the start: from 10 they are those of 10, 11
  // and 12, even if luck has lifted the piece to 15. A refused try adds nothing to the list.
  const next = () => gained.push(enhance(player, piece, enhanceLevel + gained.length));
  while (gained.length < Math.min(times, 5) && attempt(next) === 0);
  return gained;
}

function refine(player: Player, piece: Piece): boolean {
  if (piece.refineLevle >= HIGHEST_REFINEMENT) refuse(EquipmentRefusal.HighestRefinement);
  // The column depends on the quality, so quality 4 reads `upCost4`, and its first entry is the
  // price. A missing row or column is refused before paying.
  const [points] =
    row("refining_equipment", piece.refineLevle)?.[`upCost${dataOf(piece).Quality}`] ?? refuse(Refusal.Invalid);
  pay(player, [thing(DropType.Currency, Currency.RefinePoints, points)]);
  // Counted before the draw, since a failed try costs the same.
  piece.refined_costed += points;
  did(player, "refinings");
  const isDone = Math.random() < REFINING_CHANCE;
  if (isDone) piece.refineLevle++;
  return isDone;
}

/** Until it succeeds, and says how often it took. What comes in the way later doesn't hide what has been spent. */
function refineTimes(player: Player, piece: Piece, times: number): number {
  let isDone = refine(player, piece);
  let tries = 1;
  const next = () => {
    isDone = refine(player, piece);
    // Reached only if `refine` wasn't refused, so a try that couldn't be paid isn't counted.
    tries++;
  };
  while (!isDone && tries < Math.min(times, 5) && attempt(next) === 0);
  // If the points run out after a failed try, the answer is still that refining failed.
  return isDone ? tries : refuse(EquipmentRefusal.RefiningFailed);
}

function recycle(player: Player, pieces: Piece[], isResolve: boolean): Thing[] {
  // Resolving takes several pieces up to its limit, rebirth exactly one.
  if (pieces.length < 1 || pieces.length > (isResolve ? RESOLVE_LIMIT : 1)) refuse(Refusal.Invalid);
  if (pieces.some((piece) => piece.pos)) refuse(Refusal.ConditionMissing);
  // A piece at its initial levels has nothing to be reborn from.
  if (!isResolve && pieces[0].enhanceLevel === 1 && !pieces[0].refineLevle) refuse(Refusal.ConditionMissing);
  // Rounds down piece by piece: 10.7 and 5.6 make 15, not 16.
  const sum = (value: (piece: Piece) => number) => pieces.reduce((total, piece) => total + Math.floor(value(piece)), 0);
  const share = isResolve ? RESOLVE_SHARE : 1;
  const gold = sum(({ costgold }) => costgold * share);
  // Both sums are taken before rebirth clears the costs they are made of.
  const points = sum((piece) => piece.refined_costed * share) + (isResolve ? sum((p) => dataOf(p).ResolveReturn) : 0);
  if (isResolve) {
    const equipment = equipmentOf(player);
    // Compares by identity, so `pieces` must hold the objects of the current list.
    equipment.pieces = equipment.pieces.filter((piece) => !pieces.includes(piece));
  } else {
    pay(player, [thing(DropType.Cash, 0, REBIRTH_PRICE)]);
    // The costs go back to zero with the levels, so the same spending isn't paid back twice.
    Object.assign(pieces[0], { enhanceLevel: 1, refineLevle: 0, costgold: 0, refined_costed: 0 });
  }
  return [thing(DropType.Currency, Currency.RefinePoints, points), thing(DropType.Gold, 4, gold)];
}

/**
 * In turns: nobody falls behind when the money ends. Five times each, and on while half of the copper is left.
 * Says for each slot whether its piece was enhanced.
 */
function enhanceWorn(player: Player, place: number): boolean[] {
  const pieces = SLOTS.map((slot) => wornAt(player, place).find((piece) => dataOf(piece).Type === slot));
  if (!pieces.some(Boolean)) refuse(EquipmentRefusal.NothingToEnhance);
  const { purse } = recordOf(player);
  // Fixed at the start, while `purse.gold` is read anew after each round. From 10000 copper, a
  // sixth round follows if 6000 are left, but none if 4800 are.
  const half = purse.gold / 2;
  const enhanceEach = () =>
    pieces.map((piece) => (piece ? attempt(() => enhance(player, piece, piece.enhanceLevel)) : 1));
  const codes = enhanceEach();
  // An empty slot has the code 1, which is neither success nor a reason to report. If nothing was
  // enhanced, the first real refusal is the answer.
  if (!codes.includes(0)) refuse(codes.find((code) => code > 1) ?? EquipmentRefusal.NothingToEnhance);
  // A round in which every piece is refused ends it early, whatever money is left.
  for (let round = 2; round <= 5 || purse.gold > half; round++) if (!enhanceEach().includes(0)) break;
  return codes.map((code) => code === 0);
}

export default {
  shows: [
    showRecords(
      "oid",
      (player) => equipmentOf(player).pieces.map(pieceInfo),
      (player, infos) => player.send("DseAllEquipmentInfo", { infos }),
      (player, infos) => player.send("DseUpdateEquipmentInfo", { infos }),
    ),
  ],
  fills: {
    DseOnekeyEquipmentOpt: { ifchange: [OnekeyEquipmentOpt.Strengthen] },
    DseReforgeEquip: { list: "always" },
  },
  on: {
    DceAllEquipmentInfo: (player) =>
      player.send("DseAllEquipmentInfo", { infos: equipmentOf(player).pieces.map(pieceInfo) }),
    DceEquipmentGearUp(player, { oid, pos }) {
      const code = attempt(() => wear(player, pieceOf(player, oid), pos));
      player.send("DseEquipmentGearUp", { oid, pos, code });
    },
    DceOnekeyEquipmentOpt(player, { type, pos }) {
      let ifchange: boolean[] = [];
      const res = attempt(() => {
        if (type === OnekeyEquipmentOpt.Wear) wearBest(player, pos);
        else if (type === OnekeyEquipmentOpt.Strengthen) ifchange = enhanceWorn(player, pos);
        else refuse(Refusal.Invalid);
      });
      player.send("DseOnekeyEquipmentOpt", { res, type, pos, ifchange });
    },
    DceEquipmentEnhance(player, { oid, times }) {
      let enhancelevel: number[] = [];
      const code = attempt(() => {
        enhancelevel = enhanceTimes(player, pieceOf(player, oid), times);
      });
      player.send("DseEquipmentEnhance", { oid, code, times, enhancelevel });
    },
    DceEquipmentRefine(player, { oid, times }) {
      let tries = 0;
      const code = attempt(() => {
        tries = refineTimes(player, pieceOf(player, oid), times);
      });
      // A refusal reports 0 tries.
      player.send("DseEquipmentRefine", { oid, code, success_time: code ? 0 : tries, times });
    },
    DceReforgeEquip(player, { action, tid }) {
      const { res: code, gained } = tryToGain(player, () => {
        // An id sent twice counts once; otherwise its piece would be paid back twice.
        const pieces = [...new Set(tid)].map((oid) => pieceOf(player, oid));
        return recycle(player, pieces, action === ReforgeEquip.Resolve);
      });
      player.send("DseReforgeEquip", { action, tid, list: gained, code });
    },
  },
} satisfies Feature;
