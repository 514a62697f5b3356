/*
 * Asks for the state on load and rebuilds the lap counters and the list of goals from the answers
 * that tell of achievements. Claims use the same message and come back through the same handler,
 * so rows and counters change with the server's word and not with the tap. The gift of a goal is
 * shown apart from that, by a callback handed over with the request.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseTownPatrolOpt, MsgHead } from "#protocol";
import { TownPatrol } from "#protocol/requests/patrol";
import { Drop } from "#rules";
import { Game, send } from "#runtime";
import { Dialog, showGained } from "#uikit";
import { patrolBase } from "./board";
import { type Achievement, showGift, TownAchieveItem } from "./town-achieve-item";

/** Their answers tell what has been achieved. */
const TELLING = [TownPatrol.State, TownPatrol.ClaimLaps, TownPatrol.ClaimAchievement];

/** The next achievement of each chain: first what can be claimed, at the end what is done. */
function nextAchievements({ achievementlist, awardlist }: DseTownPatrolOpt): Achievement[] {
  const rows = Game.ConfigData.getTableArray(CfgHead.patrol_achievement).toSorted((a, b) => a.id - b.id);
  const shown = [...new Set(rows.map(({ Rank }) => Rank))]
    .sort((a, b) => a - b)
    .map((chain): Achievement => {
      const goals = rows.filter(({ Rank }) => Rank === chain);
      // The rows are sorted by id, so the first one not yet awarded is the next goal; ids have to
      // rise along a chain.
      const row = goals.find(({ id }) => !awardlist.includes(id));
      if (!row) return { row: goals[goals.length - 1], state: "claimed", count: goals[goals.length - 1].Taskpara };
      const count = achievementlist.find(({ id }) => id === row.Tasktype)?.times ?? 0;
      // With Judge 1 more is better: 2 laps of 5 are not enough. Otherwise less is better: 9500 is
      // within a limit of 10000, but 0 means nothing was done yet and doesn't count as the best
      // time.
      const isReached = row.Judge === 1 ? count >= row.Taskpara : count > 0 && count <= row.Taskpara;
      return isReached ? { row, state: "claim", count: row.Taskpara } : { row, state: "go", count };
    });
  return ["claim", "go", "claimed"].flatMap((state) => shown.filter((one) => one.state === state));
}

/** What the patrol has achieved, and the gifts for whole laps. */
@registered("game.ui.town.TownAchieveUI")
export class TownAchieveUI extends skinned(Dialog, "ui_town_achievement") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.giftGroup, TownAchieveItem, { btnGet: this.claim });
    this.btnGet1.enabled = false;
    this.onTap(this.btnGet1, this.claimLaps);
    showGift([this.gift_0, this.gift_1, this.gift_2], patrolBase()?.GiftID ?? 0);
    this.listen(MsgHead.DseTownPatrolOpt, this.answered);
    send(MsgHead.DceTownPatrolOpt, { type: TownPatrol.State });
  }

  private claimLaps(): void {
    send(MsgHead.DceTownPatrolOpt, { type: TownPatrol.ClaimLaps });
  }

  private claim({ row, state }: Achievement): void {
    if (state !== "claim") return;
    // the answer only names it
    const told = ({ res }: DseTownPatrolOpt) => res || showGained([...Drop.getGiftDropItem(row.AchieveGift)]);
    send(MsgHead.DceTownPatrolOpt, { type: TownPatrol.ClaimAchievement, param: row.id }, told);
  }

  /** The board tells of refusals, and asks anew. */
  private answered(answer: DseTownPatrolOpt): void {
    const { res, type } = answer;
    // Other answers of the town reach this listener too; without the check one that has no
    // achievements would reset the list.
    if (res || !TELLING.includes(type)) return;
    const { circlereward = 0, finishtimes = 0 } = answer.patrolinfo ?? {};
    this.btnGet1.enabled = circlereward > 0;
    this.patrolAchieve2.text = String(circlereward);
    this.patrolCounts.text = String(finishtimes);
    this.giftGroup.items = nextAchievements(answer);
    this.scroller.scrollV = 0;
  }
}
