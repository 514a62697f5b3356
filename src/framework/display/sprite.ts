/*
 * Turns a skeletal player into a fighter with a named show, a shadow and a queue of actions.
 * OnLoad puts the fighter into its layer and loads the player, which then plays the current show.
 * Changes of show go through ShowEx, which tells listeners; loop ends and two frame labels are
 * told on as well. The queue moves only when OnUpdate is called. OnRelease undoes OnLoad, so that
 * the fighter can be loaded again.
 */
import { Image, type Node, registered, UIEvent } from "#engine";
import { BaseObject } from "../core/base-object";
import { ObjectState } from "../core/object-state";
import { valueKey } from "../core/value-store";
import { List } from "../data/list";
import type { EventFlow } from "./actions/event-flow";
import type { SpriteAction } from "./actions/sprite-action";
import { half, type Point } from "./display-util";
import { DragonBones, DragonBonesEvent } from "./dragon-bones";
import { SpriteShow } from "./sprite-show";

/** The fighter's current unit of the battle's script. */
export const curBattleOneUnit = valueKey<{ effectlist?: { type: number }[] }>(105);

const STUNNED = 101;

/** What a fighter tells of its animation. */
export class SpriteShowEvent {
  static readonly ShowEnd = "ShowEnd";
  /**
   * This value and the next equal the animation's frame labels, so onFrameEvent can use a label as
   * the event type.
   */
  static readonly ShowAtkEffect = "atkEffectEvent";
  static readonly ShowGetHitEffect = "getHitEffectEvent";
  static readonly ShowLoopCamplete = "ShowLoopCamplete";

  constructor(
    readonly type: string,
    readonly SourceSprite: Sprite,
    readonly Show: string,
    readonly ShowOld: string,
  ) {}
}

/** A fighter: a skeletal player with a current animation (its "show") and a shadow. */
@registered("fw.display.Sprite")
export class Sprite extends BaseObject {
  /** The fighter's model and the number of its atlas pages. */
  Template: { mode: { SpiritsModel: string; TextureCounts: number } } | null = null;
  readonly db = new DragonBones();
  /**
   * The last count given to ShowEx. Show and the end of a load use it again: after ShowEx("hit",
   * 1) a plain Show = "standby" plays once too.
   */
  dbPlayTimes = 0;
  private _show: string = SpriteShow.standby;
  private _showHashId = 0;
  private actions: List<SpriteAction> | null = null;

  constructor(private _parentLayer: Node) {
    super();
    this.AutoRegisterToModuleManager = false;
  }

  get parentLayer(): Node {
    return this._parentLayer;
  }

  set parentLayer(layer: Node) {
    this._parentLayer = layer;
    if (this.parent) layer.addChild(this);
  }

  override OnLoad(): void {
    super.OnLoad();
    if (this.parent !== this._parentLayer) this._parentLayer.addChild(this);
    // Keeps a repeated OnLoad from adding the listeners twice.
    if (this.db.parent !== this) {
      this.db.on(DragonBonesEvent.LOOP_COMPLETE, this.onLoopComplete, this);
      this.db.on(DragonBonesEvent.FRAME_EVENT, this.onFrameEvent, this);
      this.addChild(this.db);
    }
    const mode = this.Template?.mode;
    // The show is read when the files are there, so one chosen during the load is the one that
    // plays.
    if (mode) this.db.Load(mode.SpiritsModel, mode.TextureCounts, () => this.db.play(this._show, this.dbPlayTimes));
  }

  override OnRelease(): void {
    super.OnRelease();
    this.ClearActions();
    this.db.off(DragonBonesEvent.LOOP_COMPLETE, this.onLoopComplete, this);
    this.db.off(DragonBonesEvent.FRAME_EVENT, this.onFrameEvent, this);
    this.db.Release();
    // Also takes out a player that never got an armature, whose Release returns before leaving its
    // parent. Left in place, it would make the next OnLoad skip the listeners.
    this.removeChildren();
  }

  private onLoopComplete(): void {
    this.tell(SpriteShowEvent.ShowLoopCamplete);
  }

  private onFrameEvent({ EventObject: { frameLabel } }: DragonBonesEvent): void {
    if (frameLabel === SpriteShowEvent.ShowAtkEffect || frameLabel === SpriteShowEvent.ShowGetHitEffect) {
      this.tell(frameLabel);
    }
  }

  /**
   * Loop and frame events carry the current show as the old one too; ShowEx hands over the one
   * before.
   */
  private tell(type: string, old = this._show): void {
    this.emit(type, new SpriteShowEvent(type, this, this._show, old));
  }

  /** Rises with every show. */
  get ShowHashId(): number {
    return this._showHashId;
  }

  get Show(): string {
    return this._show;
  }

  /** A stunned fighter that should stand by reels instead. */
  set Show(show: string) {
    // Without a unit or an effect list this is undefined and counts as not stunned. Calling ShowEx
    // directly skips the check.
    const isStunned = this.GetValue(curBattleOneUnit)?.effectlist?.some((effect) => effect.type === STUNNED);
    this.ShowEx(show === SpriteShow.standby && isStunned ? SpriteShow.dizzy : show, this.dbPlayTimes);
  }

  /** 0 times shows without end. */
  ShowEx(show: string, times = 0): void {
    const old = this._show;
    this._showHashId++;
    this.dbPlayTimes = times;
    this._show = show;
    // Before the fighter is ready the show is only stored, for OnLoad to play; listeners are told
    // either way.
    if (this.State === ObjectState.Ready) this.db.play(show, times);
    this.tell(SpriteShowEvent.ShowEnd, old);
  }

  stop(pause = true): void {
    this.db.stop(pause);
  }

  setShowShadow(show: boolean, image = "assets/battle_ui/battle_shadow.png"): void {
    this.getChildByName("showShadow")?.removeFromParent();
    if (!show) return;
    const shadow = new Image();
    shadow.name = "showShadow";
    shadow.source = image;
    const centre = () => {
      shadow.x = half(-shadow.width);
      shadow.y = half(-shadow.height);
    };
    shadow.on(UIEvent.Loaded, centre);
    // Centres with the size known so far, and again once the picture has loaded: 80 wide gives x =
    // -40.
    centre();
    this.addChildAt(shadow, 0);
  }

  /** Where the player stands inside the fighter. */
  get CenterPoint(): Point {
    return { x: this.db.x, y: this.db.y };
  }

  set CenterPoint({ x, y }: Point) {
    this.db.x = x;
    this.db.y = y;
  }

  /** The fighter's origin in stage coordinates. */
  getGlobalPoint(): Point {
    return this.localToGlobal(0, 0);
  }

  AddAction(action: SpriteAction): void {
    this.InsertAction(action, this.actions?.Count ?? 0);
  }

  /**
   * Only the action at index 0 is driven, so one inserted there holds up the action that was
   * running.
   */
  InsertAction(action: SpriteAction, index: number): void {
    this.actions ??= new List();
    action.Owner = this;
    action.AddActionCompletedListener(this.onActionCompleted, this);
    this.actions.Insert(action, index);
  }

  ClearActions(resetShow = true): void {
    const dropped = this.actions;
    // The queue is detached and each listener removed before Cancel, so a cancelled action can't
    // reach onActionCompleted and change the show.
    this.actions = null;
    for (const action of dropped?.Enumerator ?? []) {
      action.RemoveActionCompletedListener(this.onActionCompleted, this);
      action.Cancel();
    }
    if (resetShow) this.Show = SpriteShow.standby;
  }

  /** Drives the fighter's own queue; for subclasses with the per-frame hook, or whoever calls it. */
  OnUpdate(time: number): boolean {
    const action = this.actions?.ItemAt(0);
    // One call executes a fresh action; updates begin with a later call.
    if (action?.State === ObjectState.Initial) action.Execute();
    else if (action?.State === ObjectState.Ready) action.OnUpdate(time);
    return false;
  }

  private onActionCompleted({ Source }: EventFlow): void {
    const action = Source as SpriteAction;
    action.RemoveActionCompletedListener(this.onActionCompleted, this);
    // Done before the show changes, so that ShowEnd listeners find the queue without the finished
    // action.
    this.actions?.Remove(action);
    if (!this.actions?.Count) this.actions = null;
    if (action.ToWaitingShow) this.Show = SpriteShow.standby;
  }
}
