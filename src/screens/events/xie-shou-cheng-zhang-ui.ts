import { registered, skinned } from "#engine";
import { platform } from "#framework";
import { CfgHead, type DseGrowUpOpt, type GrowUpInfo, MsgHead } from "#protocol";
import { GrowUpOpt } from "#protocol/requests/events";
import { ActivityRegistry } from "#rules";
import { Game, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { inOrder, type Reward, RewardRow } from "../reward-row";

const STATES = ["waiting", "claim", "claimed"] as const;
const LOGIN = 1;
const APP = 1;
/** Whoever stays away so long has answered the questions. */
const ANSWERED_AFTER = 10_000;

/** Gifts for coming and for being active. The event has two editions with gifts of their own. */
@registered("game.ui.activity.XieShouChengZhangUI")
export class XieShouChengZhangUI extends skinned(FullPanel, "ui_hand_grow_main") {
  private edition = 0;
  private hasReported = false;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    this.shine.play();
    this.edition = [222001, 222002].findIndex((id) => ActivityRegistry.getActById(id)) + 1;
    this.tally.source = `assets/ui/hand_grow/ui_hand_grow_bq${this.edition}.png`;
    this.hasReported = false;
    this.btnClose1.visible = platform.platformType === APP && !!this.questionnaire;
    this.onTap(this.btnClose1, this.askQuestions);
    this.listRows(this.rewardGroup, RewardRow, { btnClaim: this.claim });
    this.listen(MsgHead.DseGrowUpOpt, this.answered);
    send(MsgHead.DceGrowUpOpt, { type: GrowUpOpt.State });
  }

  private get questionnaire(): string | undefined {
    return platform.questionnaires?.[this.edition - 1];
  }

  private answered({ res, type, growuplist, droplist }: DseGrowUpOpt): void {
    this.scrollerList.scrollV = 0;
    if (refused(res)) return;
    if (type === GrowUpOpt.Claim) showGained(droplist);
    const tasks = growuplist.flatMap((task) => this.rewardOf(task));
    this.rewardGroup.items = inOrder(tasks, "claim", "claimed", "waiting");
  }

  private rewardOf({ taskid, param, state }: GrowUpInfo): Reward[] {
    const row = Game.ConfigData.getValue(CfgHead.growup_data, taskid);
    if (!row) return [];
    const isCounted = row.type !== LOGIN && state !== STATES.indexOf("claimed");
    const progress = isCounted ? `${text("activity.xieshouchengzhang", row.liveness)} ${param}/${row.liveness}` : "";
    return [{ id: taskid, state: STATES[state], task: row.title_l, progress, gift: row.giftid[this.edition - 1] }];
  }

  private claim({ id }: Reward): void {
    this.requestOnce(MsgHead.DseGrowUpOpt, () => send(MsgHead.DceGrowUpOpt, { type: GrowUpOpt.Claim, param: id }));
  }

  private askQuestions(): void {
    platform.openHelp?.(this.questionnaire);
    if (this.hasReported) return;
    // also when the panel has been closed by then
    setTimeout(() => {
      this.hasReported = true;
      send(MsgHead.DceGrowUpOpt, { type: GrowUpOpt.Answered });
    }, ANSWERED_AFTER);
  }
}
