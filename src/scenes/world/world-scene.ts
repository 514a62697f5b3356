import { Clock, registered } from "#engine";
import { audio, busySpinner, Dates, DragonBones, Load, Scene, Scenes } from "#framework";
import { MsgHead } from "#protocol";
import { Guild, WorldMap } from "#rules";
import { floatError, Game, onMessage, openPanel, type PanelName, send, whenSceneIsFree } from "#runtime";
import { Land, type TileMap } from "./land";
import { MapView } from "./map-view";

const { territory, worldView } = WorldMap;
const LAND = "assets/world/world_land.json";
const MUSIC = "big_world.mp3";
const LEAVE = 5;
/** An answer that hasn't come by then won't come any more. */
const PATIENCE = 8000;

/** The guild map: who lives there, who fights, and the marches of all players. */
@registered("game.scene.World", "fw.core.IUpdates")
export class World extends Scene {
  private static askedAt = Number.NEGATIVE_INFINITY;
  /** The city to look at first. */
  private static city = 0;
  private map: MapView | null = null;

  static LoadRes(): string[] {
    return ["ui_world", "ui_world_land", ...DragonBones.getLoadResGroup("world_boss_replace")];
  }

  /** Asks for the map. It opens when the answer is there. */
  static EnterWorld(city = 0): void {
    if (Scenes.isScene(World) || Clock.now() - World.askedAt < PATIENCE) return;
    World.askedAt = Clock.now();
    World.city = city;
    if (!Guild.isGuild()) send(MsgHead.DceGuildData, { way: 5 });
    send(MsgHead.DceGuildBigEarthBossTypeData);
    send(MsgHead.DceGuildBigEarthData);
  }

  /** The server's answer. */
  static open(): void {
    World.askedAt = Number.NEGATIVE_INFINITY;
    if (Scenes.isScene(World)) (Scenes.getCurScene() as World).build();
    else whenSceneIsFree(() => Game.Scene().Open(World, World.LoadRes()));
  }

  override OnLoad(): void {
    busySpinner()?.stopLoading();
    Game.Module.closeModule();
    audio.play(audio.AudioEnum.music, MUSIC, MUSIC, null, { loop: true, autoplay: true, loadTimePlay: 5000 });
    this.build();
    worldView.lookAtCity(World.city || territory.home);
    super.OnLoad();
    this.show("game.scene.world.WorldMainUI");
  }

  private build(): void {
    this.map?.destroy();
    const land = new Land(Load.Ins().getRes<TileMap>(LAND) as TileMap);
    territory.settle(land.grid);
    this.map = new MapView(land, (city, march) => this.tap(city, march));
    Game.Layer.Scenelayout.addChild(this.map);
  }

  override OnUpdate(): boolean {
    this.map?.update(Dates.GetServerAccurateTime());
    return false;
  }

  private tap(city: number, march: WorldMap.March | undefined): void {
    if (march) this.show("game.scene.world.component.WorldPlayerOptionUI", march.uid);
    else if (territory.bosses.has(city)) this.show("game.scene.world.WorldBossInfoUI", city);
    else if (territory.hallOn(city)) this.show("game.scene.world.component.WorldBuildingOptionsUI", city);
  }

  /** A panel of the map closes with it. */
  private show(name: PanelName, data?: unknown): void {
    openPanel(name, { data }, (panel) => this.own(() => panel.Release(), name));
  }

  override OnRelease(): void {
    super.OnRelease();
    worldView.popUp = null;
    audio.stop(audio.AudioEnum.music);
    send(MsgHead.DceGuildBigEarthOpt, { type: LEAVE });
    this.map?.destroy();
    this.map = null;
  }
}

onMessage(MsgHead.DseGuildBigEarthData, (_id, { res }) => {
  if (res === 0) World.open();
  else floatError(res);
});
