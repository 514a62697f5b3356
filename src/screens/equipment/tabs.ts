/*
 * Fills the four tabs of the equipment panel from one worn piece, its table row and the pieces
 * worn with it. Each function writes to the skin parts it is given and keeps nothing, so it can be
 * called again for any change. They rely on a piece being there; an empty slot is dealt with by
 * the caller. The state of a set is counted from the worn pieces and decides which bonuses show as
 * active.
 */
import type { SkinParts } from "#engine/skin/format";
import type { TableRow } from "#protocol";
import { HIGHEST_REFINEMENT } from "#protocol/requests/equipment";
import { Drop, DropType, Equip, User } from "#rules";
import type { EquipPiece } from "#rules/equipment/owned";
import { text } from "#runtime";
import { showSetBonuses } from "./set-bonuses";

/** A worn piece, with its row and everything else that its wearer has on. */
export interface Shown {
  piece: EquipPiece;
  row: TableRow<"equipment">;
  /**
   * The shown piece is in this list too, so one that belongs to a set counts itself.
   */
  worn: readonly EquipPiece[];
}

/**
 * For what is reached or can be paid; DIM is for milestones still ahead.
 */
const INK = 0x5e3b3b;
const DIM = 0x646464;
const TOO_LITTLE = 0xff0000;

const statText = ({ row }: Shown, value: string | number) => `${Equip.getStatName(row.upgradeType)} + ${value}`;
const mainText = (shown: Shown) => statText(shown, Equip.getMainValue(shown.row, shown.piece.enhanceLevel));
const growthText = (shown: Shown, level: number) => statText(shown, Equip.getGrowthText(shown.piece.tid, level));

/** How many pieces of the shown one's set are worn; 0 when it belongs to none. */
function countOfSet({ row, worn }: Shown): number {
  // Counts pieces, not kinds: two of the same hat are two. Set 0 means none, and the check keeps
  // pieces without a set from being counted as one.
  return row.equipsets ? worn.filter(({ tid }) => setOf(tid) === row.equipsets).length : 0;
}

/**
 * Undefined for a drop without param, which equals no set's id.
 */
const setOf = (tid: number): number => Drop.getDropItem(DropType.Equipment, tid).param?.equipsets;

export function showInfo(tab: SkinParts["equip_info"], shown: Shown): void {
  const { enhanceLevel, refineLevle } = shown.piece;
  tab.labelMessage13.text = text("equip.qianghuaLV") + enhanceLevel;
  tab.labelMessage14.text = mainText(shown);
  tab.rate.source = `assets/ui/equip/${shown.row.rate}`;
  tab.labelMessage16.text = text("equip.jinglianLv") + refineLevle;
  tab.labelMessage17.text = growthText(shown, refineLevle);
  const bonuses = [tab.labelMessage34, tab.labelMessage35, tab.labelMessage36, tab.labelMessage37];
  for (const [place, level] of Equip.MILESTONES.entries()) {
    // The level itself is enough. A reached bonus reads "attack:4%", one still ahead "attack+4%".
    const isReached = refineLevle >= level;
    bonuses[place].text = Equip.getMilestoneText(shown.row, place, isReached ? ":" : "+");
    bonuses[place].color = isReached ? INK : DIM;
  }
  // Exactly one of three parts shows: no set, a set with this piece alone, or the bonuses from two
  // pieces on.
  const count = countOfSet(shown);
  tab.labelMessage47.visible = count === 0;
  tab.labelMessage8.visible = count === 1;
  tab.have.visible = count > 1;
  showSetBonuses(tab.have, shown.row.equipsets, count);
}

export function showEnhancement(tab: SkinParts["equip_enhance"], shown: Shown): void {
  tab.labelMessage5.text = String(User.getGold());
  tab.labelMessage6.text = text("equip.qianghuaLV") + shown.piece.enhanceLevel;
  tab.labelMessage7.text = mainText(shown);
  tab.labelMessage9.text = statText(shown, shown.row.upgradeValue);
  // The price of the next level, and below it that of the next five together.
  tab.labelMessage11.text = String(Equip.getStrengthenCosts(shown.piece, 1));
  tab.labelMessage10.text = String(Equip.getStrengthenCosts(shown.piece, 5));
}

export function showRefinement(tab: SkinParts["equip_refine"], shown: Shown): void {
  const { piece, row } = shown;
  const { refineLevle } = piece;
  // At the highest level there is no next one: the texts say so, the cost disappears and the
  // button is disabled.
  const isDone = refineLevle >= HIGHEST_REFINEMENT;
  tab.labelMessage27.text = text("equip.curtLV") + refineLevle;
  tab.labelMessage32.text = growthText(shown, refineLevle);
  tab.labelMessage28.text = isDone ? text("equip.isUpMax") : text("equip.dengji") + (refineLevle + 1);
  tab.labelMessage29.text = isDone ? text("equip.isUpMax") : growthText(shown, refineLevle + 1);

  const lines = [tab.labelMessage19, tab.labelMessage20, tab.labelMessage21, tab.labelMessage22];
  const marks = [tab.sanjihuo, tab.liujihuo, tab.jiujihuo, tab.shierjihuo];
  for (const [place, level] of Equip.MILESTONES.entries()) {
    const isReached = refineLevle >= level;
    lines[place].text = text(`equip.lian${level}`) + Equip.getMilestoneText(row, place);
    lines[place].color = isReached ? INK : DIM;
    // The mark stands on milestones not yet reached.
    marks[place].visible = !isReached;
  }

  const points = Equip.getRefinePoints();
  // No cost counts as 0, which is never too dear.
  const cost = Equip.getRefineCost(piece) ?? 0;
  tab.labelMessage26.text = String(points);
  tab.labelMessage25.text = String(cost);
  // Having exactly as many points as it costs is enough: 120 of 120 is not red.
  tab.labelMessage25.color = cost > points ? TOO_LITTLE : INK;
  tab.costlianHuaGroup.visible = tab.labelMessage33.visible = !isDone;
  tab.confirmBtn2.enabled = !isDone;
}

export function showSet(tab: SkinParts["equip_sets"], shown: Shown): void {
  const { row, worn } = shown;
  const cells = [tab.setCell1, tab.setCell2, tab.setCell3, tab.setCell4];
  const icons = [tab.setIcon1, tab.setIcon2, tab.setIcon3, tab.setIcon4];
  const names = [tab.labelMessage38, tab.labelMessage39, tab.labelMessage40, tab.labelMessage41];
  for (const [place, cell] of cells.entries()) {
    // Cells stand for slots: place 0 is slot 1. A slot that is empty or holds a piece of another
    // set hides its cell.
    const piece = worn.find(({ equipPos }) => equipPos === place + 1);
    cell.visible = !!piece && row.equipsets > 0 && setOf(piece.tid) === row.equipsets;
    if (!piece || !cell.visible) continue;
    const thing = Drop.getDropItem(DropType.Equipment, piece.tid);
    icons[place].data = thing;
    names[place].text = thing.name ?? "";
  }
  // Looks for kinds among the pieces worn here, so one that another spirit wears is missing all
  // the same.
  const missing = Equip.getSetPieces(row.equipsets).filter(({ id }) => !worn.some(({ tid }) => tid === id));
  const isComplete = missing.length === 0;
  tab.missingTxt.text = isComplete
    ? text("equip.setComplete")
    : text("equip.setMissing", missing.map(({ Name_l }) => Name_l).join("、"));
  const count = countOfSet(shown);
  tab.labelMessage58.visible = count === 0;
  tab.attribute.visible = count > 0;
  // Without a count all tiers are shown, active or not; the covers below tell which are still to
  // come.
  showSetBonuses(tab.allBonuses, row.equipsets);
  tab.inactive1.visible = count < 2;
  tab.inactive2.visible = count < 3;
  tab.inactive3.visible = count < 4;
}
