import { MsgHead } from "#protocol";
import { GiftState } from "#protocol/requests/common";
import { StoryStage } from "#rules";
import { Game } from "#runtime";

export const milestones = () => Game.GameData.getValue(MsgHead.DseStageFightRewardOpt)?.datalist ?? [];

/** The first one that isn't taken. */
export const currentMilestone = () =>
  milestones().find(({ state }) => state === GiftState.Coming || state === GiftState.Waiting);

/** The last victory has led to one. Those still ahead don't interrupt the road. */
export const hasNewMilestone = () =>
  StoryStage.Instance.isOpenStageReward() && currentMilestone()?.state === GiftState.Waiting;
