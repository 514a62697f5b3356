import {
  addTheme,
  Clock,
  classNameOf,
  Group,
  Http,
  loadIndex,
  registered,
  type Stage,
  setAssetAdapter,
  type ThemeData,
  UIEvent,
} from "#engine";
import {
  AssetAdapter,
  audio,
  Config,
  Maths,
  ModuleManager,
  type Notification,
  Path,
  PlatformType,
  type ShellCall,
  setPlatform,
} from "#framework";
import { Game, GameMessage, LocalNotification } from "#runtime";
import { getInitRes, LoadingRes } from "#uikit";
import { chooseEdition } from "./editions/choose";
import type { Edition } from "./editions/edition";
import { loadFeatures, setFeatures } from "./features";
import { followScenes, showsScreen, showTownAround, tellInLoadingView } from "./page";
import { loss_before_guide } from "./web-api/marks";
import { reportPageErrors } from "./web-api/page-errors";
import "./login/login";

export interface MainOptions {
  /** Brings the code of scenes and screens. */
  features(): Promise<unknown>;
  /** The launcher of an app hands over its native shell. */
  shell?: ShellCall;
}

const TABLES = "cfg/config.zip";
const TEXTS = "language.json";
const SKINS = "skins.json";

/** The start-up: from an empty stage to the login scene. */
@registered("Main")
export class Main extends Group {
  /** Tables and texts, once their installation has begun. */
  private config: Promise<void> | undefined;

  constructor(private readonly options: MainOptions) {
    super();
    setFeatures(() => Promise.all([options.features(), loadCommon()]));
    this.once(UIEvent.AddedToStage, () =>
      this.createChildren().catch((failure) => {
        tellInLoadingView("网络异常，请重新进入。");
        throw failure;
      }),
    );
  }

  private async createChildren(): Promise<void> {
    showsScreen("loading");
    followScenes();
    console.log("TAMSK gameVersion =>", Config.V());
    Game.Load(this.stage as Stage);
    const edition = await chooseEdition(this.options.shell);
    if (!edition) return tellInLoadingView("这里还不能打开灵灯夜话，请换一个浏览器试试。");
    setPlatform(edition);
    reportPageErrors();
    Config.sysStartTime = Date.now() - Clock.now();
    console.log("TAMSK platform =>", classNameOf(edition));

    await edition.initUserInfo("");
    console.log("TAMSK CDN =>", Path.getRoot());
    console.log("TAMSK initUserInfo => complete");
    showTownAround();
    loss_before_guide("load_resources");
    setAssetAdapter(new AssetAdapter());
    await Promise.all([
      insist(() => loadIndex(Path._getUrlVer("default.res.json"), Path.getRoot())).then(
        // which looks at the index for files that are out of date
        () => new Promise<void>((resolve) => edition.initFileCacheList(resolve)),
      ),
      insist(async () => addTheme(await Http.json(Path._getUrlVer("default.thm.json")))),
    ]);
    console.log("TAMSK resload => strat");
    await this.loadResources(edition);
    console.log("TAMSK resload => complete");
    await this.config;
    this.login();
    this.loadAhead();
  }

  /** Behind the progress screen, which tells when its own pictures are there and when its bar is full. */
  private async loadResources({ platformType }: Edition): Promise<void> {
    const groups = ["preload", "init", "ui_login"];
    if (!Config.IsAudit) groups.unshift("loading");
    const firstBattle = platformType === PlatformType.App || Config.IsAudit ? [] : getInitRes();
    const screen = LoadingRes.Ins;
    // below the dialogs
    screen.setContent(Game.Layer.LoadIconLayout, true);
    await new Promise<void>((resolve) => {
      screen.setCallBack(resolve);
      screen.setReadyCall(() => {
        Game.Loader.addItemLoadComplete(this.onResourceProgress, this);
        const finish = () => {
          // there may have been nothing to fetch
          this.installConfig();
          screen.setProgress(1, 1);
        };
        Game.Loader.load([...groups, ...firstBattle], finish, this, false);
      });
      screen.Load();
    });
    Game.Loader.removeItemLoadComplete(this.onResourceProgress, this);
  }

  private onResourceProgress({ Body: [done, all] }: Notification<[done: number, all: number]>): void {
    if (Game.Loader.getRes(TABLES) && Game.Loader.getRes(TEXTS)) this.installConfig();
    // a picture of the screen itself may have come: only the end of the start's own files fills the bar
    if (done === all) return;
    const percent = Maths.numPrecentage(done, all, 100);
    if (percent === 50 || percent === 98) loss_before_guide(`load_resources_${percent}`);
    LoadingRes.Ins.setProgress(done, all);
  }

  /** Begins while other files are still on their way. */
  private installConfig(): void {
    if (this.config) return;
    this.config = this.initConfig();
    // the start-up waits for it, and hears of a failure, when everything else is there
    this.config.catch(() => {});
  }

  /** A damaged archive ends here, with a dialog. */
  private async initConfig(): Promise<void> {
    Game.language = Game.Loader.getRes(TEXTS) ?? {};
    await Game.ConfigData.init();
    Game.Loader.remove(TEXTS);
    GameMessage.Init();
    LocalNotification.Instance.initialize();
    audio.setVolume(1);
  }

  /** While the login is looked at, and behind the code of the features: the curtain and home. */
  private async loadAhead(): Promise<void> {
    await loadFeatures();
    Game.Loader.load(["ui_main", "ui_loading_switch"], () => {}, null, false);
  }

  private login(): void {
    loss_before_guide("completed");
    this.removeFromParent();
    console.log("TAMSK show => game.ui.Login");
    ModuleManager.Ins.GetModule("game.ui.Login").Load();
  }
}

/** The skins behind the login, and the pictures that most of them show. */
function loadCommon(): Promise<void> {
  return new Promise((resolve) => {
    const install = () => {
      addTheme(Game.Loader.getRes(SKINS) as ThemeData);
      Game.Loader.remove(SKINS);
      resolve();
    };
    Game.Loader.load("common", install, null, false);
  });
}

/** Tries again, with ever longer pauses, until it succeeds: without these files there is no game. */
async function insist(load: () => Promise<unknown>): Promise<void> {
  for (let pause = 1000; ; pause = Math.min(pause * 2, 15_000)) {
    try {
      await load();
      return;
    } catch (failure) {
      console.error("加载错误:", (failure as Error).message);
      tellInLoadingView("网络不太顺畅，正在重试…");
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
}
