import { Group, registered } from "#engine";
import { audio, DragonBones, ModalType, skinned } from "#framework";
import { MsgHead } from "#protocol";
import { TownPatrol } from "#protocol/requests/patrol";
import { Game, openPanel } from "#runtime";
import { EffectPlayer, FullPanel } from "#uikit";
import { townBoard } from "./board";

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
    const { type, movelist = [] } = Game.GameData.getValue(MsgHead.DseTownPatrolOpt) ?? {};
    const isTen = type === TownPatrol.RollTen;
    const thrown = isTen ? movelist.filter(({ costspell }) => costspell) : movelist.slice(0, 1);
    if (!thrown.length) {
      townBoard().enableBtn(true);
      this.Release();
      return;
    }
    audio.play(audio.AudioEnum.effect, "dice.mp3");
    const ended = isTen ? this.sumUp : this.walk;
    for (const [i, { slatenum }] of thrown.entries()) {
      const isLast = i === thrown.length - 1;
      new EffectPlayer(this, this.place(i, thrown.length), DICE).playOnce(
        String(slatenum),
        isLast ? () => ended.call(this) : undefined,
      );
    }
    this.townSteps.text = String(thrown[0].slatenum);
  }

  /** Rows of three, the last one in the middle. */
  private place(i: number, count: number): Group {
    const row = Math.floor(i / COLUMNS);
    const inRow = Math.min(COLUMNS, count - row * COLUMNS);
    const place = new Group();
    place.x = ((i % COLUMNS) - (inRow - 1) / 2) * GAP;
    place.y = (row - (Math.ceil(count / COLUMNS) - 1) / 2) * GAP;
    this.diceGroup.addChild(place);
    this.own(() => place.destroy(), place);
    return place;
  }

  private walk(): void {
    this.tween(this.stepsGroup).to({ alpha: 1 }, 300);
    this.after(800, () => {
      this.Release();
      townBoard().moveForward();
    });
  }

  private sumUp(): void {
    this.after(300, () => {
      this.Release();
      openPanel("game.ui.town.TownRewards");
    });
  }
}
