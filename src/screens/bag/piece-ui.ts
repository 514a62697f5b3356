/*
 * Lists pieces in three groups: those that suffice, those that fall short, and those of things
 * already owned. Taps on a row send a request, open a panel or tell something, but don't change
 * the list themselves. It is rebuilt by `draw` when a message arrives or the tab is switched, and
 * `tab` decides which stock is read.
 */
import { registered, skinned } from "#engine";
import { type DseCombineDebris, MsgHead } from "#protocol";
import { Drop, type DropDescriptor, DropType, Piece } from "#rules";
import { floatText, openPanel, refused, send, text } from "#runtime";
import { ALL_EQUIPMENT, BagManager, CommonTop, FullPanel, revealSpirits, TopCommonId } from "#uikit";
import { type PieceEntry, PieceItem } from "./piece-item";

enum Tab {
  Spirits = 1,
  Equipment = 2,
}

/** The pieces of spirits and equipment: what can be made of them, and where there are more. */
@registered("game.ui.piece.PieceUI")
export class PieceUI extends skinned(FullPanel, "ui_piece") {
  private tab = Tab.Spirits;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.SUMMON_PIECE);
    this.listRows(this.list, PieceItem, {
      TogetherBtn: this.combine,
      obtain: this.showWays,
      breakthrough: () => floatText(text("piece.a1")),
    });
    // Buttons count from 0 and tabs from 1, hence `- 1` here and `+ 1` in showTab.
    this.tabButtons([this.tab_1, this.tab_2], this.showTab, this.wantedTab - 1);
    this.listen(MsgHead.DseItemChange, this.draw);
    this.listen(MsgHead.DseAllSpiritInfo, this.draw);
    this.listen(MsgHead.DseUpdateSpiritInfo, this.draw);
    this.listen(MsgHead.DseCombineDebris, this.combined);
  }

  private showTab(place: number): void {
    this.tab = place + 1;
    this.spiritPiece.scrollV = 0;
    this.draw();
  }

  private draw(): void {
    const isSpirits = this.tab === Tab.Spirits;
    const { meetList, notList, canList } = isSpirits ? Piece.getSpirits() : Piece.getEquips();
    const entries = (pieces: DropDescriptor[], state: PieceEntry["state"]) => pieces.map((piece) => ({ piece, state }));
    this.list.items = [...entries(meetList, "enough"), ...entries(notList, "short"), ...entries(canList, "owned")];
    // "owned" needs both other groups empty: with 40 pieces of an owned wolf and 29 of a fox it is
    // still "some".
    this.state = meetList.length || notList.length ? "some" : canList.length ? "owned" : "empty";
    this.none1.visible = isSpirits;
    this.none2.visible = !isSpirits;
  }

  private combine({ piece: { type, id } }: PieceEntry): void {
    send(MsgHead.DceCombineDebris, { type, id: [id], param: 1 });
  }

  private showWays({ piece }: PieceEntry): void {
    if (this.tab === Tab.Spirits) openPanel("game.ui.spiritsSystem.GetSpiritDebrisMain", { data: piece.id });
    else {
      // The panel for equipment replaces this one; the one for spirits opens without closing it.
      this.Release();
      openPanel("game.ui.equip.GetResourceMain", { data: ALL_EQUIPMENT });
    }
  }

  private combined({ type, id, code }: DseCombineDebris): void {
    // After a refusal neither rewards nor a redraw follow.
    if (refused(code, MsgHead.DseCombineDebris, type)) return;
    if (type === DropType.SpiritPiece) revealSpirits(id);
    else if (type === DropType.EquipmentPiece) {
      // The answer names only ids, so each counts as one; an id that comes twice gives two
      // entries.
      BagManager.OpenMultipleRewards(id.map((made) => Drop.getDropItem(DropType.Equipment, made, 1)));
    }
    this.draw();
  }
}
