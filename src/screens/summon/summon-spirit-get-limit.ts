import { Image, registered } from "#engine";
import { DropType } from "#rules";
import { text } from "#runtime";
import type { RevealEntry } from "./spirit-reveal";
import { SummonSpiritGet } from "./summon-spirit-get";

/** Pieces by themselves, not in place of a spirit that the player has already. */
const isPiece = ({ type, trans }: RevealEntry) => type === DropType.SpiritPiece && !trans;

/** The same from the limited pool, which also gives pieces of its spirit. */
@registered("game.ui.summon.SummonSpiritGetLimit")
export class SummonSpiritGetLimit extends SummonSpiritGet {
  protected override updateInfos(entry: RevealEntry): void {
    super.updateInfos(entry);
    const config = this.currentCfg;
    if (!config?.data) return;
    const isLimited = config.data.IsLimited === 1;
    this.limit.visible = isLimited && !isPiece(entry);
    this.limitPiece.visible = isPiece(entry) || (isLimited && entry.trans);
    this.getSpirit.visible = !this.limitPiece.visible;
    if (!isPiece(entry)) return;
    this.labelName.text = text("summon.name_frags", config.data.Name_l);
    this.hadSpirit.runs = this.piecesText("summon.just_frags", entry, config);
    this.specialSpirit.visible = false;
  }

  protected override showFigure(): void {
    if (!isPiece(this.current)) {
      super.showFigure();
      return;
    }
    const piece = new Image(`assets/spirits/limit_summon/limit_summon_piece${this.current.id}.png`);
    Object.assign(piece, { x: -20, y: 140, scaleX: 2, scaleY: 2 });
    this.groupSpirits.addChild(piece);
    this.placed();
  }
}
