import { MsgHead } from "#protocol";
import { StoryStage } from "#rules";
import { Game } from "#runtime";

export enum Goal {
  Running = 1,
  Reached = 2,
}

export const milestones = () => Game.GameData.getValue(MsgHead.DseStageFightRewardOpt)?.datalist ?? [];

/** The first one that isn't taken. */
export const currentMilestone = () =>
  milestones().find(({ state }) => state === Goal.Running || state === Goal.Reached);

/** The last victory has led to one. Those still ahead don't interrupt the road. */
export const hasNewMilestone = () =>
  StoryStage.Instance.isOpenStageReward() && currentMilestone()?.state === Goal.Reached;
