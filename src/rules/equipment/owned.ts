import { type EquipmentInfo, type EquipPos, MsgHead } from "#protocol";
import { Game, onMessage } from "#runtime";
import { entryById } from "../lookup";
import { getEquipposByid } from "./quality";

/** A piece with its slot, as the look-ups return it. */
export type EquipPiece = EquipmentInfo & { equipPos: EquipPos };

/** All pieces that the player has. Positions of the formation wear them, not spirits; the free ones have position 0. */
export let EquipArr: EquipmentInfo[] = [];

export const getShopDataById = () => EquipArr;

export function getEquipCount(tid: number): number {
  return EquipArr.filter((piece) => piece.tid === tid).length;
}
export { getEquipCount as getEquipNumbyTid };

const pieceOf = (oid: string | number) => entryById(EquipArr, "oid", String(oid));

export function getEquipQiangHuabyoid(oid: string | number): number {
  return pieceOf(oid)?.enhanceLevel ?? 0;
}

export function getEquipLianHuabyoid(oid: string | number): number {
  return pieceOf(oid)?.refineLevle ?? 0;
}

/** Whether the piece is free. */
export function gebooIsEquip(oid: string | number): boolean {
  return pieceOf(oid)?.pos === 0;
}

export function getEquipbypos(pos: number): EquipPiece[] {
  return withSlots(EquipArr.filter((piece) => piece.pos === pos));
}

/** The same of the player who was asked for last. */
export function getOtherEquipbypos(pos: number): EquipPiece[] {
  const spirit = Game.GameData.getValue(MsgHead.DseQueryUserInfo)?.spiritlist[pos - 1];
  return withSlots(spirit?.equipmentlist.filter((piece) => piece.pos === pos) ?? []);
}

export function getCurPosEquipbypos(pieces: readonly EquipmentInfo[], slot: EquipPos): EquipPiece[] {
  return withSlots(pieces).filter(({ equipPos }) => equipPos === slot);
}

export function getNowearEquip<T extends EquipmentInfo>(pieces: readonly T[]): T[] {
  return pieces.filter(({ pos }) => pos === 0);
}

/** Whether the position wears a piece in that slot. */
export function shifouyouzhuangbei(slot: EquipPos, pos = 0): boolean {
  return getEquipbypos(pos).some(({ equipPos }) => equipPos === slot);
}

function withSlots(pieces: readonly EquipmentInfo[]): EquipPiece[] {
  return pieces.map((piece) => Object.assign(piece, { equipPos: getEquipposByid(piece.tid) }));
}

onMessage(MsgHead.DseAllEquipmentInfo, (_id, { infos }) => {
  EquipArr = infos;
});

onMessage(MsgHead.DseUpdateEquipmentInfo, (_id, { infos }) => {
  if (!Game.GameData.getValue(MsgHead.DseAllEquipmentInfo)) return;
  for (const news of infos) {
    const known = pieceOf(news.oid);
    if (!known) {
      EquipArr.push(news);
      continue;
    }
    // screens hold on to the records
    const { pos, enhanceLevel, refineLevle, prop_value, refined_costed, costgold } = news;
    Object.assign(known, { pos, enhanceLevel, refineLevle, prop_value, refined_costed, costgold });
  }
});
