/*
 * Redraws what lies over the map on every frame: coordinates, the arrow home, the own march and,
 * while its tip is visible, the action power. `OnLoad` connects the buttons and registers
 * `UpdateViews` with the clock, leaving its removal to `own`. The values are read afresh from
 * `worldView` and `territory`, so no change has to be announced to this panel.
 */
import { Clock, registered } from "#engine";
import { Dates, Scenes, skinned } from "#framework";
import { PowerBuy, User, WorldMap } from "#rules";
import { openPanel, text } from "#runtime";
import { CommonTop, FullPanel, showHuntBadge, TipController, TopCommonId, toggle } from "#uikit";

const { territory, worldView, MarchState } = WorldMap;
/** So many cells away the own hall is out of sight. */
const SIGHT = 8;
/** Seconds after which the line about the own march says something else. */
const TURN = 2;

/** Lies over the guild map: where the player looks, the way home, the own march, and the ways to all that belongs here. */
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
    showHuntBadge(this, this.huntbuff);
    TipController.AddTo(this, this.tip, this.tipComp);
    // These close the open pop-up besides what else they do; btnExit and btnRecord get a second
    // handler below.
    for (const way of [this.btnGuild, this.btnExchange, this.btnDaily, this.btnExit, this.btnMap, this.btnRecord]) {
      this.onTap(way, () => worldView.closePopUp());
    }
    this.onTap(this.btnExit, Scenes.openMainScene);
    this.onTap(this.btnRecord, () =>
      openPanel("game.ui.worldActivities.WorldBossRecordMain", { data: (city: number) => this.choosePos(city) }),
    );
    this.onTap(this.groupDirection, () => worldView.lookAtCity(territory.home));
    this.onTap(this.btnFollowPlayer, () => this.withMarch("game.scene.world.component.WorldPlayerOptionUI"));
    this.onTap(this.btnSpeedup, () => this.withMarch("game.scene.world.WorldSpeedupUI"));
    const middle = WorldMap.Territory.DrawFocus(this, 0, 0);
    if (middle) Object.assign(middle, { centerX: 0, centerY: 0 });
    this.own(() => middle?.destroy(), "middle");
    Clock.onFrame(this.UpdateViews, this);
    this.own(() => Clock.offFrame(this.UpdateViews, this));
  }

  private withMarch(panel: "game.scene.world.component.WorldPlayerOptionUI" | "game.scene.world.WorldSpeedupUI"): void {
    // The march may have ended since the last frame; then nothing opens.
    if (territory.own) openPanel(panel, { data: territory.own.uid });
  }

  /** Shows the player a city that a panel speaks of. */
  private choosePos(city: number): void {
    worldView.lookAtCity(city);
    openPanel("game.scene.world.component.WorldLandOptionUI", { data: city });
  }

  private UpdateViews(): void {
    const { centre, popUp } = worldView;
    // A pop-up that has a `place` goes before the middle of the view. Those without one, such as
    // the one that goes along with a march, leave the centre shown.
    const { x, y } = popUp?.place ?? centre;
    this.labelPosX.text = `X ${Math.round(x)}`;
    this.labelPosY.text = `Y ${Math.round(y)}`;
    this.pointHome(centre);
    this.drawMarch();
    if (!this.tipComp.visible) return;
    const { curValue, maxValue } = User.getActionPower();
    const isFull = curValue >= maxValue;
    toggle(this.labelFull, isFull);
    for (const part of [this.labelPowerTitle, this.labelPowerTime]) toggle(part, !isFull);
    this.labelPowerTime.text = Dates.Format1(PowerBuy.getLinePowerTime());
  }

  private pointHome(centre: WorldMap.Place): void {
    const home = territory.home && territory.grid.placeOfCity(territory.home);
    // Counted in cells, with 0 for no home. From (10, 20) a home at (13, 24) is 5 away and the
    // arrow stays hidden; one at (16, 28) is 10 away and it shows.
    const away = home ? Math.hypot(home.x - centre.x, home.y - centre.y) : 0;
    this.groupDirection.visible = away >= SIGHT;
    if (!home || away < SIGHT) return;
    this.labelDistance.text = text("world.kilometres", Math.floor(away));
    // The direction is taken between map points, not cells, since the arrow turns on the screen.
    const [from, to] = [centre, home].map((place) => territory.grid.pointOf(place));
    // With x as the first argument and y reversed, 0 points straight up and the angle grows
    // clockwise. A home directly to the right gives atan2(100, 0), a quarter turn.
    this.arrowDirection.rotation = Math.atan2(to.x - from.x, from.y - to.y);
  }

  /** Where the own march goes and how long that takes, in turns. */
  private drawMarch(): void {
    const march = territory.own;
    this.groupAtk.visible = !!march;
    if (!march) return;
    const now = Dates.GetServerAccurateTime();
    const isOut = march.moment.state <= MarchState.Marching;
    // The way out runs from start to arrival, the way back from arrival to end, and the bar begins
    // anew for the second.
    const [begin, end, city] = isOut
      ? [march.start, march.arrival, march.target]
      : [march.arrival, march.end, march.home];
    // The first two seconds of a leg name the city, the next two give the time, and so on.
    const saysWhere = Math.floor((now - begin) / TURN) % 2 === 0;
    // `|| 1` avoids dividing by zero on a leg without length, and the limits hold the bar within 0
    // and 100. Begun at 100 and ending at 160, a leg stands at 25% when it is 115.
    this.barAtkProgress.percentWidth = 100 * Math.min(1, Math.max(0, (now - begin) / (end - begin || 1)));
    toggle(this.xingjun, isOut && !saysWhere);
    toggle(this.huicheng, !isOut && !saysWhere);
    toggle(this.time, !saysWhere);
    toggle(this.zuobiao, saysWhere);
    const { x, y } = territory.grid.placeOfCity(city);
    this.zuobiao.text = text("world.gotoPos", x, y);
    this.time.text = Dates.FormatTime(1000 * (end - now));
  }
}
