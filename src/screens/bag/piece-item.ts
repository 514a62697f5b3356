/*
 * Draws one row of the piece list: the thing, its name and how many of the needed pieces the
 * player has.
 */
import { ItemRenderer, skinned } from "#engine";
import { Maths } from "#framework";
import { type DropDescriptor, Piece } from "#rules";

export interface PieceEntry {
  piece: DropDescriptor;
  /**
   * Set by whoever builds the entry; the row hands it to the skin and doesn't check it against the
   * count.
   */
  state: "enough" | "short" | "owned";
}

const INK = 0x5e3b3b;
const TOO_FEW = 0xf85e9f;

/** The pieces of one thing, and how many of them make it. */
export class PieceItem extends skinned(ItemRenderer<PieceEntry>, "ui_piece_item") {
  override dataChanged(): void {
    const { piece, state } = this.data;
    const needed = Piece.getNeeded(piece);
    this.state = state;
    this.dropItem.SetData(piece);
    this.nameTxt.text = piece.name ?? "";
    this.nameTxt.color = piece.nameColor ?? INK;
    this.prograssNow.percentWidth = Maths.numPrecentage(piece.count, needed, 100);
    // Only the owned number changes colour: 3 of 10 is marked as too few, 10 of 10 is not.
    const count = { text: String(piece.count), color: piece.count < needed ? TOO_FEW : INK };
    this.prograssTxt.runs = [count, { text: `/${needed}`, color: INK }];
  }
}
