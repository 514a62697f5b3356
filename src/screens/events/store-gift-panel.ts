/*
 * Shows the story that belongs to the player's current day, with a free gift and a paid one. The
 * reply gives the day and whether each gift has been taken; the texts, gifts and portrait come
 * from the config row whose range holds that day. The free gift is claimed by a request from here,
 * while the paid one goes through the recharge flow.
 */
import { registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, type DseStoryRewardOpt, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { Offer } from "#protocol/requests/recharge";
import { StageFightRewardOpt } from "#protocol/requests/stages";
import { Drop } from "#rules";
import { Game, GlobalSystem, refused, send } from "#runtime";
import { CommonTop, FullPanel, fillCells, showGained, TopCommonId, toggle } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, keepAsking, showTimeLeft } from "../reward-row";

/** A story for each part of the player's stay, with a free gift and one to buy. */
@registered("game.ui.activity.StoreGiftPanel")
export class StoreGiftPanel extends skinned(FullPanel, "ui_story_reward") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.StoryGift);
    showTimeLeft(this, this.time, EventGroup.StoryGift, Dates.Format6);
    // Neither button may work before a reply has shown that there is a story for the day.
    this.freeBtn.enabled = this.thiryBtn.enabled = false;
    this.thiryBtn.label = `¥${Game.ConfigData.getValue(CfgHead.recharge_data, Offer.StoryGift)?.amount}`;
    this.onTap(this.freeBtn, this.claim);
    this.onTap(this.thiryBtn, () => GlobalSystem.recharge(Offer.StoryGift));
    this.listen(MsgHead.DseStoryRewardOpt, this.answered);
    keepAsking(this, this.ask);
  }

  private answered({ res, optype, iffreeget, ifpaidget, daynum, reward }: DseStoryRewardOpt): void {
    if (refused(res)) return;
    // Replies to a plain query bring no gift to show; all other kinds do.
    if (optype !== StageFightRewardOpt.List) showGained(reward);
    // Both ends of the range count, and if ranges overlap the later row wins: with 1 to 3 and 3 to
    // 5, day 3 gets the second.
    const story = Game.ConfigData.getTableArray(CfgHead.story_reward).findLast(
      ({ daymin, daymax }) => daymin <= daynum && daynum <= daymax,
    );
    this.freeBtn.enabled = this.thiryBtn.enabled = !!story;
    toggle(this.freeBtn, !iffreeget);
    toggle(this.freeGet, iffreeget);
    toggle(this.thiryBtn, !ifpaidget);
    toggle(this.thiryGet, ifpaidget);
    // Without a story the buttons are already off; gifts, text and portrait stay as they were.
    if (!story) return;
    const { gift1, gift2, showlabel_l, showPerson } = story;
    fillCells([this.free0, this.free1, this.free2], Drop.getGiftDropItem(gift1));
    fillCells([this.paid0, this.paid1, this.paid2], Drop.getGiftDropItem(gift2));
    this.describe.scrollV = 0;
    this.labelMessage.text = showlabel_l;
    // `showPerson` counts from 1, so 2 shows only `person2`, and a number outside 1 to 3 hides all
    // three.
    for (const [place, person] of [this.person1, this.person2, this.person3].entries())
      person.visible = place + 1 === showPerson;
  }

  private ask(): void {
    send(MsgHead.DceStoryRewardOpt, { optype: StageFightRewardOpt.List });
  }

  private claim(): void {
    send(MsgHead.DceStoryRewardOpt, { optype: StageFightRewardOpt.Claim }, askIfRefused(this, this.ask));
  }
}
