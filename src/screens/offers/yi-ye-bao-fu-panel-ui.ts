/*
 * Asks the server for the state on load and lets one handler take that answer and the answers to
 * claims, refreshing the texts and the visible parts from it. An answer kept from earlier is used
 * on load for the story alone, so the amounts wait for a fresh one.
 */
import { registered, skinned } from "#engine";
import { type DseOneGetMoreOpt, MsgHead } from "#protocol";
import { OneGetMore } from "#protocol/requests/events";
import { User } from "#rules";
import { Game, openPanel, refused, send } from "#runtime";
import { Dialog, EffectPlayer, showGained } from "#uikit";

const STORY = 1001;

/** What was paid for comes back once more. */
@registered("game.ui.activity.YiYeBaoFuPanelUI")
export class YiYeBaoFuPanelUI extends skinned(Dialog, "ui_one_get_more") {
  private isIntroduced = false;

  override OnLoad(): void {
    super.OnLoad();
    this.isIntroduced = false;
    this.btnget.enabled = false;
    this.before.visible = this.last.visible = false;
    new EffectPlayer(this, this.glow, "ui_effect_gogokpic_shine").playLoop("normal");
    this.onTap(this.btnGo, () => {
      this.Release();
      openPanel("game.ui.recharge.RechargePanelUI", { panelType: [3] });
    });
    this.onTap(this.btnget, this.claim);
    this.onTap(this.explain, () => openPanel("game.ui.activity.BangZhu"));
    // the first look was told before the panel had its pictures
    const known = Game.GameData.getValue(MsgHead.DseOneGetMoreOpt);
    if (known) this.introduce(known);
    this.listen(MsgHead.DseOneGetMoreOpt, this.answered);
    send(MsgHead.DceOneGetMoreOpt, { optype: OneGetMore.State });
  }

  /**
   * The kept answer and the fresh one both come through here, so the flag is set before the story
   * opens and the second finds it taken.
   */
  private introduce({ showed }: DseOneGetMoreOpt): void {
    if (showed || this.isIntroduced) return;
    this.isIntroduced = true;
    openPanel("game.ui.storyDialogue.StoryDialogueUI", {}, (story) =>
      story.setContent(STORY, this, null, "game.ui.activity.YiYeBaoFuPanelUI"),
    );
  }

  private answered(answer: DseOneGetMoreOpt): void {
    const { res, optype, getmoney, summoney, reward } = answer;
    this.introduce(answer);
    if (refused(res)) return;
    this.btnget.enabled = true;
    if (optype === OneGetMore.Claim) showGained(reward);
    // After a claim with getmoney 300 and summoney 300 nothing waits: the state becomes "empty"
    // and 0 is shown. The same sums in an answer to the state request leave 300 waiting and the
    // panel "ready".
    const isAllTaken = optype === OneGetMore.Claim && getmoney > 0 && summoney === getmoney;
    const waiting = isAllTaken ? 0 : summoney;
    this.state = waiting ? "ready" : "empty";
    this.have1.text = this.have2.text = String(waiting);
    this.have3.text = String(getmoney);
    this.last.visible = User.User().info.vipLevel >= 1;
    this.before.visible = !this.last.visible;
  }

  private claim(): void {
    send(MsgHead.DceOneGetMoreOpt, { optype: OneGetMore.Claim });
  }
}

/** How it works. */
@registered("game.ui.activity.BangZhu")
export class BangZhu extends skinned(Dialog, "ui_one_get_more_tip") {}
