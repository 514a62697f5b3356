/*
 * Shows what an event paid, or the sum of ten throws. OnLoad takes the event from data if there is
 * one, and otherwise the board's last answer if that was a throw of ten. Both ways set the skin
 * state and their own figures first and end in showRewards, which reads that state and picks the
 * single prize or a list. sumMoves does the counting for ten throws and needs no panel.
 */
import { registered, UIEvent } from "#engine";
import { DragonBones, HTMLParser, skinned, UIValueType } from "#framework";
import type { DseTownPatrolOpt, TownPatrolOneMove } from "#protocol";
import { TownEvent, TownPatrol } from "#protocol/requests/patrol";
import { Buff, Drop, type DropDescriptor, DropType } from "#rules";
import { floatText, text } from "#runtime";
import { CONGRATULATIONS, congratulate, Dialog, DropItemList, DropLayout } from "#uikit";
import { townBoard } from "./board";

/** More than these need a grid. */
const ONE_ROW = 4;

/** What a single event paid. */
export enum RewardKind {
  Morra = 0,
  Field = 1,
  Gift = 2,
  Reward = 3,
  Moles = 5,
}
const states = {
  [RewardKind.Morra]: "morra",
  [RewardKind.Field]: "field",
  [RewardKind.Gift]: "gift",
  [RewardKind.Reward]: "reward",
  [RewardKind.Moles]: "moles",
} as const;

/** The kind, the rewards, and what the kind has to tell besides. */
export type TownRewardsData = [kind: RewardKind, rewards: readonly DropDescriptor[], extra?: readonly number[]];

/** What the moves of ten throws did. */
export function sumMoves(moves: readonly TownPatrolOneMove[]) {
  // Without guessres the result of a guess doesn't matter. The check is against undefined because
  // 0, a draw, is a result to filter by.
  const count = (event: TownEvent, guessres?: number) =>
    moves.filter((move) => move.eventtype === event && (guessres === undefined || move.guessres === guessres)).length;
  // Two moves of OneStep and three of TwoSteps make 2 + 2 * 3 = 8 extra steps. The guesses come as
  // won, drawn, lost, and showTen passes them to its text in that order.
  return {
    steps: moves.reduce((sum, { slatenum }) => sum + slatenum, 0),
    extraSteps: count(TownEvent.OneStep) + 2 * count(TownEvent.TwoSteps),
    guesses: [1, 0, -1].map((result) => count(TownEvent.Morra, result)),
    rewards: count(TownEvent.Reward),
    gifts: count(TownEvent.Gift),
    fields: count(TownEvent.Field),
  };
}

/** What an event of the town brought, or ten throws at once. */
@registered("game.ui.town.TownRewards")
export class TownRewards extends skinned(Dialog, "ui_town_gift") {
  declare data: TownRewardsData | null;
  constructor() {
    super();
    this.resGroupArr = DragonBones.getLoadResGroup(CONGRATULATIONS);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnClose0, this.Release);

    const data = this.data;
    const answer = townBoard().patrolInfo;
    if (data) this.showEvent(...data);
    else if (answer?.type === TownPatrol.RollTen) this.showTen(answer);
    this.SetValue(UIValueType.data, null);
  }

  /**
   * What extra holds depends on the kind: one result for Morra, four numbers for Field, best
   * before score for Moles. Gift and Reward read nothing from it.
   */
  private showEvent(kind: RewardKind, rewards: readonly DropDescriptor[], extra: readonly number[] = []): void {
    this.state = states[kind];
    if (kind === RewardKind.Morra) {
      const [result] = extra;
      this.guess_victory.visible = result === 1;
      this.guess_even.visible = result === 0;
      this.guess_lose.visible = result === -1;
    } else if (kind === RewardKind.Field) {
      const [time, traps, left, found] = extra;
      this.time.text = `${time}s`;
      this.killcount.text = String(traps);
      this.remaindland.text = String(left);
      this.giftCount.text = String(found);
    } else if (kind === RewardKind.Moles) {
      const [best, score] = extra;
      this.hisroryScore.text = String(best);
      this.currentScore.text = String(score);
      // An equal score counts as the highest too, but 0 against 0 doesn't.
      this.highestScore.visible = score >= best && score > 0;
    }
    this.showRewards(rewards);
  }

  private showTen({ movelist, optiondroplist, patrolinfo }: DseTownPatrolOpt): void {
    this.state = "ten";
    const board = townBoard();
    const laps = patrolinfo?.circlereward ?? 0;
    const sums = sumMoves(movelist);
    // Laps are counted against the board's own number: 7 in the answer and 5 on the board show 2.
    // A missing patrolinfo counts as 0, and the floor keeps that from showing a negative number.
    this.lapCounts.text = String(Math.max(0, laps - board.circleTimes));
    this.stepCounts.text = String(sums.steps);
    this.extraSteps.text = String(sums.extraSteps);
    this.damo.text = String(sums.rewards);
    this.randomGift.text = String(sums.gifts);
    this.landCover.text = String(sums.fields);
    this.guessResults.runs = HTMLParser.parse(text("town.guessResult", ...sums.guesses));
    this.showRewards(Drop.getDropDataList(optiondroplist));
    // nobody has walked: the road changes under the runner
    board.enableBtn(true);
  }

  /**
   * Call it after the state and guess_lose are set, since a lost guess with rewards gets no
   * congratulations.
   */
  private showRewards(rewards: readonly DropDescriptor[]): void {
    this.nogift.visible = !rewards.length;
    // nothing shines over a loss: somebody looks in
    this.host.visible = !rewards.length || (this.state === "morra" && this.guess_lose.visible);
    if (!this.host.visible) this.congratulationGroup.setChildIndex(congratulate(this, this.congratulationGroup), 1);
    this.prize.visible = rewards.length === 1;
    if (rewards.length === 1) this.prizeItem.SetData(rewards[0]);
    else this.listRewards(rewards);
    for (const { type, id } of rewards) {
      const bonus = type === DropType.Spirit && Buff.getNewSpiritBuffInfo(id);
      if (bonus) floatText(bonus);
    }
  }

  private listRewards(rewards: readonly DropDescriptor[]): void {
    const list = new DropItemList();
    list.refreshData(rewards, rewards.length > ONE_ROW ? DropLayout.LowGrid : DropLayout.StillRow);
    list.centerX = list.centerY = 0;
    this.itemGroup.addChild(list);
    this.own(() => list.Release());
    list.validateNow();
    const distance = list.maxScrollV;
    if (distance > 0) {
      // The distance is also the duration: 300 to scroll take 300 ms, after a pause of 800.
      this.tween(list).wait(800).to({ scrollV: distance }, distance);
      // An empty tween with override takes the place of the running one, so scrolling by hand
      // isn't pulled on.
      this.listenTo(list, UIEvent.ScrollStart, () => this.tween(list, { override: true }));
    }
  }
}
