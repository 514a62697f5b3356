/*
 * Draws a portrait cut to a circle, with a frame around it and the level as text. Both ways to set
 * all the data end in the same three setters, which also work alone. The frame's animation is kept
 * between calls, because it has to be dropped before the next frame and at release.
 */
import { registered, Shape } from "#engine";
import { Component, DragonBones, skinned } from "#framework";
import { CfgHead } from "#protocol";
import * as User from "#rules/player/index";
import { Game } from "#runtime";

export interface PlayerHeadData {
  headId: number;
  level: number;
  frameId: number;
}

/** A player's portrait in a frame, with the level. */
@registered("aui.PlayerHead")
export class PlayerHead extends skinned(Component, "player_head") {
  private itemDb: DragonBones | null = null;

  constructor() {
    super();
    const disc = new Shape();
    disc.includeInLayout = false;
    disc.circle(60, 60, 46).fill(0xffffff);
    this.addChild(disc);
    // The picture shows within the disc alone: 46 around (60, 60), so from 14 to 106 both ways.
    this.userhead.mask = disc;
  }

  SetData({ headId, level, frameId }: PlayerHeadData): void {
    this.SetHead(headId);
    this.SetLevel(level);
    this.SetHeadFrame(frameId);
  }

  SetHeadData(headId: number, level: number, frameId: number): void {
    this.SetData({ headId, level, frameId });
  }

  SetHead(id: number): void {
    // An id without a row leaves the last picture standing.
    const row = Game.ConfigData.getValue(CfgHead.user_head_data, id || 101);
    if (row) this.userhead.source = `assets/icon/head_face/${row.headSculp}.png`;
  }

  SetHeadFrame(id: number): void {
    const frameId = id || 1;
    this.userheadFrame.source = User.getHeadFrameUrl(frameId);
    // Comes before the check for an effect, so that a frame without one also clears the animation
    // before it.
    this.dropEffect();
    const effect = Game.ConfigData.getValue(CfgHead.picture_frame, frameId)?.effects;
    if (!effect) return;
    const player = new DragonBones();
    this.itemDb = player;
    this.dbGroup.addChild(player);
    player.Load(effect, 1, () => player.play("normal", 0));
  }

  /** Some messages tell none. */
  SetLevel(level: number): void {
    this.level.text = level ? `Lv.${level}` : "";
  }

  private dropEffect(): void {
    this.itemDb?.Release();
    this.itemDb = null;
    this.dbGroup.removeChildren();
  }

  override Release(): void {
    this.dropEffect();
    super.Release();
  }
}
