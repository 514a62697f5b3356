import {
  attempt,
  Button,
  Clock,
  classByName,
  Group,
  Image,
  type Node,
  registered,
  type TouchEvent,
  UIEvent,
} from "#engine";
import { AddChildBefore } from "../display/display-util";
import { finishFade } from "../display/effect";
import * as ResizeManager from "../display/resize-manager";
import { destroyUI } from "../display/ui-tools";
import * as Load from "../loading/load";
import * as Scenes from "../scene/scenes";
import { Config } from "../util/config";
import * as Console from "../util/console";
import * as Maths from "../util/maths";
import { Component } from "./component";
import { Controller } from "./controller";
import { ModuleManager } from "./module-manager";
import { ObjectState } from "./object-state";
import { PanelEvent } from "./panel-event";
import { Guide } from "./state";
import { ModalType, type PanelValues, UIValueType } from "./ui-value-type";
import { startUpdates, stopUpdates } from "./updates";
import { type ValueKey, ValueStore } from "./value-store";

/** Whether and where the module manager knows a panel. */
enum Registration {
  Never = 0,
  AtNextLoad = 1,
  Done = 2,
}

/** As long (ms) a finger may still be on its way to what a new panel has just covered. */
const GLANCE = 350;

/**
 * Base of all panels. A panel names its skin and resources, lays itself on a layer in `OnLoad` and adds its listeners
 * there; `Load` and `Release` may follow each other in any order, also while resources are on their way.
 */
@registered("fw.core.BaseControl", "fw.core.IBaseObject", "fw.core.ILoad", "fw.core.IInteract")
export class BaseControl extends Component {
  /** What the opener gave. A panel tells its type, and openers are held to it: `declare data: ChapterRecord;`. */
  override data: unknown = null;
  /** The tab that the opener asks for, the first element of `panelType`; 0 without one. Panels may tell its type too. */
  wantedTab: number = 0;
  skinNameStr = "";
  /** Resource groups or files that the first opening loads before the skin. */
  resGroupArr: string[] = [];
  isInit = false;
  /** A page or part inside another panel: not closed or reopened with the others. */
  isSubPanel = false;
  isSinglePanel = false;
  isShowLoading = true;
  /** Destroy at each release; otherwise the panel waits with its skin for the next opening. */
  isDestroyedOnRelease = false;
  /** Larger for each later opening. */
  openIndex = 0;
  modalGroup: Group | null = null;
  declare btnClose?: Button;
  declare btnHome?: Button;

  private _state = ObjectState.Initial;
  private registration = Registration.AtNextLoad;
  private readonly values = new ValueStore();
  /** Counts the times the skin was given up, so that a load from before doesn't bring it back. */
  private lives = 0;
  openedAt = 0;

  /** The first opening puts it on, after the resources. */
  override wearSkin(name: string): void {
    this.skinNameStr = name;
  }

  GetValue<T>(key: ValueKey<T>): T | null {
    return key.id === UIValueType.data.id ? (this.data as T | null) : this.values.get(key);
  }

  SetValue<T, V extends T | null>(key: ValueKey<T>, value: V): V {
    if (key.id === UIValueType.data.id) this.data = value ?? null;
    else this.values.set(key, value);
    if (key.id === UIValueType.panelType.id) this.wantedTab = Number((value as unknown[] | null)?.[0]) || 0;
    return value;
  }

  SetValues(values: PanelValues): void {
    for (const name of Object.keys(values) as (keyof PanelValues)[]) {
      this.SetValue<any, any>(UIValueType[name], values[name]);
    }
  }

  ClaerValue(): void {
    this.values.clear();
    this.data = null;
    this.wantedTab = 0;
  }

  get State(): ObjectState {
    return this._state;
  }

  set State(state: ObjectState) {
    const old = this._state;
    if (state === old) return;
    this._state = state;
    if (old === ObjectState.Initial || old === ObjectState.Loading) Controller.SendName(PanelEvent.Open, this);
  }

  get AutoRegisterToModuleManager(): boolean {
    return this.registration !== Registration.Never;
  }

  set AutoRegisterToModuleManager(register: boolean) {
    if (this.HasRegistered) Console.log("BaseControl.AutoRegisterToModuleManager", this.registration);
    else this.registration = register ? Registration.AtNextLoad : Registration.Never;
  }

  get HasRegistered(): boolean {
    return this.registration === Registration.Done;
  }

  setTouchEnabled(enabled: boolean): void {
    this.touchEnabled = enabled;
    this.touchChildren = enabled;
  }

  Load(): void {
    if (this._state !== ObjectState.Initial) return;
    this.State = ObjectState.Loading;
    if (this.registration === Registration.AtNextLoad) {
      this.registration = Registration.Done;
      ModuleManager.Ins.RegisterModule(this);
    }
    this.openIndex = Maths.Token();
    if (this.isInit) {
      this.openOrClose();
      return;
    }
    const life = this.lives;
    Load.Ins().load(
      this.resGroupArr,
      () => {
        if (!this.isInit && life === this.lives) this.openOrClose();
      },
      this,
      this.isShowLoading,
    );
  }

  /** A panel that fails to open would stay as a torso that nobody can close. */
  private openOrClose(): void {
    if (!attempt(() => this.open())) {
      const isOpening = this._state !== ObjectState.Initial;
      this.Release();
      this.leave();
      if (isOpening) Controller.SendName(PanelEvent.Failed, this);
    }
    Controller.SendName(PanelEvent.LoadComplete, this);
  }

  private open(): void {
    if (!this.isInit) {
      // off first: whoever clears `isInit` wants the same skin anew
      this.skinName = null;
      this.skinName = this.skinNameStr;
      this.isInit = true;
    }
    const opening = this.openIndex;
    const isClosed = () => this._state === ObjectState.Initial || this.openIndex !== opening;
    if (isClosed()) return;
    this.OnPreLoad();
    if (!isClosed()) this.OnLoad();
    if (!isClosed()) this.emit(PanelEvent.LoadComplete, this);
    else if (this._state === ObjectState.Initial) this.leave();
  }

  /** Runs when resources and skin are there, before `OnLoad`. */
  OnPreLoad(): void {
    this.openedAt = Clock.now();
    const modalType = this.GetValue(UIValueType.modalType);
    if (modalType) this.prepareMask(modalType);
    if (this.btnClose) this.onTap(this.btnClose, this.onTouchBtnClose);
    if (this.btnHome) this.onTap(this.btnHome, this.goHome);
    this.once(UIEvent.AddedToStage, this.onSeen, this);
  }

  private prepareMask(modalType: ModalType): void {
    this.modalGroup ??= buildMask();
    const mask = this.modalGroup;
    const stage = Config.getRootContainer();
    const fitToStage = () => mask.setSize(stage.width, stage.height);
    fitToStage();
    this.listenTo(stage, UIEvent.Resize, fitToStage);
    const shade: Image = mask.getChildByName("ui_mask");
    shade.touchEnabled = modalType !== ModalType.Shade;
    if (modalType === ModalType.TapToClose) {
      this.leaveOnTap(shade, this.onTouchBtnClose);
      // what lies beside the paper is the mask
      this.touchThrough = true;
    }
    // a skin may have one of its own
    if (this.GetValue(UIValueType.closeType) === 1) this.btnClose ??= mask.addChild(buildCloseButton());
  }

  /** As `onTap`, for the free places that lead out: nobody leaves by a tap that was meant for what lay there before. */
  protected leaveOnTap(part: Node, leave: (event: TouchEvent) => void): void {
    this.onTap(part, (event) => {
      if (Clock.now() - this.openedAt >= GLANCE) leave.call(this, event);
    });
  }

  private onSeen(): void {
    if (this.modalGroup && !this.modalGroup.parent) AddChildBefore(this.modalGroup, this);
    // The guides measure their targets at once, so nothing may move then.
    if (!Guide.IsNewPlayer2 && !Guide.IsLevelGuide) this.GetValue(UIValueType.fadeInEffect)?.(this);
    this.emit(PanelEvent.Open, this);
  }

  OnLoad(): void {
    const opening = this.openIndex;
    this.State = ObjectState.Ready;
    // Whoever hears of the opening may close the panel at once.
    if (this._state !== ObjectState.Ready || this.openIndex !== opening) return;
    const align = this.GetValue(UIValueType.alignType);
    if (align) ResizeManager.Add(this, align, this.OnResize);
    startUpdates(this);
  }

  /** Called after each alignment to the stage. */
  OnResize(): void {}

  /** Runs on every tick in classes that declare "fw.core.IUpdates". */
  OnUpdate(_time: number): boolean {
    return false;
  }

  onTouchBtnClose(): void {
    this.Release();
  }

  override Release(): void {
    if (this._state === ObjectState.Initial) return;
    this.State = ObjectState.Initial;
    this.endBelongings();
    if (this.HasRegistered) {
      this.registration = Registration.AtNextLoad;
      ModuleManager.Ins.UnRegisterModule(this);
    }
    if (!attempt(() => this.OnRelease())) BaseControl.prototype.OnRelease.call(this);
    if (this.isDestroyedOnRelease) this.Destroy();
  }

  OnRelease(): void {
    this.leave();
    if (this.registration === Registration.Never && this.modalGroup) this.giveUpSkin();
    this._state = ObjectState.Initial;
  }

  /** Takes everything off that an opening puts on the display or on the clocks. */
  private leave(): void {
    this.endBelongings();
    stopUpdates(this);
    this.off(UIEvent.AddedToStage, this.onSeen, this);
    ResizeManager.Remove(this);
    finishFade(this);
    this.modalGroup?.removeFromParent();
    this.removeFromParent();
  }

  Destroy(): void {
    if (this.GetValue(UIValueType.unDestroy)) return;
    this.Release();
    ModuleManager.Ins.RemoveRegisterModule(this);
    this.giveUpSkin();
  }

  private giveUpSkin(): void {
    destroyUI(this, this.resGroupArr);
    if (this.modalGroup) {
      if (this.btnClose?.parent === this.modalGroup) this.btnClose = undefined;
      this.modalGroup.destroy();
      this.modalGroup = null;
    }
    this.isInit = false;
    this.lives++;
  }

  private goHome(): void {
    this.Release();
    this.closeOtherPanel();
    Scenes.openMainScene();
  }

  closeOtherPanel(): void {
    ModuleManager.Ins.clearLastOpenPanel();
    ModuleManager.Ins.closeModule(false);
  }
}

/** The picture takes the touches, not the group. */
function buildMask(): Group {
  const mask = new Group();
  mask.touchThrough = true;
  const shade = new Image("assets/common/common_bg_gray.png");
  shade.name = "ui_mask";
  shade.left = shade.right = shade.top = shade.bottom = 0;
  mask.addChild(shade);
  return mask;
}

function buildCloseButton(): Button {
  const WidgetButton = classByName("aui.Button") ?? Button;
  const button: Button = new WidgetButton();
  button.name = "common_button_release";
  button.skinName = "common_button_release";
  button.left = button.bottom = 0;
  return button;
}
