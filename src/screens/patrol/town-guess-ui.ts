/*
 * Lets the player choose one of three gestures by touch and sends the choice to the server as a
 * number from 1 to 3. Each gesture follows the finger on its own, and letting go at or above the
 * resting height plays it. The answer then opens the result panel through the callback given to
 * endsGame.
 */
import { type Component, Ease, registered, type TouchEvent, UIEvent } from "#engine";
import { ModalType, ResizeAlign, skinned } from "#framework";
import { type DseTownPatrolOpt, MsgHead } from "#protocol";
import { TownPatrol } from "#protocol/requests/patrol";
import { send } from "#runtime";
import { Panel } from "#uikit";
import { endsGame, handOver, patrolLevel } from "./board";
import { showGift } from "./town-achieve-item";

/** Rock, paper and scissors: a gesture is tapped or thrown upwards. */
@registered("game.ui.town.TownGuessUI")
export class TownGuessUI extends skinned(Panel, "ui_town_guess") {
  private restY = 0;

  constructor() {
    super();
    this.SetValues({ alignType: ResizeAlign.CENTER, modalType: ModalType.Block });
    this.resGroupArr = ["ui_town_guess"];
  }

  override OnLoad(): void {
    super.OnLoad();
    // Read once and kept, so a gesture left out of place can't become the new resting height when
    // the panel loads again. All three share the rock's height.
    this.restY ||= this.rock.y;
    const gestures = [
      { part: this.rock, picture: "rock", name: "石头" },
      { part: this.cloth, picture: "cloth", name: "布" },
      { part: this.scissors, picture: "scissors", name: "剪刀" },
    ];
    for (const [i, { part, picture, name }] of gestures.entries()) {
      part.gesture.source = `assets/ui/town_guess/${picture}.png`;
      part.gestureName.text = name;
      part.y = this.restY;
      this.follow(part, i + 1);
    }
    showGift([this.gift_0, this.gift_1, this.gift_2], patrolLevel()?.MorraGift[0] ?? 0);
  }

  /** The gesture goes up and down with the finger. Let go below its place, it comes back. */
  private follow(part: Component, number: number): void {
    // The distance from the part's y to the finger, or null while nothing is held. Touched at 900
    // with the part at 600 it is 300, so a finger at 850 puts the part at 550.
    let grip: number | null = null;
    const letGo = () => {
      if (grip === null) return;
      grip = null;
      // A plain tap leaves y equal to restY, which counts as a throw, too.
      if (part.y <= this.restY) this.play(number);
      this.tween(part).to({ y: this.restY }, 150, Ease.quadOut);
    };
    this.listenTo(part, UIEvent.TouchBegin, ({ stageY }: TouchEvent) => {
      grip = stageY - part.y;
    });
    this.listenTo(part, UIEvent.TouchMove, ({ stageY }: TouchEvent) => {
      if (grip !== null) part.y = stageY - grip;
    });
    this.listenTo(part, UIEvent.TouchEnd, letGo);
    this.listenTo(part, UIEvent.ReleaseOutside, letGo);
  }

  private play(param: number): void {
    const duel = (data: DseTownPatrolOpt) => handOver(this, "game.ui.town.TownGuessResultUI", { data });
    send(MsgHead.DceTownPatrolOpt, { type: TownPatrol.Guess, param }, endsGame(this, duel));
  }
}
