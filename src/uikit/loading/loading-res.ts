import { type Group, registered, Storage } from "#engine";
import { BaseControl, Config, Maths, PlatformType, platform, skinned } from "#framework";
import { getRandomTip } from "./tips";

/** On the device: a start-up has come to its end here before. */
const RETURNING = "game.ui.loading.LoadingRes.isFirst";
const BAR_LENGTH = 556;
/** Where the bar and its runner begin. */
const BAR_START = 20;

/** The progress screen of the start-up. It stays until the login has something to show. */
@registered("game.ui.loading.LoadingRes")
export class LoadingRes extends skinned(BaseControl, "ui_loading_res") {
  private static ins?: LoadingRes;
  private readonly isReturning = Boolean(Storage.get(RETURNING));
  private readonly progress = { length: BAR_START, percent: 0 };
  private container: Group | null = null;
  private callBack: (() => void) | null = null;
  private readyCall: (() => void) | null = null;
  private isComplete = false;
  private isAutoClose = false;

  constructor() {
    super();
    this.AutoRegisterToModuleManager = false;
    this.isDestroyedOnRelease = true;
    this.isShowLoading = false;
    this.resGroupArr = ["ui_loading_res", "assets/ui/loadingres/loadingress.json"];
    this.left = this.right = this.top = this.bottom = 0;
  }

  static get Ins(): LoadingRes {
    LoadingRes.ins ??= new LoadingRes();
    return LoadingRes.ins;
  }

  setContent(container: Group, _flag?: boolean): void {
    this.container = container;
  }

  /** Called once, when the bar is full. */
  setCallBack(callBack: () => void): void {
    this.callBack = callBack;
  }

  /** Called once, when the screen is there. */
  setReadyCall(readyCall: () => void): void {
    this.readyCall = readyCall;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.container?.addChild(this);
    // the page shows a picture of its own until now
    (globalThis as { closeLoadingView?(): void }).closeLoadingView?.();
    if (Config.IsAudit && platform.platformType !== PlatformType.App)
      this.background.source = "assets/bigpic/bigpic3.jpg";
    this.running.play();
    this.activity.play();
    this.showTips();
    this.draw();
    const { readyCall } = this;
    this.readyCall = null;
    readyCall?.();
  }

  private showTips(): void {
    const showTip = () => {
      this.warmTipTxt.text = getRandomTip(this.isReturning ? "true" : "");
    };
    this.every(this.isReturning ? 4000 : 2000, showTip);
    if (this.isReturning) showTip();
    else this.vipImg.source = "web/viptip.png";
  }

  /** Steps too small to see are left out. */
  setProgress(done: number, total: number): void {
    const length = Maths.numPrecentage(done, total, BAR_LENGTH);
    if (length <= BAR_START || this.isComplete) return;
    this.isComplete = done >= total;
    const percent = Maths.numPrecentage(done, total, 100);
    const move = this.tween(this.progress, { override: true, onChange: () => this.draw() });
    move.to({ length, percent }, 20);
    if (this.isComplete) move.call(this.finish, this);
  }

  private draw(): void {
    const { length, percent } = this.progress;
    this.fill.width = length;
    this.flag.x = length - BAR_START;
    this.preTxt.text = length > BAR_START ? `Loading...${Math.floor(percent)}%` : "";
    this.vipImg.visible = percent > 50;
  }

  private finish(): void {
    const { callBack } = this;
    this.callBack = null;
    callBack?.();
    if (this.isAutoClose) this.Release();
  }

  /** Closes now, or as soon as everything is loaded. */
  DelayRelease(): void {
    this.isAutoClose = true;
    if (this.isComplete && !this.callBack) this.Release();
  }

  override OnRelease(): void {
    Storage.set(RETURNING, "true");
    super.OnRelease();
  }
}
