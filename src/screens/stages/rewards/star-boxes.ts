import { UIEvent } from "#engine";
import { type DseStageAward, MsgHead } from "#protocol";
import { StageLine } from "#protocol/requests/stages";
import { type ChapterRecord, type StarAwardInfo, StoryStage } from "#rules";
import { refused, send } from "#runtime";
import { showGained } from "#uikit";
import { campaignOf } from "../story-stage-model";

/** The boxes of a chapter as they stand now. */
export function boxesOf({ chapterid, isSpecial }: ChapterRecord): StarAwardInfo[] {
  const chapter = campaignOf(isSpecial).GetChapterInfo(chapterid);
  return chapter ? StoryStage.GenerateAwardInfos(chapter) : [];
}

export function claimBox({ isSpecial, chapterid, sceneid }: StarAwardInfo): void {
  const type = isSpecial ? StageLine.Elite : StageLine.Normal;
  send(MsgHead.DceStageAward, { type, chapterid, sceneid: sceneid % 100 });
}

/** Shows what was in a box, and notes that it is taken before the server tells of the chapter again. */
export function boxClaimed({ res, type, chapterid, sceneid, drops }: DseStageAward): void {
  if (refused(res)) return;
  showGained(drops);
  const isSpecial = type === StageLine.Elite;
  const campaign = campaignOf(isSpecial);
  const chapter = campaign.GetChapterInfo(chapterid);
  const box = isSpecial ? chapter?.msg : chapter?.scenelist.find((scene) => scene.sceneid % 100 === sceneid)?.msg;
  if (box) box.awardstate = 1;
  campaign.emit(UIEvent.Change, chapterid);
}
