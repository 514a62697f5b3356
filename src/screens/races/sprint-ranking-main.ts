/*
 * Shows one race at a time, picked by the tab number that the opener passes in. On opening, the
 * panel is dressed from the race's config row, the place rewards come from tables, and then the
 * server is asked for the standings. Board, point rewards, red point and own result are drawn from
 * the stored answer, read through one getter that rejects news of another race. A claim goes out
 * under the same message head as the question, so both answers meet in one handler.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseOpenrank, MsgHead, type TableRow } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EventOpt } from "#protocol/requests/events";
import { Drop, User } from "#rules";
import { floatError, Game, openPanel, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { goTo } from "../go-to";
import { RankRow } from "../rank-row";
import { inOrder, type Reward, RewardRow, showPeriod } from "../reward-row";
import { allPlacesOf, PlaceRow } from "./ranking-rows";

const ARENA = 5;
const STARS = 7;
/** What each race ranks by, in the section `common` of the texts. */
const MEASURES = ["", "jifen", "starNum", "jifen", "level", "battle", "Refining", "star", "equip"];
/**
 * Read at kind - 1, so the order has to follow the race numbers: kind 5 (ARENA) finds
 * start_rank_arena_rank, kind 7 (STARS) start_rank_star_rank.
 */
const PLACES = [
  CfgHead.start_rank_spirits_rank,
  CfgHead.start_rank_stage_rank,
  CfgHead.start_rank_guildboss_rank,
  CfgHead.start_rank_level_rank,
  CfgHead.start_rank_arena_rank,
  CfgHead.start_rank_lianhua_rank,
  CfgHead.start_rank_star_rank,
  CfgHead.start_rank_equip_rank,
] as const;

/**
 * Kind 0 and kinds past the list give an empty string, so no text is looked up for them; kind 4
 * gives the text common.level.
 */
export const getStrByType = (kind: number) => (MEASURES[kind] ? text(`common.${MEASURES[kind]}`) : "");

/** Eight races for the top of a list. The opener says which. */
@registered("game.ui.activity.SprintRankingMain")
export class SprintRankingMain extends skinned(FullPanel, "ui_start_rank_main") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    this.redpoint.visible = false;
    this.explainBtn.visible = this.kind === STARS;
    this.shine.play();
    this.onTap(this.explainBtn, () => openPanel("game.ui.activity.SprintRankStarExplain"));
    this.listRows(this.players, RankRow);
    this.listRows(this.placeGifts, PlaceRow);
    this.listRows(this.pointGifts, RewardRow, { btnClaim: this.claim });
    // the last one may have been another race
    this.players.items = this.pointGifts.items = [];
    this.rankTxt.text = this.numberTxt.text = "";
    this.listen(MsgHead.DseOpenrank, this.answered);
    this.tabButtons([this.tab_0, this.tab_1, this.tab_2], this.showTab);
    const race = Game.ConfigData.getTableArray(CfgHead.start_rank_base).find(({ rankType }) => rankType === this.kind);
    // Without a config row the panel stays undressed and sends no request.
    if (!race) return;
    this.dress(race);
    this.placeGifts.items = allPlacesOf(Game.ConfigData.getTableArray(PLACES[this.kind - 1]));
    this.onReturn(this.ask);
    this.ask();
  }

  private ask(): void {
    send(MsgHead.DceOpenrank, { type: this.kind, opttype: EventOpt.State });
  }

  get kind(): number {
    return this.wantedTab;
  }

  private dress(race: TableRow<"start_rank_base">): void {
    this.ground.source = `assets/stage/${race.ground}.jpg`;
    this.host.source = `assets/spirits/half/half_${race.host}.png`;
    this.word.source = `assets/stage/${race.showPic}.png`;
    this.pattern.source = `assets/ui/kit/pattern_${race.motif}.png`;
    this.cornerLeft.source = this.cornerRight.source = `assets/ui/kit/corner_${race.motif}.png`;
    this.slogan.text = race.showLabel_l;
    this.foot.tint = colour(race.foot);
    for (const part of [this.sash, this.boardWood, this.cornerLeft, this.cornerRight]) part.tint = colour(race.sash);
    this.btnAct.label = race.goText;
    this.onTap(this.btnAct, () => goTo(race.go));
    // The prize on display is the first drop of the table's first row, so each table in PLACES
    // needs at least one row.
    const [best] = Drop.getGiftPorp(Game.ConfigData.getTableArray(PLACES[this.kind - 1])[0].gift);
    this.prizeItem.SetData(best);
    showPeriod(this, this.timeText, race.funGroup);
    endWithEvent(this, race.funGroup);
  }

  /** The last answer, if it was about this race. */
  private get news(): DseOpenrank | undefined {
    // The stored message may be about another race or carry an error code. Both count as no news,
    // so nothing is drawn from them.
    const news = Game.GameData.getValue(MsgHead.DseOpenrank);
    return news?.type === this.kind && !news.res ? news : undefined;
  }

  private showTab(tab: number): void {
    for (const [place, page] of [this.ranking, this.places, this.points].entries()) {
      page.visible = place === tab;
      page.scrollV = 0;
    }
    // Has to follow the loop, because it reads whether the ranking page is visible.
    this.showNobody();
  }

  private showNobody(): void {
    // Without news the length is undefined, which isn't 0, so the notice waits for an answer that
    // really brings an empty list.
    this.nobody.visible = this.ranking.visible && this.news?.ranklist?.ranklist.length === 0;
  }

  private answered({ res, type, opttype, reward }: DseOpenrank): void {
    if (res) {
      floatError(res, MsgHead.DsePlatActivity, type);
      // When the race is over the panel closes, except after a claim: then the player only gets
      // the message.
      if (res === Refusal.ActivityOver && opttype !== EventOpt.Claim) this.Release();
      return;
    }
    this.draw();
    if (opttype === EventOpt.Claim) showGained(reward);
  }

  private draw(): void {
    if (!this.news) return;
    const rewards = rewardsOf(this.news);
    this.redpoint.visible = rewards.some(({ state }) => state === "claim");
    this.pointGifts.items = inOrder(rewards, "claim", "waiting", "claimed");
    const { ranklist } = this.news;
    // An answer without a ranklist still refreshes the point rewards above; the board and the own
    // rank keep what they showed.
    if (!ranklist) return;
    // In the arena race the rows are labelled with common.power, while drawOwn labels the player's
    // own number with common.battle.
    const measure = this.kind === ARENA ? text("common.power") : getStrByType(this.kind);
    this.players.items = ranklist.ranklist.map((player) => ({
      player,
      isOwn: player.uid === User.User().info.uid,
      value: `${measure} ${player.param}`,
    }));
    this.showNobody();
    this.drawOwn(ranklist.selfrank, this.news.param);
  }

  private claim({ id }: Reward): void {
    // A reward's id is its threshold in points, as rewardsOf sets it, and that is how the server
    // learns which one is meant.
    send(MsgHead.DceOpenrank, { type: this.kind, opttype: EventOpt.Claim, optparam: id });
  }

  private drawOwn(selfrank: number, param: number): void {
    this.rankTxt.text = selfrank > 0 ? text("rank.startRankReward", selfrank) : text("guild.notOnTheList");
    // In the arena race 0 stands for having no rank yet; in the others it is an ordinary result
    // and is shown as a number.
    const isUnranked = this.kind === ARENA && param === 0;
    this.numberTxt.text = isUnranked
      ? text("common.notRank")
      : `${text("common.my")}${getStrByType(this.kind)}：${param}`;
  }
}

/**
 * Drops the leading # and reads the rest as hexadecimal: "#ff8000" becomes 16744448.
 */
const colour = (hex: string) => Number.parseInt(hex.slice(1), 16);

function rewardsOf({ type, param, pointreward }: DseOpenrank): Reward[] {
  // The answer knows only the race's type; its funGroup is what links it to the rows of
  // limit_activity_points.
  const group = Game.ConfigData.getTableArray(CfgHead.start_rank_base).find(
    ({ rankType }) => rankType === type,
  )?.funGroup;
  // In the arena race less is better and 0 is no result: a param of 80 reaches 100 but not 50.
  // Elsewhere more is better: 80 reaches 50 but not 100.
  const isReached = (points: number) => (type === ARENA ? param !== 0 && param <= points : param >= points);
  // Claimed is tested before reached, so a reward already taken doesn't turn up as claimable
  // again.
  return Game.ConfigData.getTableArray(CfgHead.limit_activity_points)
    .filter(({ activitygroup }) => activitygroup === group)
    .map(({ points, giftId }) => ({
      id: points,
      state: pointreward?.rewardpoint.includes(points) ? "claimed" : isReached(points) ? "claim" : "waiting",
      task: text("rank.task_remarks", getStrByType(type), points),
      gift: giftId,
    }));
}
