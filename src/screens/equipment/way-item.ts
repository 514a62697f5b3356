import { ItemRenderer, skinned } from "#engine";
import type { TableRow } from "#protocol";
import { type StageRecord, User } from "#rules";
import { sceneOrdinal } from "#rules/stages/stage-id";
import { attemptsLeft } from "#rules/story-stage";
import { text } from "#runtime";

/** A way to a thing: a feature, or a stage that drops it. */
export interface Way {
  way?: TableRow<"general_ways">;
  /** What is still missing to enter the feature. */
  missing?: string;
  stage?: StageRecord;
}

/** From this VIP level on two stars are enough to sweep. */
const SWEEPS_TWO_STARS = 2;

export class WayItem extends skinned(ItemRenderer<Way>, "ui_general_get_item") {
  override dataChanged(): void {
    const { way, missing, stage } = this.data;
    if (stage) {
      this.showStage(stage);
      return;
    }
    this.state = missing ? "locked" : "way";
    this.waystitleTxt.text = way?.name_l ?? "";
    this.waysTxt.text = way?.text_l ?? "";
    this.lockedTxt.text = missing ?? "";
  }

  private showStage(stage: StageRecord): void {
    const { stageid, chapterid, isSpecial, cfg, msg } = stage;
    const stars = msg?.star ?? 0;
    const maySweep = stars === 3 || (stars === 2 && User.User().info.vipLevel >= SWEEPS_TWO_STARS);
    this.state = maySweep ? "sweep" : stars ? "challenge" : "unknown";
    const title = isSpecial ? "missionStage.sceneTitleSpecial" : "missionStage.sceneTitle";
    this.waystitleTxt.text = text(title, chapterid, sceneOrdinal(stageid));
    this.waysTxt.text = cfg?.name_l ?? "";
    const left = attemptsLeft(stage);
    this.remaintimesTxt.text = Number.isFinite(left) ? `${left}/${cfg?.dayAtkCount}` : "";
    for (const [place, star] of [this.starImg_0, this.starImg_1, this.starImg_2].entries()) {
      star.source = `assets/common/${place < stars ? "star" : "star_empty"}.png`;
    }
  }
}
