import { registered } from "#engine";
import { audio, busySpinner, Controller, Dates, Load, Scene, Scenes } from "#framework";
import { type DseGuildBigEarthOpt, MsgHead } from "#protocol";
import { GuildRight, GuildWay } from "#protocol/requests/guild";
import { EarthOpt, EarthRefusal, EarthThing } from "#protocol/requests/world-map";
import { Guild, WorldMap } from "#rules";
import {
  ActEvent,
  confirm,
  floatError,
  floatText,
  Game,
  type Opening,
  onMessage,
  openPanel,
  type PanelName,
  send,
  text,
  whenSceneIsFree,
} from "#runtime";
import { playMusic } from "#uikit";
import { WorldArmature } from "./armature";
import { type MapTap, WorldCamera } from "./camera";
import { WorldGuide } from "./guide";
import { Land, type TileMap } from "./land";
import { WorldMapLayers } from "./map-layers";

const { territory, worldView } = WorldMap;
const LAND = "assets/world/world_land.json";
const MUSIC = "big_world.mp3";
/** An answer that hasn't come by then leads nobody away any more from what he does. */
const PATIENCE = 15_000;
/** What is under way while the player waits for the map. */
const ENTRY = "map";

/** The guild map: who lives there, who fights, and the marches of all players. */
@registered("game.scene.World", "fw.core.IUpdates")
export class World extends Scene {
  /** While the player waits for the way in: until when, and where. */
  private static entry: { timer: ReturnType<typeof setTimeout>; from: Scene | null } | undefined;
  /** The city to look at first. */
  private static city = 0;
  private camera: WorldCamera | null = null;
  private lesson: WorldGuide | null = null;
  private ownMarch: WorldMap.March | undefined;
  private drawnAt = 0;

  static LoadRes(): string[] {
    return ["ui_world", "ui_world_land", ...WorldArmature.files];
  }

  /** Asks for the map. It opens when the answer is there. */
  static EnterWorld(city = 0): void {
    if (Scenes.isScene(World)) return;
    Controller.SendName(World.entry ? ActEvent.Held : ActEvent.Left, ENTRY);
    if (World.entry) return;
    World.entry = { timer: setTimeout(() => World.answered(false), PATIENCE), from: Scenes.getCurScene() };
    World.city = city;
    if (!Guild.isGuild()) send(MsgHead.DceGuildData, { way: GuildWay.Info });
    World.ask();
  }

  private static ask(): void {
    send(MsgHead.DceGuildBigEarthBossTypeData);
    send(MsgHead.DceGuildBigEarthData);
  }

  /** Only who still waits goes in. Whoever comes from a fight has nowhere to stay without the map. */
  static answered(isOpen: boolean): void {
    const { entry } = World;
    if (!entry) return;
    World.entry = undefined;
    clearTimeout(entry.timer);
    Controller.SendName(ActEvent.Ended, ENTRY);
    whenSceneIsFree(() => {
      // a fight that has begun meanwhile goes on
      if (entry.from !== Scenes.getCurScene() && !Scenes.isStringScene("game.scene.MainScene")) return;
      if (isOpen) Game.Scene().Open(World, World.LoadRes());
      else if (Scenes.isStringScene("game.scene.BattleScenes")) World.leave();
    });
  }

  static leave(): void {
    worldView.closePopUp();
    whenSceneIsFree(() => {
      // several news may tell of the same end
      if (!Scenes.isStringScene("game.scene.MainScene")) Scenes.openMainScene();
    });
  }

  override OnLoad(): void {
    busySpinner()?.stopLoading();
    Game.Module.closeModule();
    playMusic(MUSIC);
    const land = new Land(Load.Ins().getRes<TileMap>(LAND) as TileMap);
    const layers = new WorldMapLayers(land);
    Object.assign(territory, { grid: land.grid, isOpen: (city: number) => land.isOpen(city) });
    this.camera = new WorldCamera(layers, (tap) => this.tap(tap));
    Game.Layer.Scenelayout.addChild(this.camera);
    worldView.lookAt({ x: land.grid.width / 2, y: land.grid.height / 2 });
    worldView.lookAtCity(World.city || territory.home);
    this.ownMarch = territory.own;
    this.hear(layers);
    super.OnLoad();
    this.show("game.scene.world.WorldMainUI");
    this.lesson = WorldGuide.begin(layers, World.ask);
  }

  /** What comes once; what lasts is read from the territory with each frame. */
  private hear(layers: WorldMapLayers): void {
    this.listen(MsgHead.DseGuildBigEarthOpt, this.answer);
    this.listen(MsgHead.DseGuildBigEarthUpdatePlayer, this.setOut);
    this.listen(MsgHead.DseGuildBigEarthData, () => {
      this.ownMarch = territory.own;
    });
    this.listen(MsgHead.DseGuildBigEarthPlayerAttack, ({ uid, dmgrate }) => {
      const march = territory.marches.get(uid);
      if (march && !territory.isLesson) layers.hurt(march.target, dmgrate);
    });
    this.listen(MsgHead.DseGuildBigEarthDelBuilding, ({ type, cityno, bossdead }) => {
      if (type === EarthThing.Boss && bossdead && !territory.isLesson) layers.fell(cityno);
    });
    this.listen(MsgHead.DseSpiritsLevelUp, (risen) =>
      openPanel("game.scene.world.WorldSpiritsUpgrade", { data: risen }),
    );
  }

  /** Once for each picture: a slow one makes up for several ticks. */
  override OnUpdate(time: number): boolean {
    if (time === this.drawnAt) return false;
    this.drawnAt = time;
    const now = Dates.GetServerAccurateTime();
    territory.advance(now);
    this.camera?.update(now);
    this.lesson?.point();
    return false;
  }

  private answer({ res, type }: DseGuildBigEarthOpt): void {
    if (res) floatError(res);
    else if (type === EarthOpt.ShareBoss) floatText(text("world.shareSucceed"));
    if (res === EarthRefusal.LeftGuild)
      confirm({ text: text("world.exitGuildTips"), yes: World.leave, no: World.leave });
  }

  /** The own march has just begun: the map goes along with it. */
  private setOut(): void {
    const { own, isLesson } = territory;
    if (own && !isLesson && own !== this.ownMarch)
      this.show("game.scene.world.component.WorldPlayerOptionUI", { data: own.uid });
    this.ownMarch = own;
  }

  private tap({ city, march, hasClosed }: MapTap): void {
    // in the lesson a neighbour who runs past takes no touch away from the beast
    if (territory.bosses.has(city) && (!march || territory.isLesson)) {
      openPanel("game.scene.world.WorldBossInfoUI", { data: city }, (panel) => this.lesson?.watch(panel));
    } else if (hasClosed || territory.isLesson) return;
    else if (march) this.show("game.scene.world.component.WorldPlayerOptionUI", { data: march });
    else if (territory.hallOn(city)) this.show("game.scene.world.component.WorldBuildingOptionsUI", { data: city });
    else if (Guild.isUserPermissions(GuildRight.Land))
      this.show("game.scene.world.component.WorldLandOptionAdminUI", { data: city });
    else this.show("game.scene.world.component.WorldLandOptionUI", { data: city });
  }

  /** A part of the map closes with it. */
  private show<N extends PanelName>(name: N, values: Opening<N> = {}): void {
    openPanel(name, values, (panel) => this.own(() => panel.Release(), name));
  }

  override OnRelease(): void {
    super.OnRelease();
    this.lesson?.end();
    this.lesson = null;
    worldView.closePopUp();
    // what was opened on the map has no place elsewhere
    Game.Module.closeModule(false);
    audio.stop(audio.AudioEnum.music);
    send(MsgHead.DceGuildBigEarthOpt, { type: EarthOpt.Leave });
    this.camera?.destroy();
    this.camera = null;
    territory.clear();
  }
}

onMessage(MsgHead.DseGuildBigEarthData, (_id, { res }) => {
  if (res) floatError(res);
  World.answered(res === 0);
});

onMessage(MsgHead.DseGuildData, () => {
  if (Scenes.isScene(World) && !Guild.isGuild()) World.leave();
});
