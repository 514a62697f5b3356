/*
 * Hides a scene switch behind a scroll. Loading waits a limited time for a picture, unrolls
 * `scroll.length` from 0 to 1 and then sends `CloseDoorEvent`. Releasing runs the length back to
 * 0, and only after that cleans up and sends `OpenDoorEvent`. All switches share the instance from
 * `Ins`, so a new one may begin while the last is still rolling up; `finishOpening` settles that
 * case.
 */
import { Ease, Rect, registered, Tween, UIEvent } from "#engine";
import { BaseControl, Config, Controller, DragonBones, Maths, ResizeAlign, skinned } from "#framework";
import { Game } from "#runtime";
import { getRandomTip } from "./tips";

/** A picture that isn't there by then is done without. */
const PICTURE_PATIENCE = 1500;
const PICTURES = 6;
const REVIEW_PICTURES = 8;

/** The curtain of every scene switch: a painted scroll that unrolls over the screen, and rolls up again. */
@registered("game.ui.loading.LoadingScene")
export class LoadingScene extends skinned(BaseControl, "ui_loading_switch") {
  /** On the bus: the screen is covered; it is open again. */
  static readonly CloseDoorEvent = "CloseDoorEvent";
  static readonly OpenDoorEvent = "OpenDoorEvent";
  private static ins?: LoadingScene;

  private curImg = "";
  private readonly lantern = new DragonBones();
  /** How far it has come down, from 0 to 1. */
  private readonly scroll = { length: 0 };
  /** Ends the rolling up at once. */
  private finishOpening: (() => void) | null = null;

  constructor() {
    super();
    this.resGroupArr = ["ui_loading_switch"];
    this.isSubPanel = true;
    this.isShowLoading = false;
    this.SetValues({ alignType: ResizeAlign.FILL });
  }

  static get Ins(): LoadingScene {
    LoadingScene.ins ??= new LoadingScene();
    return LoadingScene.ins;
  }

  override Load(): void {
    // Completes a rolling up that is still under way, its `OpenDoorEvent` included. Otherwise its
    // end would release the curtain that is just being loaded again.
    this.finishOpening?.();
    super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    // A rolling up that was cut short leaves a length between 0 and 1. It is set back and applied
    // before the curtain joins the layer, so that no part of the old sheet shows.
    this.scroll.length = 0;
    this.OnResize();
    Game.Layer.LoadIconLayout.addChild(this);
    this.showTip();
    this.every(3000, this.showTip);
    this.star1.play();
    this.showLantern();
    this.showPicture(this.close);
  }

  private showTip(): void {
    this.tipTxt.text = getRandomTip();
  }

  /**
   * `OnLoad` doesn't wait for this, so a slow figure can't hold up the closing.
   */
  private async showLantern(): Promise<void> {
    await this.lantern.Load("loading");
    if (this.lantern.play("normal", 0)) this.figure.addChild(this.lantern);
  }

  private showPicture(done: () => void): void {
    const { loading_decImg, bgImg, middleGroup } = this;
    bgImg.visible = Config.IsAudit;
    middleGroup.visible = !Config.IsAudit;
    if (Config.IsAudit) bgImg.source = `assets/bigpic/bigpic_area0${Maths.randomInt(REVIEW_PICTURES) + 1}.jpg`;
    let isWaiting = true;
    const goOn = () => {
      // The timer and the picture can both arrive here; the flag lets the first one through.
      // `call` is needed because `close` is handed over as a bare method.
      if (isWaiting) done.call(this);
      isWaiting = false;
    };
    this.after(PICTURE_PATIENCE, goOn);
    // Listens before the source is set, so a picture that is there at once is heard too.
    this.listenTo(loading_decImg, UIEvent.Loaded, goOn);
    this.curImg = `assets/icon/loading/loading_switch${Maths.randomInt(PICTURES) + 1}.jpg`;
    loading_decImg.source = this.curImg;
  }

  private close(): void {
    this.roll(1, 400, () => Controller.SendName(LoadingScene.CloseDoorEvent));
  }

  private roll(length: number, ms: number, done: () => void): void {
    Tween.of(this.scroll, { override: true, onChange: () => this.OnResize() })
      .to({ length }, ms, Ease.sineInOut)
      .call(done);
  }

  /**
   * With a height of 1000 and a rod of 100, length 0 puts the rod at -100, just above the screen;
   * 0.5 clips the sheet at 500 with the rod at 450; 1 puts the rod at 1000, just below.
   */
  override OnResize(): void {
    const end = this.height * this.scroll.length;
    this.sheet.clip = new Rect(0, 0, this.width, end);
    this.rod.y = end - this.rod.height * (1 - this.scroll.length);
  }

  override OnRelease(): void {
    this.finishOpening = () => {
      this.finishOpening = null;
      Tween.stopAll(this.scroll);
      this.lantern.Release();
      // The skin's parts are touched only after initialisation, as a release can come before it.
      if (this.isInit) {
        this.star1.stop();
        this.loading_decImg.source = null;
      }
      Game.Loader.remove(this.curImg);
      super.OnRelease();
      Controller.SendName(LoadingScene.OpenDoorEvent);
    };
    // Off the stage there is nothing to roll up, so the cleaning up and the event follow at once.
    if (this.onStage) this.roll(0, 500, this.finishOpening);
    else this.finishOpening();
  }
}
