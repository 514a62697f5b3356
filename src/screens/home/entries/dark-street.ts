import { registered } from "#engine";
import { State } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { Entry } from "../entry";

/** How dark the street lies by the lamps that a new player has lit, and the chapters of the tutorial that light them. */
const DARKNESS = [1, 0.7, 0.4, 0];
const LIT_IN = [8, 12, 16];
/** The fight of such a chapter is won by then. */
const WON = 4;

/** The street on the night after the lamps went out: it lies over the lit one and fades with each lamp. */
@registered("game.ui.mainFace.DarkStreet")
export class DarkStreet extends Entry {
  OnLoad(): void {
    // who comes back from a fight sees it lift
    this.mainFace.darkness.alpha ||= darkness();
    this.drawOn(this.draw, MsgHead.DseTutorialOpt);
  }

  private draw(): void {
    const street = this.mainFace.darkness;
    const alpha = darkness();
    if (alpha) street.source = "assets/ui/mian/home_dark.jpg";
    this.tween(street).wait(500).to({ alpha }, 1500);
  }
}

function darkness(): number {
  const { chapter = 0, step = 0 } = Game.GameData.getValue(MsgHead.DseTutorialOpt) ?? {};
  if (!State.Guide.IsNewPlayer2 || !chapter) return 0;
  return DARKNESS[LIT_IN.filter((lit) => chapter > lit || (chapter === lit && step >= WON)).length];
}
