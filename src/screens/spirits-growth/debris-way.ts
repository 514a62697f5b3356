import { ItemRenderer, skinned } from "#engine";
import { type StageRecord, User } from "#rules";
import { sceneOrdinal } from "#rules/stages/stage-id";
import { attemptsLeft } from "#rules/story-stage";
import { text } from "#runtime";

/** The columns of `spirits_piece_data` that name a source; the groups of the row's skin bear the same names. */
export const WAYS = [
  "GetWays_4",
  "GetWays_1",
  "GetWays_2",
  "GetWays_3",
  "GetWays_5",
  "GetWays_6",
  "GetWays_7",
  "GetWays_8",
  "GetWays_13",
] as const;

export interface DebrisWay {
  column: (typeof WAYS)[number];
  stage?: StageRecord;
  /** An event that comes and goes. */
  isOpen?: boolean;
}

/** Two stars are enough to sweep from this VIP level on. */
const TWO_STAR_VIP = 2;
const STARS = 3;

/** One source of a spirit's pieces, with the way there. */
export class DebrisWayItem extends skinned(ItemRenderer<DebrisWay>, "ui_spiritspiece_get_item") {
  override dataChanged(): void {
    const { column, stage, isOpen } = this.data;
    for (const way of WAYS) {
      const group = this.getPart(way);
      if (group) group.visible = way === column;
    }
    this.goinpart1Btn.grey = column === "GetWays_6" && !isOpen;
    this.goinpart2Btn.grey = column === "GetWays_8" && !isOpen;
    if (stage) this.showStage(stage);
  }

  private showStage(stage: StageRecord): void {
    const { stageid, chapterid, cfg, msg, isSpecial } = stage;
    const title = isSpecial ? "missionStage.sceneTitleSpecial" : "missionStage.sceneTitle";
    this.waystitleTxt.text = text(title, chapterid, sceneOrdinal(stageid));
    this.waysTxt.text = cfg?.name_l ?? "";
    const left = attemptsLeft(stage);
    this.remaintimesTxt.text = Number.isFinite(left) ? `${left}/${cfg?.dayAtkCount}` : text("missionStage.no_limit");
    const stars = msg?.star ?? 0;
    for (let i = 0; i < STARS; i++) {
      this[`starImg_${i}` as "starImg_0"].source = `assets/common/${i < stars ? "star" : "star_empty"}.png`;
    }
    const maySweep = stars === STARS || (stars === 2 && User.User().info.vipLevel >= TWO_STAR_VIP);
    this.sweepBtn.visible = this.sweepgoBtn.visible = maySweep;
    this.challengeBtn.visible = stars > 0 && !maySweep;
    this.nopassTxt.visible = stars === 0;
  }
}
