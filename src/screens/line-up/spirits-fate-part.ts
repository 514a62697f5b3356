/*
 * Draws up to four bonds of the current spirit and asks the server to make one. The cards are
 * computed anew from the rules' data on each draw: a successful answer or news from the codex
 * leads to redraw, which looks the same spirit up again by its tid. One index ties a card to its
 * partner, buff and value, so cards, FateID, FateBuff and FateValue have to keep the same order.
 */
import { type Component, registered } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { skinned } from "#framework";
import { type DseFateActive, type DseSpiritDevelop, MsgHead } from "#protocol";
import { SpiritDevelop } from "#protocol/requests/spirits";
import { type SpiritData, Spirits } from "#rules";
import { floatError, openPanel, send } from "#runtime";
import { SpiritsUtils } from "#uikit";
import { SpiritMainBasePart } from "../spirit-main-base-part";

type Card = Component & SkinParts["spirits_fate_card"];

/** The part of a partner's picture that a card shows: with the face, which is low in somebody without a neck. */
const FACE = { x: 0, y: 16, width: 180, height: 148 };
const INACTIVE = 0x8d8d8d;

/** The third tab of the line-up: whom the spirit has bonds with, and what they give. */
@registered("game.ui.spiritsSystem.SpiritsFatePart")
export class SpiritsFatePart extends skinned(SpiritMainBasePart, "ui_spirits_fate") {
  curSpirit: SpiritData | null = null;

  override OnLoad(): void {
    super.OnLoad();
    this.breath.play();
    this.own(() => this.breath.stop());
    this.setCurSpirits(this.data);
    this.onTap(this.spiritImg, () => this.curSpirit && SpiritsUtils.playSpiritVoice(this.curSpirit));
    // The handlers are set once, but look the partner up when they are tapped, so they stay right
    // after setCurSpirits has changed the spirit.
    for (const [place, card] of this.cards.entries()) {
      this.onTap(card.fate_spiritsbg, () =>
        openPanel("game.ui.spiritsSystem.GetSpiritDebrisMain", { data: this.partners[place] }),
      );
      this.onTap(card.jihuo, () => this.activate(this.partners[place]));
    }
    this.listen(MsgHead.DseSpiritDevelop, this.developed);
    this.listen(MsgHead.DseFateActive, this.activated);
    // A partner that becomes known can turn its button on while the tab is open.
    this.listen(MsgHead.DseCollectOpt, this.redraw);
  }

  private get cards(): Card[] {
    return [this.fate_0, this.fate_1, this.fate_2, this.fate_3];
  }

  /**
   * Empty without a spirit. Entries after the fourth would have no card.
   */
  private get partners(): number[] {
    return this.curSpirit?.config.data.FateID ?? [];
  }

  override setCurSpirits({ tid }: { tid: number }): void {
    // When the source doesn't have the spirit, curSpirit becomes null, and the picture's tap and
    // redraw then do nothing.
    this.curSpirit = Spirits.getSpiritDataBySource(tid, this.dataSource) ?? null;
    if (!this.curSpirit) return;
    SpiritsUtils.showSpiritPicture(this.spiritImg, this.curSpirit);
    for (const [place, card] of this.cards.entries()) this.drawCard(card, this.curSpirit, place);
  }

  private drawCard(card: Card, { data, config }: SpiritData, place: number): void {
    const { FateID, FateBuff, FateValue } = config.data;
    const id = FateID[place];
    // A missing entry and a 0 both hide the card, and the config lookup below is never asked for
    // such an id.
    card.visible = !!id;
    if (!id) return;
    const partner = Spirits.getSpiritConfigData(id);
    const isActive = data.fate.includes(id);
    const isOwn = this.dataSource === Spirits.SpiritSource.Own;
    card.spirits_name.text = partner.data.Name_l;
    card.spirits_name.color = isActive ? Spirits.getSpiritNameColor(partner.curQuality) : INACTIVE;
    card.fate_spirits.source = partner.halfLengthPhotoImg;
    card.fate_spirits.clip = FACE;
    card.fate_spiritsbg.source = `assets/icon/spirit/spirits_fate_bg${partner.curQuality}.png`;
    const [bonus, value] = Spirits.getCommonBuffDepict(FateBuff[place], FateValue[place]);
    card.buff.text = bonus;
    card.buffValue.text = `+${value}`;
    card.content.grey = !isActive;
    // All three must hold: the bond isn't made yet, the spirit is the player's own, and the codex
    // knows the partner. Another player's spirit shows its bonds without buttons.
    card.jihuo.visible = !isActive && isOwn && Spirits.getDseCollectOptByTid(id);
  }

  /**
   * Changes nothing on the card itself. The button goes away when the answer brings a redraw that
   * finds the partner in data.fate.
   */
  private activate(partner: number): void {
    const id = this.curSpirit?.data.tid;
    send(MsgHead.DceSpiritDevelop, { id, action: SpiritDevelop.Fate, param: partner });
  }

  private developed({ code, action }: DseSpiritDevelop): void {
    // Success redraws from the stored spirit, so its new fate list has to have arrived before this
    // answer.
    if (code || action !== SpiritDevelop.Fate) floatError(code, MsgHead.DseSpiritDevelop, action);
    else this.redraw();
  }

  /**
   * Goes through the tid and not the held object, so that data which was replaced in the meantime
   * is picked up.
   */
  private redraw(): void {
    if (this.curSpirit) this.setCurSpirits({ tid: this.curSpirit.data.tid });
  }

  private activated({ fatelist }: DseFateActive): void {
    // An empty list opens no panel.
    if (fatelist.length) openPanel("game.ui.spiritsSystem.FateActiviteMain", { data: fatelist });
  }
}
