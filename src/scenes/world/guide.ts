import { classByName, type Node, registered } from "#engine";
import { type BaseControl, DAY, Dates, owning } from "#framework";
import { CfgHead, type EarthBossData, type EarthPlayerData, MsgHead } from "#protocol";
import { SingleValue } from "#protocol/requests/player";
import { User, WorldMap } from "#rules";
import { floatText, Game, send, text } from "#runtime";
import { type Area, areaOf } from "#uikit";
import type { WorldMapLayers } from "./map-layers";

const { territory, worldView } = WorldMap;
/** Room round a boss's feet, for the finger. */
const FIGURE = { left: 50, top: 150, width: 100, height: 200 };

const highlight = () => classByName("game.ui.guide.commonGuide")?.Ins;

/**
 * The lesson of the first visit: a boss that only this player sees waits beside the own hall, and is attacked with one
 * tap. The server isn't heard meanwhile, and learns only that the lesson is over.
 */
@registered("game.scene.world.WorldGuide")
export class WorldGuide extends owning(class {}) {
  private panel: (BaseControl & { btnKill: Node }) | undefined;
  private pointsAt = "";
  private isMarching = false;

  /**
   * Begins unless the player knows it. `over` asks the server for the land as it is. Without a hall, or without room beside
   * it, there is nothing to show.
   */
  static begin(layers: WorldMapLayers, over: () => void): WorldGuide | null {
    if (User.getUserSingleData(SingleValue.MapLesson) === "1") return null;
    const { home } = territory;
    const city = home && roomBeside(home);
    return city ? new WorldGuide(home, city, layers, over) : null;
  }

  constructor(
    private readonly home: number,
    private readonly city: number,
    private readonly layers: WorldMapLayers,
    private readonly over: () => void,
  ) {
    super();
    territory.isLesson = true;
    territory.place(bossAt(city));
    worldView.lookAtCity(city);
    this.listen("WorldGuildOnKillEvent", this.march);
  }

  /** The panel of the boss has a button to point at. */
  watch(panel: BaseControl & { btnKill: Node }): void {
    this.panel = panel;
  }

  /** With each frame, because what it points at may move. */
  point(): void {
    if (this.isMarching) return;
    const area = this.panel?.onStage ? areaOf(this.panel.btnKill) : this.bossArea;
    const place = [area.x, area.y, area.width, area.height].map(Math.round) as [number, number, number, number];
    if (place.join() === this.pointsAt) return;
    this.pointsAt = place.join();
    highlight()?.setXY(place);
  }

  private get bossArea(): Area {
    const { x, y } = worldView.onStage(territory.grid.pointOf(territory.grid.placeOfCity(this.city)));
    return { x: x - FIGURE.left, y: y - FIGURE.top, width: FIGURE.width, height: FIGURE.height };
  }

  /** Nothing can be touched until the end. */
  private march(): void {
    if (this.isMarching) return;
    this.isMarching = true;
    highlight()?.setCover(true);
    const [from, to] = [this.home, this.city].map((city) => territory.grid.placeOfCity(city));
    const way =
      Math.hypot(from.x - to.x, from.y - to.y) * (Game.ConfigData.getValue(CfgHead.guild_world_base, 1)?.time ?? 0);
    const march = territory.march(ownMarch(this.home, this.city, way));
    worldView.followed = march?.uid ?? "";
    this.after(1000 * way, () => {
      if (march) march.hasAttacked = true;
      this.layers.hurt(this.city, 10_000);
      this.after(1000, this.fell);
      this.after(Math.max(0, 1000 * way - 1000), this.finish);
    });
  }

  private fell(): void {
    if (territory.bosses.delete(this.city)) this.layers.fell(this.city);
  }

  private finish(): void {
    floatText(text("world.atkComplete"));
    if (User.getUserSingleData(SingleValue.MapLesson) !== "1") send(MsgHead.DceGuildBigEarthGuide);
    this.end();
    this.over();
  }

  /** Also when the player leaves in the middle: then it begins anew with the next visit. */
  end(): void {
    if (!territory.isLesson) return;
    territory.isLesson = false;
    this.isMarching = true;
    this.endBelongings();
    this.fell();
    territory.endMarch(User.User().info.uid);
    highlight()?.setCover();
    worldView.lookAtCity(this.home);
  }
}

/** A free cell round a hall: from the right to the left, each column from the top, without the corners on both sides. */
function roomBeside(home: number): number | undefined {
  const { x, y } = territory.grid.placeOfCity(home);
  for (let column = x + 2; column >= x - 1; column--) {
    for (let row = y - 1; row <= y + 2; row++) {
      const isCorner = (column === x - 1 && row === y + 2) || (column === x + 2 && row === y - 1);
      const place = { x: column, y: row };
      if (!isCorner && territory.isFree(place)) return territory.grid.cityAt(place);
    }
  }
  return undefined;
}

/** The first level of a kind that is on the map. */
function bossAt(cityno: number): EarthBossData {
  const [first] = Game.GameData.getValue(MsgHead.DseGuildBigEarthData)?.bosslist ?? [];
  const tblid = first ? Math.floor(first.tblid / 10) * 10 + 1 : 1;
  const expiretime = String(Dates.GetServerTime() + DAY);
  const more = { attackrecords: [], firstkillreward: false };
  return { bossid: "11111", tblid, cityno, expiretime, maxhp: "100", nowhp: "80", ...more };
}

function ownMarch(homecity: number, targetcity: number, way: number): EarthPlayerData {
  const start = Dates.GetServerTime();
  const [starttime, attacktime, finishtime] = [start, start + way, start + 2 * way].map(String);
  const { uid, name } = User.User().info;
  return { uid, name, homecity, targetcity, starttime, attacktime, finishtime, isattack: false, logos: [] };
}
