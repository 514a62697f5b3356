/*
 * Corrects the marks that SummonSpiritGet has set for an entry, so that limited spirits and their
 * pieces can be told apart.
 */
import { Image, type Node, registered } from "#engine";
import { toggle } from "#uikit";
import { isPieces, type RevealEntry } from "./spirit-reveal";
import { SummonSpiritGet } from "./summon-spirit-get";

/** The same from the limited pool, which also gives pieces of its spirit. */
@registered("game.ui.summon.SummonSpiritGetLimit")
export class SummonSpiritGetLimit extends SummonSpiritGet {
  protected override updateInfos(entry: RevealEntry): void {
    super.updateInfos(entry);
    const config = this.currentCfg;
    if (!config?.data) return;
    const isLimited = config.data.IsLimited === 1;
    // A limited spirit with trans set shows both limit and limitPiece but not getSpirit. Any other
    // spirit with trans keeps getSpirit, and bare pieces never show limit.
    const bringsPieces = isPieces(entry) || (isLimited && entry.trans);
    toggle(this.limit, isLimited && !isPieces(entry));
    toggle(this.limitPiece, bringsPieces);
    toggle(this.getSpirit, !bringsPieces);
  }

  protected override piecesPicture({ id }: RevealEntry): Node {
    const piece = new Image(`assets/spirits/limit_summon/limit_summon_piece${id}.png`);
    return Object.assign(piece, { x: -20, y: 140, scaleX: 2, scaleY: 2 });
  }
}
