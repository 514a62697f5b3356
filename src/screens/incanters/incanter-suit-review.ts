/*
 * Shows the suits in a list and the pieces of the chosen suit in eight cells. Control runs from
 * showSuit, which loads the piece ids and suit texts, to showPiece, which fills in the details of
 * one piece. Both rely on ids, so showSuit has to run before a piece can be shown. The chosen
 * place is kept apart from the suit and applies to whichever suit is on view.
 */
import { type Component, ItemRenderer, registered } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { skinned } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { Incanter } from "#rules";
import { rowsBy } from "#rules/lookup";
import { Game } from "#runtime";
import { Dialog } from "#uikit";
import { eightSuitLine, fourSuitLine, levelLine, refreshCommonIncanterComp, suitLabel } from "./incanter-utils";

/** So many different pieces of a suit let the gallery open there. */
const SOME = 4;
const PIECES = 8;

type Suit = TableRow<"incanter_suit_data">;
type PieceCell = Component & SkinParts["incanter_piece"];

class SuitItem extends skinned(ItemRenderer<Suit>, "ui_incanter_suit_item") {
  override dataChanged(): void {
    const { id, icon, quality } = this.data;
    this.itemImg.source = `assets/icon/incanter/${icon}.png`;
    this.itemFrameImg.source = `assets/frames/item_frame_${quality}.png`;
    this.noneImg.visible = !Incanter.getIncanterArrayBySuitId(id).length;
  }
}

/** All suits, which of their pieces the player has, and what they bring. */
@registered("game.ui.incanter.IncanterSuitReview")
export class IncanterSuitReview extends skinned(Dialog, "ui_incanter_suitlook") {
  /** The chosen piece, from 0. It stays when another suit is chosen. */
  private piece = 0;
  /**
   * Ids of the chosen suit's pieces. The index matches the number in the cell names type0 to
   * type7.
   */
  private ids: number[] = [];

  private get cells(): PieceCell[] {
    return Array.from({ length: PIECES }, (_, piece) => this.getPart(`type${piece}`) as PieceCell);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.piece = 0;
    const suits = Game.ConfigData.getTableArray(CfgHead.incanter_suit_data);
    this.listRows(this.itemGroup, SuitItem, {}, this.showSuit);
    for (const [piece, cell] of this.cells.entries()) {
      cell.touchChildren = false;
      this.onTap(cell, () => this.showPiece(piece));
    }
    this.itemGroup.items = suits;
    // Falls back to the first suit if none has enough pieces. An empty table leaves this
    // undefined, and then nothing is filled in.
    const shown = suits.find(({ id }) => Incanter.getSuitIncanterArray(id).length >= SOME) ?? suits[0];
    this.itemGroup.selectedItem = shown;
    if (shown) this.showSuit(shown);
  }

  private showSuit({ id }: Suit): void {
    this.ids = rowsBy(CfgHead.incanter_data, "suit", id).map((row) => row.id);
    // Owned copies are compared by tid, so duplicates make no difference to the greying.
    const owned = new Set(Incanter.getIncanterArrayBySuitId(id).map(({ data }) => data.tid));
    for (const [piece, cell] of this.cells.entries()) {
      refreshCommonIncanterComp(this.ids[piece], cell);
      cell.icon.grey = !owned.has(this.ids[piece]);
    }
    // The label and both bonuses belong to the suit, so its first piece is enough to look them up.
    const bundle = Incanter.getIncanterConfig(this.ids[0]);
    this.incanterLabel.runs = suitLabel(bundle);
    this.fourSuitBuff.runs = fourSuitLine(bundle);
    this.eightSuitBuff.runs = eightSuitLine(bundle);
    this.scroller.scrollV = 0;
    // The details still describe the former suit's piece and must be rebuilt from the new ids:
    // with place 4 kept, 205 gives way to 105 in the test data.
    this.showPiece(this.piece);
  }

  private showPiece(piece: number): void {
    this.piece = piece;
    const tid = this.ids[piece];
    // Every cell is set, which also clears the mark of the piece chosen before.
    for (const [place, cell] of this.cells.entries()) cell.state = place === piece ? "selected" : "up";
    this.incanterName.text = Incanter.getIncanterConfig(tid).config?.name_l ?? "";
    this.startNumber.text = levelLine(tid);
    refreshCommonIncanterComp(tid, this.incanterIcon);
  }
}
