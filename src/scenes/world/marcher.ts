import { registered } from "#engine";
import { DragonBones, skinned } from "#framework";
import { WorldMap } from "#rules";
import { showHuntBadge } from "#uikit";
import { Standing } from "./standing";

const { territory, MarchState } = WorldMap;
const OWN = 0xffe6ac;
const FIGURE = "ui_boss_bailang_qingren";
/** Where a hall or a beast stands. */
const BEHIND_SOMETHING = 0.6;

/** Somebody on the way to a boss or back. */
@registered("game.scene.world.component.WorldPlayerView")
export class Marcher extends skinned(Standing, "ui_world_player") {
  private readonly figure = Object.assign(new DragonBones(), { isOneOfMany: true });
  private playing = "";

  constructor(private readonly march: WorldMap.March) {
    super();
    const { name, guild, logos } = march;
    this.labelName.text = name;
    this.labelGuild.text = `[${guild}]`;
    if (march === territory.own) this.labelName.color = OWN;
    showHuntBadge(this, this.huntbuff, [...logos]);
    Object.assign(this.figure, { x: this.center.x, y: this.center.y, scaleX: 0.34, scaleY: 0.34 });
    this.addChildAt(this.figure, 0);
    this.figure.Load(FIGURE);
  }

  /** `city` is where it is now. */
  draw(city: number): void {
    const { state, facing, point } = this.march.moment;
    const isFighting = state === MarchState.Fighting;
    const aside = isFighting ? territory.stepAside(this.march) : { x: 0, y: 0 };
    // marches are slow: less than half a pixel isn't worth placing all their parts anew
    const [x, y] = [point.x + aside.x, point.y + aside.y].map((length) => Math.round(2 * length) / 2);
    this.standAt({ x, y });
    const clip = isFighting ? "atk" : `run_${facing}`;
    if (clip !== this.playing && this.figure.play(clip)) this.playing = clip;
    this.figure.alpha = territory.bosses.has(city) || territory.hallOn(city) ? BEHIND_SOMETHING : 1;
  }
}
