/*
 * Shows the guilds' hunting event in three tabs and lets the player claim rewards for tasks.
 * OnLoad sets up lists and listeners and then asks for the state; answered stores the reply and
 * sorts the tasks, progressed changes single tasks in between, and both end in draw. The draw
 * method fills ranking and tasks from news and known alone, so it can run before the first answer.
 */
import { registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, type DseGuildEarthBossWar, type DseUpdateGuildEarthBossWarInfo, MsgHead } from "#protocol";
import { Refusal, TaskState } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { HuntingTimeOpt } from "#protocol/requests/world-map";
import { Drop, Guild } from "#rules";
import { floatError, Game, openPanel, refused, send, text } from "#runtime";
import { Button, CommonTop, countDown, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused } from "../reward-row";
import { GuildRow, type HuntingTask, PlaceRow, TaskRow } from "./hunting-time-rows";

/** Its days come as a window of their own. */
const HUNTING_TIME = 100040001;
/** What can be claimed comes first, what was claimed last. */
const ORDER = [TaskState.Done, TaskState.Running, TaskState.Claimed];

/** The guilds' hunting week: what places bring, who leads, and what each hunter may reach. */
@registered("game.ui.activity.huntingTime.HuntingTimeUI")
export class HuntingTimeUI extends skinned(FullPanel, "ui_hunting_time_main") {
  private tab = 0;
  /**
   * Undefined until the first answer, which tells "not known yet" from "nobody is ranked".
   */
  private news: DseGuildEarthBossWar | undefined;
  private known: HuntingTask[] = [];

  /**
   * Without a guild the panel isn't loaded at all; the player gets the error for a missing guild
   * instead.
   */
  override Load(): void {
    if (Guild.isGuild()) super.Load();
    else floatError(Refusal.NotInGuild);
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.HuntingTime);
    this.shine.play();
    // Clears what an earlier visit left, since tabButtons and draw may show it before the new
    // answer is in.
    this.news = undefined;
    this.known = [];
    this.dotAchievement.visible = false;
    this.labelMyRank.text = this.labelGuildScore.text = "";
    const places = Game.ConfigData.getTableArray(CfgHead.hunting_time_rank_reward);
    // The prize on display is the first item in the gift of the first row.
    this.prizeItem.SetData(Drop.getGiftDropItem(places[0]?.gift)[0]);
    this.listRows(this.placeRows, PlaceRow);
    this.listRows(this.rankRows, GuildRow);
    this.listRows(this.taskRows, TaskRow, { btnGoto: this.goTo, btnGet: this.claim });
    this.placeRows.items = [...places];
    this.tabButtons([this.guild_rank, this.ranking_reward, this.hunting_achievement], this.showTab);
    const window = Game.GameData.getValue(MsgHead.DsePushTblOpt)?.datalist.find(({ id }) => id === HUNTING_TIME);
    // If the event has no window in the pushed table, the end counts as 0.
    const end = Number.parseInt(window?.endTime ?? "0", 10);
    countDown(this.labelRemainingTime, end, undefined, (left) =>
      text("activity.huntingTimeRemaining", Dates.Format2(left)),
    );
    this.listen(MsgHead.DseGuildEarthBossWar, this.answered);
    this.listen(MsgHead.DseUpdateGuildEarthBossWarInfo, this.progressed);
    // Closes the panel when the player turns out to have no guild any more.
    this.listen(MsgHead.DseGuildData, () => Guild.isGuild() || this.Release());
    this.onTap(this.btnGuild, () => openPanel("game.ui.guild.GuildMain"));
    this.onTap(this.btnHelp, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [12] }));
    // Asked last, when the listeners for the answer are in place.
    this.ask();
  }

  private ask(): void {
    send(MsgHead.DceGuildEarthBossWar, { type: HuntingTimeOpt.State });
  }

  private showTab(tab: number): void {
    this.tab = tab;
    // A page belongs to the tab with the same number, so the order of this array counts.
    for (const [place, page] of [this.places, this.ranking, this.tasks].entries()) {
      page.visible = place === tab;
      page.scrollV = 0;
    }
    // Needed on each change of tab, since the note about an empty ranking depends on it.
    this.draw();
  }

  private draw(): void {
    const { ranklist = [], selfrank = 0 } = this.news?.ranklist ?? {};
    // The own guild is recognised by its place, as selfrank is all that the answer says about it.
    this.rankRows.items = ranklist.map((guild) => ({ guild, isOwn: guild.rank === selfrank }));
    this.taskRows.items = [...this.known];
    // Held back until an answer has come, so the note doesn't flash up while the ranking is still
    // on its way.
    this.labelNoRank.visible = this.tab === 1 && !!this.news && !ranklist.length;
  }

  private answered(news: DseGuildEarthBossWar): void {
    // A refusal leaves the data shown so far untouched.
    if (refused(news.res)) return;
    this.news = news;
    showGained(news.awardlist);
    // Tasks without a row in the table are dropped here, so that rows and sorting can rely on one.
    this.known = news.tasklist.flatMap((record) => {
      const row = Game.ConfigData.getValue(CfgHead.hunting_time_task, record.taskid);
      return row ? [{ record, row }] : [];
    });
    const order = ({ record }: HuntingTask) => ORDER.indexOf(record.state);
    // By state first, then by Rank: a finished task of Rank 9 stands above a running one of Rank
    // 1. A state missing from ORDER would get -1 and come first.
    this.known.sort((a, b) => order(a) - order(b) || a.row.Rank - b.row.Rank);
    this.dotAchievement.visible = this.known.some(({ record }) => record.state === TaskState.Done);
    // A missing ranking and a place of 0 both read as not ranked.
    const place = news.ranklist?.selfrank ?? 0;
    this.labelMyRank.text = place > 0 ? text("activity.huntingTimeMyRank", place) : text("activity.huntingTimeNoRank");
    this.labelGuildScore.text = text("activity.huntingTimeGuildScore", news.score);
    this.draw();
  }

  /** The order stays until the next answer. */
  private progressed({ taskid, param }: DseUpdateGuildEarthBossWarInfo): void {
    const task = this.known.find(({ record }) => record.taskid === taskid);
    // News may concern a task that isn't known, for instance before the first answer.
    if (!task) return;
    const { record, row } = task;
    record.param = param;
    // The message carries no state, so it is derived: with a Count of 10, a running task is done
    // at a param of 10 or more. A claimed one stays claimed.
    if (record.state === TaskState.Running && param >= row.Count) record.state = TaskState.Done;
    this.draw();
  }

  private goTo({ row }: HuntingTask): void {
    // A task without Jumpto leads nowhere, and the tap does nothing.
    const [panel, tab] = row.Jumpto ?? [];
    if (panel) Button.gotoPanel(panel, tab);
  }

  /**
   * The new state isn't guessed here: a successful claim is shown once answered receives the
   * reply, with the rewards in its awardlist.
   */
  private claim({ record }: HuntingTask): void {
    send(
      MsgHead.DceGuildEarthBossWar,
      { type: HuntingTimeOpt.Claim, param: record.taskid },
      askIfRefused(this, this.ask),
    );
  }
}
