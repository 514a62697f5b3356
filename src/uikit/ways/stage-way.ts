import { classByName } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import type { BaseControl } from "#framework";
import { User } from "#rules/player/index";
import type { StageRecord } from "#rules/stages/campaign";
import { sceneOrdinal } from "#rules/stages/stage-id";
import { attemptsLeft } from "#rules/stages/story-stage";
import { openPanel, text } from "#runtime";

/** From this VIP level on two stars are enough to sweep. */
const SWEEPS_TWO_STARS = 2;

/** Fills the piece `stage_way`: a stage that drops something, and what the player can do there. */
export function showStageWay(row: SkinParts["stage_way"], stage: StageRecord): void {
  const { stageid, chapterid, isSpecial, cfg, msg } = stage;
  const title = isSpecial ? "missionStage.sceneTitleSpecial" : "missionStage.sceneTitle";
  row.waystitleTxt.text = text(title, chapterid, sceneOrdinal(stageid));
  row.waysTxt.text = cfg?.name_l ?? "";
  const left = attemptsLeft(stage);
  row.remaintimesTxt.text = Number.isFinite(left) ? `${left}/${cfg?.dayAtkCount}` : text("missionStage.no_limit");
  const stars = msg?.star ?? 0;
  for (const [place, star] of [row.starImg_0, row.starImg_1, row.starImg_2].entries()) {
    star.source = `assets/common/${place < stars ? "star" : "star_empty"}.png`;
  }
  const maySweep = stars === 3 || (stars === 2 && User().info.vipLevel >= SWEEPS_TWO_STARS);
  row.sweepBtn.visible = row.sweepgoBtn.visible = maySweep;
  row.challengeBtn.visible = stars > 0 && !maySweep;
  row.nopassTxt.visible = stars === 0;
}

/** Leaves all panels for the stage: 1 shows it on the chapter's map, 3 in the list of its scene. */
export function goToStage(
  panel: BaseControl,
  { stageid, chapterid, sceneid, isSpecial }: StageRecord,
  view: 1 | 3,
): void {
  const model = classByName("game.ui.missionStage.StoryStageModel")?.Instance;
  Object.assign(model ?? {}, {
    CurrViewStatus: view,
    CurrChapterId: chapterid,
    CurrSceneId: sceneid,
    CurrStageId: stageid,
    CurrIsSpecial: isSpecial,
  });
  panel.closeOtherPanel();
  openPanel("game.ui.missionStage.MissionStageFace", { panelType: null });
}
