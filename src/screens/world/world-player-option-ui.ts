/*
 * Stays on one player's march and shows where it goes and how long that takes. The march is looked
 * up by uid at each read, and the base class's tick takes its current point as the panel's
 * position, then has `refresh` update the texts. When the march is gone there is no point, and the
 * panel closes.
 */
import { registered } from "#engine";
import { Dates, skinned } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { EarthOpt } from "#protocol/requests/world-map";
import { WorldMap } from "#rules";
import { Game, openPanel, text } from "#runtime";
import { toggle, useOrBuy } from "#uikit";
import { MapPopUp } from "./map-pop-up";

const { territory, worldView, MarchState } = WorldMap;

/** Goes along with a march: its time, and for the own one what can be done about it. Its data is the player's uid. */
@registered("game.scene.world.component.WorldPlayerOptionUI")
export class WorldPlayerOptionUI extends skinned(MapPopUp, "ui_world_player_option") {
  declare data: string;

  private get march(): WorldMap.March | undefined {
    return territory.marches.get(this.data);
  }

  protected override get point(): WorldMap.Place | undefined {
    return this.march?.moment.point;
  }

  private get isOut(): boolean {
    // A march that is gone counts as not out.
    return !!this.march && this.march.moment.state <= MarchState.Marching;
  }

  override OnLoad(): void {
    const { march } = this;
    // Set before `super.OnLoad`, which already reads where `board` and `center` are and calls
    // `refresh`.
    this.state = march && march === territory.own ? "own" : "other";
    super.OnLoad();
    if (!march) return;
    worldView.followed = march.uid;
    this.onTap(this.btnCall, () => {
      const flute = Game.ConfigData.getValue(CfgHead.guild_world_base, 1)?.cost ?? 0;
      useOrBuy(flute, MsgHead.DceGuildBigEarthOpt, { type: EarthOpt.Recall });
      this.Release();
    });
    this.onTap(this.btnSpeed, () => {
      openPanel("game.scene.world.WorldSpeedupUI", { data: march.uid });
      this.Release();
    });
    this.onTap(this.groupTarget, () => {
      // `isOut` is read at the tap, so a march that has turned since the opening leads to its
      // home.
      worldView.lookAtCity(this.isOut ? march.target : march.home);
      this.Release();
    });
  }

  protected override refresh(): void {
    const { march, isOut } = this;
    if (!march) return;
    const [end, city] = isOut ? [march.arrival, march.target] : [march.end, march.home];
    const { x, y } = territory.grid.placeOfCity(city);
    toggle(this.labelDepart, isOut);
    toggle(this.labelReturn, !isOut);
    this.time.text = text("world.arrivalTime", Dates.FormatTime(1000 * (end - Dates.GetServerAccurateTime())));
    this.labelPosX.text = `X ${x}`;
    this.labelPosY.text = `Y ${y}`;
    // Recall is for the way out only; the button goes off on the first tick after the march has
    // turned.
    this.btnCall.enabled = isOut;
  }
}
