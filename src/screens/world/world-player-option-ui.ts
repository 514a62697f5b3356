import { registered } from "#engine";
import { Dates, skinned } from "#framework";
import { MsgHead } from "#protocol";
import { EarthOpt } from "#protocol/requests/world-map";
import { User, WorldMap } from "#rules";
import { openPanel, send, text } from "#runtime";
import { toggle } from "#uikit";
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
    return this.march?.at(Dates.GetServerAccurateTime()).point;
  }

  override OnLoad(): void {
    super.OnLoad();
    const { march } = this;
    if (!march) return;
    worldView.followed = march.uid;
    const isOwn = march.uid === User.User().info.uid;
    for (const button of [this.btnCall, this.btnSpeed]) toggle(button, isOwn);
    this.onTap(this.btnCall, () => {
      send(MsgHead.DceGuildBigEarthOpt, { type: EarthOpt.Recall });
      this.Release();
    });
    this.onTap(this.btnSpeed, () => openPanel("game.scene.world.WorldSpeedupUI", { data: march.uid }));
  }

  protected override refresh(): void {
    const { march } = this;
    if (!march) return;
    const now = Dates.GetServerAccurateTime();
    const isOut = march.at(now).state <= MarchState.Marching;
    const [end, city] = isOut ? [march.arrival, march.target] : [march.end, march.home];
    const { x, y } = territory.grid.placeOfCity(city);
    this.timeText.text = text("world.arrivalTime", Dates.FormatTime(1000 * (end - now)));
    this.placeText.text = `X:${x} Y:${y}`;
    this.btnCall.enabled = isOut;
  }
}
