import { Clock, registered } from "#engine";
import { Dates, Scenes, skinned } from "#framework";
import { User, WorldMap } from "#rules";
import { text } from "#runtime";
import { CommonTop, FullPanel, TopCommonId, toggle } from "#uikit";

const { territory, worldView, MarchState } = WorldMap;

/** Lies over the guild map: where the player looks, the way home, the own march. */
@registered("game.scene.world.WorldMainUI")
export class WorldMainUI extends skinned(FullPanel, "ui_world_main") {
  constructor() {
    super();
    this.isSubPanel = true;
    this.touchThrough = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.WORLD);
    this.onTap(this.btnExit, Scenes.openMainScene);
    this.onTap(this.groupDirection, () => worldView.lookAtCity(territory.home));
    this.onTap(this.btnFollowPlayer, () => {
      worldView.followed = User.User().info.uid;
    });
    Clock.onFrame(this.draw, this);
    this.own(() => Clock.offFrame(this.draw, this));
  }

  private draw(): void {
    const { centre } = worldView;
    this.labelPos.text = `${Math.round(centre.x)}, ${Math.round(centre.y)}`;
    const home = territory.home && territory.grid.placeOfCity(territory.home);
    const away = home ? Math.floor(Math.hypot(home.x - centre.x, home.y - centre.y)) : 0;
    toggle(this.groupDirection, away >= 8);
    if (home && away >= 8) {
      this.labelDistance.text = text("world.kilometres", away);
      const [from, to] = [centre, home].map((place) => territory.grid.pointOf(place));
      this.arrowDirection.rotation = Math.atan2(to.x - from.x, from.y - to.y);
    }
    const march = territory.marches.get(User.User().info.uid);
    toggle(this.groupAtk, !!march);
    if (!march) return;
    const now = Dates.GetServerAccurateTime();
    const isOut = march.at(now).state <= MarchState.Marching;
    const [begin, end] = isOut ? [march.start, march.arrival] : [march.arrival, march.end];
    this.bar.percentWidth = 100 * Math.min(1, Math.max(0, (now - begin) / (end - begin || 1)));
    this.marchText.text = `${text(isOut ? "world.departure" : "world.returnning")} ${Dates.FormatTime(1000 * (end - now))}`;
  }
}
