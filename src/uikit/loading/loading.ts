import { Image, registered } from "#engine";
import { Config, DragonBones, ObjectState } from "#framework";
import { Game } from "#runtime";

/** The busy spinner. It shows only when something takes long, and one stop ends any number of starts. */
@registered("game.ui.loading.Loading")
export class Loading {
  private static ins?: Loading;
  /** `Ready` while busy. */
  State = ObjectState.Initial;
  private readonly loadingDB = new DragonBones();
  private starts = 0;

  constructor() {
    const shade = new Image("assets/ui/loading/shade.png");
    // soft as it is, a small picture does
    Object.assign(shade, { x: -150, y: -150, width: 300, height: 300 });
    this.loadingDB.addChild(shade);
    this.loadingDB.touchEnabled = true;
  }

  static get Ins(): Loading {
    Loading.ins ??= new Loading();
    return Loading.ins;
  }

  getState(): ObjectState {
    return this.State;
  }

  /** False if it was stopped before it showed. */
  async playLoading(delay = 1000): Promise<boolean> {
    const figure = this.loadingDB;
    // a scene switch takes away all figures, also this one
    const isLost = figure.State === ObjectState.Disabled;
    if (this.State === ObjectState.Ready && !isLost) return true;
    this.State = ObjectState.Ready;
    const start = ++this.starts;
    await Promise.all([figure.Load("loading"), new Promise((resolve) => setTimeout(resolve, delay))]);
    if (start !== this.starts || !figure.play("normal", 0)) return false;
    figure.x = Config.GameWidth / 2;
    figure.y = Config.GameHeight / 2;
    if (!figure.parent) Game.Layer.LoadIconLayout.addChildAt(figure, 0);
    return true;
  }

  stopLoading(): boolean {
    if (this.State === ObjectState.Initial) return true;
    this.State = ObjectState.Initial;
    this.starts++;
    this.loadingDB.Release();
    return true;
  }
}
