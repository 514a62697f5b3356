/*
 * Runs the panel of an event that ranks players by power. OnLoad fills what the tables know, draws
 * the time left, and asks the server for the state; answered turns each reply into the gift list,
 * the red dot and the ranking. A claim goes out by the same message, so its answer takes that path
 * too.
 */
import { registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, type DseFightCompetitionOpt, MsgHead } from "#protocol";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import { ActivityRegistry, Drop, User } from "#rules";
import { Game, openPanel, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { RankRow } from "../rank-row";
import { inOrder, type Reward, RewardRow } from "../reward-row";
import { PlaceRow, placesOf } from "./ranking-rows";

/** So long before the end the places are fixed. */
const RESULT_PERIOD = 79_200;
const RED = 0xff0000;
/**
 * Indexed by the state number of a task in growuplist, so the order matters: 0 waits, 1 can be
 * claimed, 2 is claimed.
 */
const STATES = ["waiting", "claim", "claimed"] as const;

/** Who is the strongest? Gifts for strength at once, for the place at the end. */
@registered("game.ui.activity.PowerGanUI")
export class PowerGanUI extends skinned(FullPanel, "ui_fighting_power_rush_main") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.PowerRace);
    this.shine.play();
    this.powerAwardDot.visible = false;
    const rows = Game.ConfigData.getTableArray(CfgHead.fighting_power_rush_rank_award);
    // The first gift of the first row stands as the main prize, so the table must not be empty.
    this.prizeItem.SetData(Drop.getGiftPorp(rows[0].gift)[0]);
    this.listRows(this.places, PlaceRow);
    this.listRows(this.gifts, RewardRow, { btnClaim: this.claim });
    this.listRows(this.players, RankRow);
    this.places.items = placesOf(rows);
    this.tabButtons([this.ranking_reward, this.power_reward, this.power_rank, this.rules], this.showTab);

    const race = ActivityRegistry.getActOpenTimeItem(EventGroup.PowerRace);
    // The last entry of the event's param is the number of the spirit that the details button
    // opens.
    const spirit = Number(race?.param.at(-1));
    this.onTap(this.details, () =>
      openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", { data: [spirit] }),
    );
    // Without a race the end counts as 0, which leaves a negative time and shows the closing
    // words.
    this.drawTime(Number(race?.endtime ?? 0) - Dates.GetServerTime());
    this.listen(MsgHead.DseFightCompetitionOpt, this.answered);
    send(MsgHead.DceFightCompetitionOpt, { type: EventOpt.State });
  }

  private drawTime(left: number): void {
    // With 100,000 seconds left, 20,800 remain until the places are fixed, shown as 5 hours and 46
    // minutes. With 79,100 left the difference is -100, so the tip appears and the time to the
    // very end is shown. From 60 seconds down a red closing text replaces it.
    const untilResult = left - RESULT_PERIOD;
    this.tip.visible = untilResult < 0;
    if (untilResult >= 0) this.time.text = text("activity.powerGanResultLeftTime") + Dates.Format2(untilResult);
    else if (left <= 60) {
      this.time.text = text("activity.goTheEnd");
      this.time.color = RED;
    } else this.time.text = text("activity.powerGanLeftTime") + Dates.Format2(left);
  }

  private showTab(tab: number): void {
    // In the same order as the buttons given to tabButtons, because tab is the index into both.
    const pages = [this.placesScroller, this.giftsScroller, this.playersScroller, this.the_rules];
    for (const [place, page] of pages.entries()) page.visible = place === tab;
  }

  private answered({ res, droplist, ranklist, growuplist }: DseFightCompetitionOpt): void {
    // A refusal returns before anything is drawn, so the lists keep their last good content.
    if (refused(res)) return;
    showGained(droplist);
    const rewards = growuplist.flatMap(({ taskid, state }): Reward[] => {
      const row = Game.ConfigData.getValue(CfgHead.fighting_power_rush_award, taskid);
      // A task that the table does not know is left out instead of shown blank.
      if (!row) return [];
      return [{ id: taskid, state: STATES[state], task: text("activity.powerGanZhanLi", row.power), gift: row.gift }];
    });
    this.gifts.items = inOrder(rewards, "claim", "waiting", "claimed");
    this.powerAwardDot.visible = rewards.some(({ state }) => state === "claim");
    // A reply without a ranking leaves the earlier one in place. A selfrank of 0 means that the
    // player is not on the list.
    if (ranklist) {
      this.players.items = ranklist.ranklist.map((player) => ({
        player,
        isOwn: player.rank === ranklist.selfrank,
        value: `${text("common.power")} ${player.param}`,
      }));
      this.rank.text = ranklist.selfrank ? text("rank.startRankReward", ranklist.selfrank) : text("rank.noNameOnList");
    }
    this.fighting_power.text = `${text("common.power")} ${User.User().info.power}`;
  }

  private claim({ id }: Reward): void {
    // The list is not changed here; the row moves once answered gets the new states.
    send(MsgHead.DceFightCompetitionOpt, { type: EventOpt.Claim, param: id });
  }
}
