/*
 * Shows the numbers of a throw as dice effects, all played at once, and then hands control on. A
 * tap leads on, or a short wait after the last die's effect: a single throw closes the panel and
 * lets the board walk, ten throws go to their rewards. The numbers come from the board's
 * patrolInfo, so that has to be set before this panel loads.
 */
import { Group, registered } from "#engine";
import { DragonBones, ModalType, skinned } from "#framework";
import { TownPatrol } from "#protocol/requests/patrol";
import { EffectPlayer, FullPanel, playSound } from "#uikit";
import { handOver, townBoard } from "./board";

const DICE = "ui_effect_dice";
const COLUMNS = 3;
const GAP = 200;

/** The dice roll: one before the runner walks, or up to ten before their summary. */
@registered("game.ui.town.TownDiceUI")
export class TownDiceUI extends skinned(FullPanel, "ui_town_dice") {
  constructor() {
    super();
    this.SetValues({ modalType: ModalType.Block, fadeInEffect: null });
    this.resGroupArr = DragonBones.getLoadResGroup(DICE);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.stepsGroup.alpha = 0;
    const { type, movelist = [] } = townBoard().patrolInfo ?? {};
    const isTen = type === TownPatrol.RollTen;
    // Of ten throws, moves without a costspell get no die; a single throw shows just its first
    // move.
    const thrown = isTen ? movelist.filter(({ costspell }) => costspell) : movelist.slice(0, 1);
    if (!thrown.length) {
      this.Release();
      if (isTen) townBoard().enableBtn(true);
      else townBoard().moveForward();
      return;
    }
    playSound("dice.mp3");
    const goOn = isTen ? this.sumUp : this.walk;
    this.onTap(this, goOn);
    const ended = () => {
      if (!isTen) this.tween(this.stepsGroup).to({ alpha: 1 }, 200);
      this.after(isTen ? 300 : 500, goOn);
    };
    for (const [i, { slatenum }] of thrown.entries()) {
      const isLast = i === thrown.length - 1;
      const die = new EffectPlayer(this, this.place(i, thrown.length), DICE);
      die.playOnce(String(slatenum), isLast ? ended : undefined);
    }
    this.townSteps.text = String(thrown[0].slatenum);
  }

  /** Rows of three, the last one in the middle. */
  private place(i: number, count: number): Group {
    const row = Math.floor(i / COLUMNS);
    const inRow = Math.min(COLUMNS, count - row * COLUMNS);
    const place = new Group();
    // Both axes are centred on 0. Ten dice make four rows, at y -300, -100, 100 and 300; the tenth
    // die is alone in its row, so inRow is 1 and its x is 0.
    place.x = ((i % COLUMNS) - (inRow - 1) / 2) * GAP;
    place.y = (row - (Math.ceil(count / COLUMNS) - 1) / 2) * GAP;
    this.diceGroup.addChild(place);
    this.own(() => place.destroy(), place);
    return place;
  }

  private walk(): void {
    this.Release();
    townBoard().moveForward();
  }

  private sumUp(): void {
    handOver(this, "game.ui.town.TownRewards");
  }
}
