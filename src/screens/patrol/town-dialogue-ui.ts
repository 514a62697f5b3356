/*
 * Opens a talk with two sides and leads from it into the event of the throw's first move. The
 * stranger slides in on load, the first tap brings the player's answer, and the second starts the
 * event. Games and prizes are opened through handOver, which closes this panel once the next is
 * open, while an event that leads on gives the play straight back to the board.
 */
import { Ease, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type TownPatrolOneMove } from "#protocol";
import { TownEvent } from "#protocol/requests/patrol";
import { Drop, User } from "#rules";
import { Game } from "#runtime";
import { FullPanel, playSound } from "#uikit";
import { handOver, townBoard } from "./board";
import { RewardKind, type TownRewardsData } from "./town-rewards";

const SLIDE_MS = 300;
/** The player, by the suit. */
const figures: Record<number, string> = { 1: "town_character", 2: "town_character_sum", 3: "town_character_girl" };

/** Somebody on the road has a word with the player; after the answer the event begins. */
@registered("game.ui.town.TownDialogueUI")
export class TownDialogueUI extends skinned(FullPanel, "ui_town_dialogue") {
  declare data: TownPatrolOneMove[] | null;
  private moves: TownPatrolOneMove[] = [];
  private isAnswered = false;

  constructor() {
    super();
    this.SetValues({ fadeInEffect: null });
    this.resGroupArr = [];
  }

  override OnLoad(): void {
    super.OnLoad();
    // The list is copied, and is empty when the panel is opened without data; the texts then stay
    // blank.
    this.moves = [...(this.data ?? [])];
    this.isAnswered = false;
    const event = Game.ConfigData.getValue(CfgHead.patrol_event, this.moves[0]?.eventtype ?? 0);
    const { name, usedsuitid } = User.User().info;
    this.speaker.source = event?.Speaker ? `assets/stage/${event.Speaker}.png` : null;
    this.targetImg.source = event ? `assets/ui/town/${event.Icon}.png` : null;
    this.targetName.text = event?.IncidentName_l ?? "";
    this.targetContent.text = event?.Remarks_l ?? "";
    this.ownName.text = name;
    this.ownContent.text = event?.Remarks2_l ?? "";
    const figure = figures[usedsuitid] ?? figures[1];
    this.roleImg.source = `assets/ui/town/${figure}.png`;
    if (event?.id === TownEvent.Morra) playSound("town_morra.mp3");

    this.rightGroup.x = 720;
    this.leftGroup.x = -720;
    this.tween(this.rightGroup).to({ x: 0 }, SLIDE_MS, Ease.quadOut);
    this.onTap(this, this.goOn);
  }

  private goOn(): void {
    // The second tap doesn't wait for the slide to end, so a quick player can skip it.
    if (this.isAnswered) {
      this.begin();
      return;
    }
    this.isAnswered = true;
    this.tween(this.leftGroup).to({ x: 0 }, SLIDE_MS, Ease.quadOut);
  }

  private begin(): void {
    const [move] = this.moves;
    const reward = (kind: RewardKind) => {
      // Just the first drop is passed on, even if the move brought more.
      const data: TownRewardsData = [kind, Drop.getDropDataList(move.droplist).slice(0, 1)];
      handOver(this, "game.ui.town.TownRewards", { data });
    };
    // Without a move the event is undefined and the last branch is taken: the panel closes and the
    // board walks on.
    const event = move?.eventtype;
    if (event === TownEvent.Morra) handOver(this, "game.ui.town.TownGuessUI");
    else if (event === TownEvent.Reward) reward(RewardKind.Reward);
    else if (event === TownEvent.Field) handOver(this, "game.ui.town.TownTurnupUI", { data: this.moves });
    else if (event === TownEvent.Gift) reward(RewardKind.Gift);
    else if (event === TownEvent.Moles) handOver(this, "game.ui.town.TownHamsterUI");
    // an event that leads on
    else {
      this.Release();
      townBoard().moveForward(true);
    }
  }
}
