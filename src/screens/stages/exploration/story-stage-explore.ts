/*
 * Shows a running exploration: totals, bonuses, troop and finds. Opening it asks the server for
 * the state; an accepted reply goes through answered, which stores it here and in StoryStage,
 * where the quick and troop dialogs read it, and redraws the panel. Between replies a timer lets
 * count carry the totals on from the last reply. Collecting, hurrying and assigning send requests
 * of the same kind, so their results come back through answered too.
 */
import { Ease, registered, skinned } from "#engine";
import { Dates, DragonBones, State, Strings } from "#framework";
import { CfgHead, type DseStageExplore, type ExploreData, MsgHead } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { Gate } from "#protocol/requests/options";
import { StageExplore } from "#protocol/requests/stages";
import { Drop, type DropDescriptor, DropType, StoryStage, User } from "#rules";
import { floatError, floatText, Game, openPanel, refused, send, text } from "#runtime";
import {
  announceView,
  BagManager,
  CommonTop,
  FullPanel,
  guideOpened,
  levelGuide,
  sendGuided,
  TipController,
  TopCommonId,
} from "#uikit";
import { askEachDay } from "../../each-day";
import { GetEnterDetailByID, GetEnterInfoByID } from "../../feature-gate";
import { ExploreTalkItem } from "./explore-talk-item";

const WALK = { x: 360, y: 326 };
const TEAM = { closed: 216, open: 434 };

/** Ten-thousandths as a percentage with one decimal, rounded down. */
const percent = (share: number) => `${Math.floor(share / 10) / 10}%`;

/** A troop explores the last stage that was passed, while the player does other things. */
@registered("game.ui.missionStage.StoryStageExplore")
export class StoryStageExplore extends skinned(FullPanel, "ui_story_stage_explore") {
  /** When the totals were told. */
  private lastUpdateTime = 0;
  /**
   * Undefined until the first reply, so opening the panel doesn't announce the troop as changed.
   */
  private lastExploreSpirits: number[] | undefined;
  private exploreData: ExploreData | undefined;

  private get slots() {
    return Array.from({ length: 15 }, (_, i) => this[`spirit${i}` as "spirit0"]);
  }

  override OnLoad(): void {
    super.OnLoad();
    // A reopened panel must not count on from an old reply.
    this.exploreData = this.lastExploreSpirits = undefined;
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.MISSION_DISCOVER);
    const stage = Game.ConfigData.getValue(CfgHead.stage_data, StoryStage.Instance.LastStage ?? 0);
    this.exploreStage.text = stage?.name_l ?? "";
    // The digits above the last four are the chapter: 10203 gives 1, and so does the 10101 used
    // when there is no stage.
    const chapter = Math.floor((stage?.id ?? 10101) / 10000);
    this.placePic.source = Game.ConfigData.getValue(CfgHead.area_data, chapter)?.icon ?? "";

    this.onTap(this.btnGet, this.collect);
    this.onTap(this.btnGetMore, this.openQuick);
    this.onTap(this.btnUp, () => this.openTeam(false));
    this.onTap(this.btnDown, () => this.openTeam(true));
    TipController.AddTo(this, this.rewardInformation, this.compTip);
    // Places are numbered from 1 in requests and in the level table, the slots from 0.
    for (const [i, slot] of this.slots.entries()) this.onTap(slot, () => this.chooseFor(i + 1));
    this.listRows(this.talkList, ExploreTalkItem);
    this.btnUp.visible = false;
    this.btnDown.visible = this.groupEvent.visible = true;
    this.groupTeam.height = TEAM.closed;

    this.walk();
    this.listen(MsgHead.DseStageExplore, this.answered);
    askEachDay(this, () => send(MsgHead.DceStageExplore, { type: StageExplore.State }));
    this.every(250, this.count);
    this.guide();
  }

  /** The white wolf leads the troop through the picture. */
  private walk(): void {
    const light = this.moving("ui_effect_stage_explore", "normal");
    const wolf = this.moving("ui_boss_bailang_qingren", "run_br");
    // The bounce ends at the height it starts from, the y of WALK, so the loop has no jump.
    this.tween(wolf, { loop: true }).to({ y: 319 }, 150).to({ y: 326 }, 350);
    this.groupWalk.addChild(light);
    this.groupWalk.addChild(wolf);
  }

  private moving(name: string, animation: string): DragonBones {
    const figure = new DragonBones();
    figure.touchEnabled = figure.touchChildren = false;
    Object.assign(figure, WALK);
    figure.Load(name, 1, () => figure.play(animation, 0));
    // The figure is released together with the panel.
    this.own(() => figure.Release());
    return figure;
  }

  private answered({ res, type, info, droplist }: DseStageExplore): void {
    // A refused or empty reply leaves the old state and totals standing.
    if (refused(res) || !info) return;
    this.exploreData = StoryStage.Instance.ExploreData = info;
    // count measures its steps from here, so the time must be set together with the totals.
    this.lastUpdateTime = Dates.GetServerTime();
    this.normalReward.text = text("missionStage.discover_desc", info.goldonce, info.exponce);
    this.numberBox.text = String(info.rewardlist.length);
    // 1234 becomes 123 and then 12.3.
    this.rewardBuff.text = text("missionStage.exploreTeamBuff", Math.floor(info.baserewardadd / 10) / 10);
    this.labelVipExp.text = percent(info.vipexpadd);
    this.labelVipGold.text = percent(info.vipgoldadd);
    this.labelStudyExp.text = percent(info.institueexpadd);
    this.labelStudyGold.text = percent(info.instituegoldadd);
    this.dotGetMore.visible = GetEnterInfoByID(Gate.QuickExploration) && info.freetimes > 0;
    this.drawTroop(info.explorespirits);
    this.drawTalk(info);
    this.count();
    // Collecting and hurrying bring rewards to show; a state or an assignment just redraws.
    const isGain = type === StageExplore.Collect || type === StageExplore.Hurry;
    if (isGain) BagManager.OpenMultipleRewards(Drop.getDropDataList(droplist));
  }

  /** Between the answers the totals go on step by step. */
  private count(): void {
    const data = this.exploreData;
    if (!data) return;
    const [now, start, end] = [Dates.GetServerTime(), Number(data.starttime), Number(data.maxendtime)];
    // The end caps the growth, and the outer max keeps the steps from going negative when the
    // reply came after the end. With a reply at 1000, an end at 1050, an interval of 20 and now at
    // 1100, until is 1050 and 2 steps are added.
    const until = Math.max(this.lastUpdateTime, Math.min(now, end));
    // An interval of 0 can't be divided by, so it adds no steps.
    const steps = data.interval > 0 ? Math.floor((until - this.lastUpdateTime) / data.interval) : 0;
    const [gold, exp] = [data.totalgold + steps * data.goldonce, data.totalexp + steps * data.exponce];
    this.numberMoney.text = String(gold);
    this.numberExp.text = String(exp);
    // The button looks primary as soon as there is something to collect, while the dot waits for
    // the full time.
    this.btnGet.skinName = gold || exp || data.rewardlist.length ? "btn_primary" : "btn_secondary";
    const isFull = now >= end;
    this.dotGet.visible = isFull;
    this.exploreTime.text = isFull
      ? text("missionStage.exploreFinished")
      : text("missionStage.exploreTime", Dates.Format1(now - start));
  }

  private drawTroop(troop: number[]): void {
    const before = this.lastExploreSpirits;
    // Compared place by place, so a swap of two spirits counts as a change too.
    if (before && troop.some((tid, i) => before[i] !== tid)) floatText(text("missionStage.exploreInLine"));
    this.lastExploreSpirits = [...troop];
    for (const [i, slot] of this.slots.entries()) {
      // Places beyond the end of the reply's list keep the look they have.
      if (i >= troop.length) return;
      // A place without a row in the table stays locked at any level.
      const needed = Game.ConfigData.getValue(CfgHead.explore_level_limit, i + 1)?.levelLimit ?? Number.MAX_VALUE;
      const tid = troop[i];
      const isOpen = User.User().info.level >= needed;
      slot.state = !isOpen ? "locked" : tid > 0 ? "filled" : "empty";
      slot.touchChildren = false;
      if (slot.state === "filled") slot.head.SetData(Drop.getDropItem(DropType.Spirit, tid, 0, false));
    }
  }

  private drawTalk({ rewardlist }: ExploreData): void {
    // Newest first; toSorted leaves the reply's own list in its order.
    const events = rewardlist.toSorted((a, b) => Number(b.gettime) - Number(a.gettime));
    this.talkList.items = events.flatMap(({ gettime, reward, spiritid, eventid }) => {
      const row = Game.ConfigData.getValue(CfgHead.explore_talk_data, eventid);
      // A find without a talk row or a reward gives no line at all.
      if (!row || !reward) return [];
      const found: DropDescriptor = Drop.getDropItem(reward.type, reward.index, reward.amount);
      const finder = spiritid > 0 ? Game.ConfigData.getValue(CfgHead.spirits_data, spiritid)?.Name_l : undefined;
      // Seconds become milliseconds; the first 8 characters are the local time as HH:MM:SS.
      const time = new Date(Number(gettime) * 1000).toTimeString().slice(0, 8);
      const name = finder ?? text("missionStage.exploreDefaultName");
      // Padding keeps six digits: 0xff becomes #0000ff, not #ff.
      const color = `#${(found.nameColor ?? 0).toString(16).padStart(6, "0")}`;
      return Strings.Format(row.talk_l, time, name, color, found.name);
    });
    this.noTalk.visible = !this.talkList.items.length;
    this.talkScroller.scrollV = 0;
  }

  private collect(): void {
    sendGuided(this, MsgHead.DceStageExplore, { type: StageExplore.Collect });
    levelGuide()?.setCover(false);
  }

  private openQuick(): void {
    if (GetEnterDetailByID(Gate.QuickExploration)) openPanel("game.ui.missionStage.StoryStageExploreQuick");
  }

  private openTeam(open: boolean): void {
    // Both arrows stay hidden while the height moves, so a second tap can't start the opposite
    // way; the call at the end shows the one that fits.
    this.btnUp.visible = this.btnDown.visible = false;
    // The events are hidden before the team grows, and come back after it has shrunk.
    if (open) this.groupEvent.visible = false;
    this.tween(this.groupTeam, { override: true })
      .to({ height: open ? TEAM.open : TEAM.closed }, 300, Ease.sineOut)
      .call(() => {
        this.btnUp.visible = open;
        this.btnDown.visible = this.groupEvent.visible = !open;
      });
  }

  private chooseFor(slot: number): void {
    // The state was set by drawTroop, so a level gained since the last reply doesn't open a place
    // yet.
    if (this.slots[slot - 1].state !== "locked") {
      openPanel("game.ui.missionStage.StoryStageExploreTroop", { panelType: [slot] });
      return;
    }
    const needed = Game.ConfigData.getValue(CfgHead.explore_level_limit, slot)?.levelLimit;
    floatError(Notice.PlaceOpensAtLevel, undefined, undefined, [needed]);
  }

  private guide(): void {
    if (State.Guide.IsLevelGuide) this.after(0, () => announceView(this));
    this.after(100, () => guideOpened(this));
  }
}
