/*
 * Draws one head of the row and holds the count of pieces that the main panel uses too. A head is
 * either active, ready to be combined or still waiting for pieces, and the marks on it follow from
 * that.
 */
import { ItemRenderer } from "#engine";
import { skinned } from "#framework";
import { DropType, type Guardian, Prop } from "#rules";
import { canRiseStar } from "./star-cost";

export interface HeadEntry {
  guardian: Guardian.GuardianData;
  chosen: boolean;
}

/** A guardian in the row at the bottom. Those whom the player doesn't know yet are dark. */
export class GuardianHeadItem extends skinned(ItemRenderer<HeadEntry>, "ui_guardian_head_item") {
  override dataChanged(): void {
    const { guardian, chosen } = this.data;
    const { isActive, headUrl } = guardian;
    const canCombine = !isActive && hasAllPieces(guardian);
    // The children take no touches, so a tap counts for the head as a whole.
    this.touchChildren = this.pieceImg.visible = false;
    this.headImg.source = this.maskImg.source = headUrl;
    this.maskImg.visible = !isActive;
    this.cangetImg.visible = canCombine;
    this.waitgetImg.visible = !isActive && !canCombine;
    this.redpoint.visible = canCombine || canRiseStar(guardian);
    this.chooseImg.visible = chosen;
  }
}

export const piecesOf = ({ id }: Guardian.GuardianData) => Prop.getCacheItem(DropType.GuardianPiece, id).count;

/**
 * Pieces beyond PieceNum do no harm: with 30 needed, 29 fail, 30 and 31 pass.
 */
export const hasAllPieces = (guardian: Guardian.GuardianData) => piecesOf(guardian) >= guardian.config.PieceNum;
