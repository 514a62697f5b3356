/*
 * Draws a spirit's portrait card from the config tables, into its own skin or into a component
 * handed to it. There are two ways in: SetCardData for a summoned spirit or its pieces, and
 * illustrateData for a codex entry. Both look up the config, share draw for pictures and name, and
 * then set the marks that belong to their case. Only the codex way listens for taps, which
 * activate the entry or open its info panel depending on whether the jihuo part is visible;
 * OnRelease ends the listening.
 */
import { type Component as EngineComponent, registered, type TouchEvent, UIEvent } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { Component, Console } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { buffValueText } from "#rules/buff-value";
import { DropType } from "#rules/drop";
import type { SpiritConfig } from "#rules/spirits/config";
import * as Spirits from "#rules/spirits/index";
import { floatText, Game, openPanel, send } from "#runtime";

/** A summoned spirit, or so many of its pieces. */
export interface SpiritCardData {
  /**
   * A DropType; only Spirit and SpiritPiece are drawn.
   */
  type: number;
  id: number;
  /**
   * Read for pieces only, as the number behind the × sign.
   */
  amount?: number;
  /** The pieces stand for a spirit that the player has already. */
  trans?: boolean;
}

export type CodexEntry = TableRow<"spirit_collect_data">;

/** The window of the half-length picture that a card shows. */
export const PORTRAIT = { x: 28, y: 0, width: 284, height: 434 };

/** The portrait card of a spirit, for the summons and for the codex. Made with a component it draws into that one. */
@registered("game.ui.CommonSpiritsCard")
export class CommonSpiritsCard extends Component {
  /**
   * The component whose parts are drawn into: the card itself when it wears the skin, otherwise
   * the one given to the constructor.
   */
  readonly comp: EngineComponent & SkinParts["common_spirits_card"];
  dataSpirits: SpiritCardData | null = null;
  cfgSpirits: SpiritConfig | null = null;
  /** The entries of the codex page's list, and the place of this one. */
  collectArr: readonly CodexEntry[] = [];
  collectIndex = 0;

  constructor(component?: EngineComponent) {
    super();
    if (!component) this.wearSkin("common_spirits_card");
    this.comp = (component ?? this) as CommonSpiritsCard["comp"];
  }

  GetCardData(): SpiritCardData | null {
    return this.dataSpirits;
  }

  SetCardData(data: SpiritCardData): void {
    this.dataSpirits = data;
    const { type, id, amount, trans } = data;
    const isPiece = type === DropType.SpiritPiece;
    // Any other type is logged and leaves the parts as they were, though GetCardData already
    // returns the new data.
    if (type !== DropType.Spirit && !isPiece) {
      Console.log("Data type is not DROP_TYPE_SPIRIT or DROP_TYPE_SPIRIT_DEBRIS!!!");
      return;
    }
    const config = Spirits.getSpiritConfigData(id);
    this.cfgSpirits = config;
    // Without a row in the table there is nothing to draw, so the parts keep what they showed
    // before.
    if (!config.data) return;
    const { comp } = this;
    this.draw(config, config.halfLengthPhotoImg);
    comp.imgNew.visible = !isPiece;
    // A card may have shown a codex entry before, so the bonus text is hidden explicitly.
    comp.addBuff.visible = false;
    comp.pieceGroup.visible = isPiece;
    comp.ssrlimit.visible = isPiece && !trans;
    if (isPiece) comp.countTxt.text = `×${amount}`;
  }

  /** An entry of the codex, which can be tapped: to activate it, or to read about it. */
  illustrateData(entries: readonly CodexEntry[], index: number): void {
    this.collectArr = entries;
    this.collectIndex = index;
    const entry = entries[index];
    if (!entry?.id) {
      floatText("Spirits Load Error!");
      return;
    }
    // An entry's id is the spirit's id with one more digit for the form: 251 gives spirit 25, and
    // the remainder 1 means awakened.
    const config = Spirits.getSpiritConfigData(Math.floor(entry.id / 10));
    this.cfgSpirits = config;
    const { comp } = this;
    const isAwakened = entry.id % 10 === 1;
    comp.awakened.visible = isAwakened;
    if (config.data) {
      const awakened = isAwakened && Spirits.getSpiritHalfLengthPhotoImgUrl(config.data.AwakSpiritsModelId);
      // For a form that is not awakened the left side is false, so the usual portrait is taken; an
      // empty address falls back to it too.
      this.draw(config, awakened || config.halfLengthPhotoImg);
    }
    const buff = Game.ConfigData.getValue(CfgHead.buff_depict, entry.collectbuff);
    // The buff's row decides how the value is written: 250 may become +250 or +2.5%.
    if (buff) comp.addBuff.text = `${buff.depict_l}+${buffValueText(buff, entry.collectbuffvalue)}`;
    comp.addBuff.visible = true;
    comp.imgNew.visible = comp.pieceGroup.visible = false;
    comp.ssrlimit.visible = config.data?.IsLimited === 1;
    // Registered with the same method and owner on every call, which is also what OnRelease needs
    // to take it off again.
    this.on(UIEvent.Tap, this.tapped, this);
  }

  private draw({ data, charactersImg, evaluateNoBgImg, modelImg, curQuality }: SpiritConfig, portrait: string): void {
    const { comp } = this;
    comp.imgModel.source = portrait;
    // Cuts the half-length picture down to the window that the card has room for.
    comp.imgModel.clip = PORTRAIT;
    comp.imgJob.source = charactersImg;
    comp.imgEvaluate.source = evaluateNoBgImg;
    comp.imgFrame.source = modelImg;
    // The name is set as runs rather than as plain text, built from the name and the spirit's
    // current quality.
    comp.spiritsname.runs = Spirits.getSpiritCompoundName(data.Name_l, 0, curQuality);
  }

  private tapped({ target }: TouchEvent): void {
    const { jihuo } = this.comp;
    // The visible jihuo part means that the entry still waits to be activated, so the info panel
    // opens only once it is hidden. Until then only a tap on that part, or on something inside it,
    // counts.
    if (!jihuo.visible) {
      openPanel("game.ui.illustrate.IllustrateSpiritsInfoUI", { data: [this.collectArr, this.collectIndex] });
    } else if (jihuo.contains(target)) {
      // Read at the time of the tap, so a card that was given another entry activates the present
      // one.
      const request = { type: CollectOpt.Activate, param: this.collectArr[this.collectIndex].id };
      send(MsgHead.DceCollectOpt, request);
    }
  }

  /** Not activated yet. */
  changeGrey(grey: boolean): void {
    const { cover, addBuff } = this.comp;
    cover.visible = grey;
    addBuff.color = 0xffffff;
    // The text stays white; only its outline turns grey along with the cover.
    addBuff.strokeColor = grey ? 0x666666 : 0xca4d94;
  }

  setJihuoVis(visible: boolean): void {
    this.comp.jihuo.visible = visible;
  }

  OnRelease(): void {
    this.off(UIEvent.Tap, this.tapped, this);
  }
}
