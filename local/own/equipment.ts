/*
 * Keeps each player's pieces of equipment and works out what the worn ones add to the stats. A
 * piece stores only its table id, levels, costs and place; quality and main value are derived from
 * the table `equipment` whenever they are asked for. Bonuses flow from the pieces at one place
 * through each piece's own gain to the set effects, which need the whole place at once.
 */
import type { EquipmentInfo } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { MILESTONES, mainValue, refinedQuality } from "#rules/equipment/sums";
import { kept, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { type Bonus, bonuses } from "./bonus";

export interface Piece {
  oid: string;
  tid: number;
  enhanceLevel: number;
  refineLevle: number;
  /** Place in the line-up that wears it; 0 when free. */
  pos: number;
  refined_costed: number;
  costgold: number;
}

type Gear = [tid: number, pos: number, enhanced: number, refined: number];

const beginning: Gear[] = [50101, 50102, 50103, 50104].map((tid) => [tid, 0, 1, 0]);

const wardrobe: Gear[] = [
  ...[50401, 50402, 50403, 50404].map((tid): Gear => [tid, 1, 60, 4]),
  ...[50301, 50302, 50303, 50304].map((tid): Gear => [tid, 2, 45, 2]),
  [50301, 3, 30, 0],
  [50202, 3, 20, 0],
  ...[50401, 50302, 50203, 50204, 50101, 50102, 50103, 50104].map((tid): Gear => [tid, 0, 1, 0]),
];

export const equipmentOf = kept("equipment", ({ isBeginner }) => packed(isBeginner ? beginning : wardrobe));

/**
 * Turns short gear rows into full pieces; the fields after the spread replace the defaults of a
 * new piece. The costs are made to fit the levels: level 60 with refinement 4 gets a `costgold` of
 * 59 × 500 = 29500 and a `refined_costed` of 160.
 */
function packed(gear: Gear[]) {
  const pieces = gear.map(([tid, pos, enhanceLevel, refineLevle], i) => ({
    ...newPiece(String(i + 1), tid),
    pos,
    enhanceLevel,
    refineLevle,
    costgold: (enhanceLevel - 1) * 500,
    refined_costed: refineLevle * 40,
  }));
  // The ids run from 1 to the number of pieces, so the next one is free. `addPiece` only counts
  // upwards from here, which keeps ids unique.
  return { pieces, nextId: pieces.length + 1 };
}

/** Four pieces for each of these places, as well kept as a share says. */
export const outfit = (places: number[], quality: number, care: number) =>
  packed(
    places.flatMap((place) =>
      [1, 2, 3, 4].map((part): Gear => {
        // Quality 4 and part 1 give the id 50401. A care of 0 means level 1 without refinement,
        // 0.5 means level 31 and refinement 2, and 1 means level 60 and refinement 4.
        return [50000 + 100 * quality + part, place, 1 + Math.round(59 * care), Math.round(4 * care)];
      }),
    ),
  );

function newPiece(oid: string, tid: number): Piece {
  return { oid, tid, enhanceLevel: 1, refineLevle: 0, pos: 0, refined_costed: 0, costgold: 0 };
}

export function addPiece(player: Player, tid: number): void {
  const equipment = equipmentOf(player);
  equipment.pieces.push(newPiece(String(equipment.nextId++), tid));
}

/** An owned piece; others are refused. */
export function pieceOf(player: Player, oid: string): Piece {
  return equipmentOf(player).pieces.find((piece) => piece.oid === oid) ?? refuse(Refusal.Invalid);
}

export const dataOf = ({ tid }: Piece) => row("equipment", tid) ?? refuse(Refusal.Invalid);

export const shownQuality = (piece: Piece) => refinedQuality(piece.refineLevle, dataOf(piece).Quality);

const statOf = (piece: Piece) => mainValue(dataOf(piece), piece.enhanceLevel);

/**
 * Makes a copy, so the derived value never ends up in the kept piece.
 */
export const pieceInfo = (piece: Piece): EquipmentInfo => ({ ...piece, prop_value: statOf(piece) });

export const wornAt = (player: Player, place: number) => equipmentOf(player).pieces.filter(({ pos }) => pos === place);

/** What the gear of a place in the line-up gives: each piece, its refinement, and the sets. */
export function equipmentBonuses(player: Player, place: number): Bonus[] {
  const worn = wornAt(player, place);
  // Pieces without a set drop out here, or they would count as a set of their own.
  const sets = worn.map((piece) => dataOf(piece).equipsets).filter(Boolean);
  const together = [...new Set(sets)].flatMap((set) => {
    const count = sets.filter((other) => other === set).length;
    // Tiers add up: three pieces of a set bring `setseffect0` and `setseffect1`, four bring
    // `setseffect2` as well.
    return [2, 3, 4]
      .filter((tier) => count >= tier)
      .flatMap((tier) => pairs(row("equip_suit_attribute", set)?.[`setseffect${tier - 2}`]));
  });
  return [...worn.flatMap(pieceBonuses), ...together];
}

function pieceBonuses(piece: Piece): Bonus[] {
  const { upgradeType, Type, additiveType, additiveValue } = dataOf(piece);
  // The refinement level picks the row, the shown quality the column, and the piece's `Type`, from
  // 1, the entry. If any of them is missing, the growth counts as 0.
  const growth = row("equip_refining_growth", piece.refineLevle)?.[`percentage_${shownQuality(piece) - 1}`];
  // Growth is in ten-thousandths: 2500 lifts a main value of 200 to 250. Fractions are cut off.
  const value = Math.floor(statOf(piece) * (1 + (growth?.[Type - 1] ?? 0) / 10000));
  const reached = MILESTONES.filter((level) => piece.refineLevle >= level).length;
  return [[upgradeType, value], ...bonuses(additiveType.slice(0, reached), additiveValue)];
}

/**
 * Reads a flat list as stat and value in turn: [1, 50, 3, 20] becomes [1, 50] and [3, 20]. A
 * missing list gives no bonuses.
 */
const pairs = (list: number[] = []) => list.flatMap((stat, i): Bonus[] => (i % 2 ? [] : [[stat, list[i + 1]]]));
