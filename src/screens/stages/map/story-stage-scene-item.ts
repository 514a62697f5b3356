/*
 * Draws one scene of the chapter map and plays the light that marks it. SetData comes first, since
 * it stores the record that UnlockEffect reads. An unlock runs from PreUnlockEffect through
 * UnlockEffect into ShowCurrEffect, and HideEffect ends the marking and emits Complete. The light
 * comes from the caller and hangs in this item until HideEffect takes it out.
 */
import { Ease, registered, UIEvent } from "#engine";
import { Component, skinned } from "#framework";
import { type SceneRecord, User } from "#rules";
import { text } from "#runtime";
import type { SceneLight } from "./scene-light";

/** A scene on the map of its chapter. */
@registered("game.ui.missionStage.StoryStageSceneItem")
export class StoryStageSceneItem extends skinned(Component, "ui_story_stage_scene_item") {
  private dataItem!: SceneRecord;

  SetData(scene: SceneRecord): void {
    this.dataItem = scene;
    const { chapterid, sceneid, isSpecial, status, iconPos, cfg, msg, stagelist } = scene;
    this.x = iconPos.x;
    this.y = iconPos.y;
    this.state = isSpecial ? "special" : "normal";
    this.nameTxt.text = cfg?.name_l ?? "";
    // Numbers run on across chapters at six scenes each: chapter 3 with sceneid 302 gives 6 * 2 +
    // 2 = 14.
    this.numberTxt.text = text("missionStage.name_bmpfont", 6 * (chapterid - 1) + (sceneid % 100));
    this.numberTxt.visible = status === 1;
    this.setLocked(status === -1);

    const stars = msg?.scenestar ?? 0;
    for (const [i, star] of [this.star1, this.star2, this.star3].entries()) star.grey = stars <= i;
    const needed = cfg?.levelLimit ?? 0;
    // A single star already earned lifts the level notice, and special scenes never show it.
    const isTooEarly = !isSpecial && !stars && User.User().info.level < needed;
    this.starIcon.visible = !isTooEarly;
    this.starTxt.text = isTooEarly
      ? text("missionStage.levelNotEnoughLabel", needed)
      : `${stars}/${3 * stagelist.length}`;
  }

  /** Where the player may go at night, a lamp burns. */
  private setLocked(isLocked: boolean): void {
    this.lock.visible = this.ground.grey = isLocked;
    this.starGroup.visible = !isLocked;
    this.nightLamp.alpha = isLocked ? 0 : 1;
  }

  GetData(): SceneRecord {
    return this.dataItem;
  }

  private lend(light: SceneLight): void {
    this.effectGroup.addChild(light);
  }

  /** Locked again, until it is unlocked before the player's eyes. */
  PreUnlockEffect(): void {
    this.setLocked(true);
  }

  UnlockEffect(light: SceneLight): void {
    this.lend(light);
    this.setLocked(false);
    this.numberTxt.visible = false;
    // The follow-up waits for the end of the unlock animation, because both use the same light.
    light.run(this.dataItem.isSpecial ? "05" : "01", () => this.ShowCurrEffect(light));
  }

  /** This is where the player goes on. */
  ShowCurrEffect(light: SceneLight): void {
    this.lend(light);
    this.numberTxt.visible = false;
    this.starGroup.visible = true;
    this.starGroup.scaleX = 0.1;
    this.tween(this.starGroup, { override: true }).to({ scaleX: 1 }, 200, Ease.sineOut);
    light.run("02", () => light.run("03"));
  }

  HideEffect(light: SceneLight): void {
    this.lend(light);
    // Listeners hear Complete only after the light has left this item, so they can pass it on.
    light.run("04", () => {
      light.removeFromParent();
      this.numberTxt.visible = true;
      this.emit(UIEvent.Complete);
    });
  }
}
