import { registered } from "#engine";
import { Component, DragonBones, skinned } from "#framework";
import { WorldMap } from "#rules";

const FIGURE = "ui_boss_bailang_qingren";

/** Somebody on the way to a boss or back. */
@registered("game.scene.world.component.WorldPlayerView")
export class Marcher extends skinned(Component, "ui_world_player") {
  private readonly figure = new DragonBones();
  private playing = "";

  constructor(march: WorldMap.March, guild: string) {
    super();
    this.labelName.text = march.name;
    this.labelGuild.text = `[${guild}]`;
    Object.assign(this.figure, { x: this.center.x, y: this.center.y, scaleX: 0.34, scaleY: 0.34 });
    this.addChildAt(this.figure, 0);
    this.figure.Load(FIGURE);
    this.touchChildren = false;
  }

  draw({ state, facing, point }: WorldMap.MarchMoment, aside = { x: 0, y: 0 }): void {
    this.x = point.x + aside.x - this.center.x;
    this.y = point.y + aside.y - this.center.y;
    const clip = state === WorldMap.MarchState.Fighting ? "atk" : `run_${facing}`;
    if (clip !== this.playing && this.figure.play(clip)) this.playing = clip;
  }
}
