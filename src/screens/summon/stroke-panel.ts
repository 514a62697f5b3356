import { Ease, Group, skinned, type TouchEvent } from "#engine";
import { DisplayUtil, type DragonBones, DragonBonesEvent, TouchMoveCtrl } from "#framework";
import { type DseSummon, MsgHead } from "#protocol";
import { Socket } from "#runtime";
import { FullPanel, playSound, tutorial } from "#uikit";
import type { SummonPoolRecord } from "./pools";
import { ScrawlBoard } from "./scrawl-board";
import { SummonModel } from "./summon-model";

/** Of the stroke that the light takes in. */
const SMALL = 0.3;
/** Milliseconds. */
const SPARKS = 1000;
const PATIENCE = 1500;

/**
 * The player calls the spirit with a stroke of any shape. It shrinks into the light; then the request goes out, and whoever
 * comes is shown over this panel. A tap leads to the end.
 */
export abstract class StrokePanel extends skinned(FullPanel, "summon_board") {
  protected pool: SummonPoolRecord | null = null;
  private board: ScrawlBoard | null = null;
  private touches: TouchMoveCtrl | null = null;
  private hasCalled = false;
  /** Ends what is playing. */
  private skip: (() => void) | null = null;
  /** Nobody waits any more for the end of the clip that is played, or still loaded. */
  private forget = () => {};

  override OnLoad(): void {
    super.OnLoad();
    this.listen(MsgHead.DseSummon, this.answered);
    this.listen(Socket.SocketCONNECT, this.Release);
    this.onTap(this.touchLayer, () => this.skip?.());
    this.own(() => this.clear());
    this.Initialize();
  }

  protected abstract send(pool: SummonPoolRecord): void;

  /** Everything is ready for a stroke, also for the next one. */
  Initialize(): void {
    this.clear();
    this.hasCalled = false;
    this.pool = SummonModel.Instance.CurrentPoolData;
    if (!this.pool) {
      this.Release();
      return;
    }
    this.fourJiao.visible = this.closeGroup.visible = this.touchBegin.visible = true;
    const board = new ScrawlBoard(this.width, this.height);
    this.board = board;
    DisplayUtil.AddChildBefore(board, this.touchLayer);
    this.touches = new TouchMoveCtrl(this.touchLayer);
    this.touches.BindXChange(board, "DrawX");
    this.touches.BindYChange(board, "DrawY");
    this.touches.BindMoveBeginFunc(this, this.strokeBegan);
    this.touches.BindMoveEndFunc(this, this.strokeEnded);
    this.play(this.idleClip, 0);
  }

  /** Plays while the board waits; the clip after it takes the stroke in. */
  protected get idleClip(): string {
    return "one_01";
  }

  private strokeBegan({ stageX, stageY }: TouchEvent): void {
    const { x, y } = this.touchLayer.globalToLocal(stageX, stageY);
    if (DisplayUtil.PointInRect({ x, y }, this.touchBegin)) this.board?.begin(x, y);
  }

  private strokeEnded(): void {
    const { board } = this;
    if (!board?.drawing) return;
    tutorial()?.setBattle();
    board.drawing = false;
    this.touches?.Release();
    this.touches = null;
    this.fourJiao.visible = this.closeGroup.visible = this.touchBegin.visible = false;
    const { width, height, effectLayer } = this;
    const way = {
      x: width / 2 - (width * SMALL) / 2,
      y: effectLayer.y - (height * SMALL) / 2,
      scaleX: SMALL,
      scaleY: SMALL,
    };
    this.tween<ScrawlBoard>(board).to(way, 500, Ease.quadIn).call(this.swallow, this);
  }

  /** The stroke turns in the light until that has taken it in. */
  private swallow(): void {
    playSound("summon_draw.mp3");
    this.play(this.idleClip.replace("01", "02"), 1, this.finale);
  }

  private finale(): void {
    this.dropBoard();
    this.sparks.start(SPARKS);
    this.play("one_03", 1, this.called);
  }

  private called(): void {
    this.clear();
    this.hasCalled = true;
    if (!this.pool) return;
    SummonModel.Instance.watchCollectInfos();
    this.send(this.pool);
    // the answer may take its time, and is shown wherever the player is
    this.after(PATIENCE, () => {
      this.closeGroup.visible = true;
    });
  }

  private answered({ code }: DseSummon): void {
    if (code) this.Release();
    // whom an earlier stroke has called comes in the middle of this one, which would go on unseen
    else if (!this.hasCalled) this.Initialize();
  }

  private play(clip: string, times: number, then?: () => void): void {
    const model = SummonModel.Instance;
    this.forget();
    this.effectLayer.removeChildren();
    let isWanted = true;
    this.forget = () => {
      isWanted = false;
    };
    const start = (effect: DragonBones) => {
      if (!isWanted) return;
      Object.assign(effect, { x: 0, y: 0 });
      this.effectLayer.addChild(effect);
      if (clip === "one_02") effect.replaceSlotDisplay("slotImg", this.carried());
      effect.play(clip, times);
      if (!then) return;
      const next = () => {
        this.skip = null;
        this.forget();
        then.call(this);
      };
      this.forget = () => effect.off(DragonBonesEvent.LOOP_COMPLETE, next);
      effect.on(DragonBonesEvent.LOOP_COMPLETE, next);
      this.skip = next;
    };
    if (clip.startsWith("ten")) model.withEffectTen(start, this);
    else model.withEffectOne(start, this);
  }

  /** The stroke around the point on which the effect turns. */
  private carried(): Group {
    const group = new Group();
    if (this.board) {
      Object.assign(this.board, { x: (-this.width * SMALL) / 2, y: (-this.height * SMALL) / 2 });
      group.addChild(this.board);
    }
    return group;
  }

  private dropBoard(): void {
    SummonModel.Instance.dbEffectAniOne?.replaceSlotDisplay("slotImg", null);
    this.board?.destroy();
    this.board = null;
  }

  private clear(): void {
    this.skip = null;
    this.forget();
    this.touches?.Release();
    this.touches = null;
    this.dropBoard();
    this.sparks.stop();
    this.effectLayer.removeChildren();
  }
}
