import { Emitter, registered } from "#engine";
import type { DragonBones } from "#framework";
import { MsgHead } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { onMessage } from "#runtime";
import type { SummonPoolRecord } from "./pools";
import { SharedEffect } from "./shared-effect";

/** What all panels of the summons share: the pool that was chosen, the effects, and who is new. */
@registered("game.ui.summon.SummonModel")
export class SummonModel extends Emitter {
  static readonly EFFECT_ANI_ONE_LOADED = "EFFECT_ANI_ONE_LOADED";
  static readonly EFFECT_ANI_TEN_LOADED = "EFFECT_ANI_TEN_LOADED";
  private static instance?: SummonModel;

  /** The pool that the carousel has come to rest on. */
  CurrentPoolData: SummonPoolRecord | null = null;
  limitspirit = 0;
  /** Off while the carousel is being filled. */
  soundEnabled = false;
  /** Spirits that have just entered the codex. */
  collectIds: number[] = [];

  private readonly one = new SharedEffect("ui_effect_summon_02", (effect) =>
    this.emit(SummonModel.EFFECT_ANI_ONE_LOADED, effect),
  );
  private readonly ten = new SharedEffect("ui_effect_summon_01", (effect) =>
    this.emit(SummonModel.EFFECT_ANI_TEN_LOADED, effect),
  );
  private readonly tips = new SharedEffect("ui_effect_newguide_strongtips");
  readonly LoadEffectAniOne = this.one.load;
  readonly LoadEffectAniTen = this.ten.load;
  readonly LoadEffectTips = this.tips.load;

  static get Instance(): SummonModel {
    SummonModel.instance ??= new SummonModel();
    return SummonModel.instance;
  }

  get dbEffectAniOne(): DragonBones | null {
    return this.one.player;
  }

  get dbEffectAniOneLoaded(): boolean {
    return this.one.isLoaded;
  }

  get dbEffectAniTen(): DragonBones | null {
    return this.ten.player;
  }

  get dbEffectAniTenLoaded(): boolean {
    return this.ten.isLoaded;
  }

  get dbEffectTips(): DragonBones | null {
    return this.tips.player;
  }

  /** Lends the effect of single draws, as soon as it is there. */
  withEffectOne(use: (effect: DragonBones) => void, owner: unknown): void {
    this.lend(this.one, SummonModel.EFFECT_ANI_ONE_LOADED, use, owner);
  }

  withEffectTen(use: (effect: DragonBones) => void, owner: unknown): void {
    this.lend(this.ten, SummonModel.EFFECT_ANI_TEN_LOADED, use, owner);
  }

  private lend(
    { isLoaded, player, load }: SharedEffect,
    event: string,
    use: (effect: DragonBones) => void,
    owner: unknown,
  ) {
    if (player && isLoaded) use.call(owner, player);
    else {
      this.once(event, use, owner);
      load();
    }
  }

  /** Gives up the effects. */
  releaseDro(): void {
    for (const effect of [this.one, this.ten, this.tips]) effect.release();
  }

  // ---- who is new

  /** The codex tells of new spirits by itself; a draw only begins a new list. */
  watchCollectInfos(): void {
    this.collectIds = [];
  }

  stopWatchCollectInfos(): void {
    this.collectIds = [];
  }

  checkCollectInfos(spiritId: number): boolean {
    return this.collectIds.includes(spiritId);
  }
}

// An entry is 10 × spirit; its awakened look is one more.
onMessage(MsgHead.DseCollectOpt, (_id, { type, active_id }) => {
  if (type === CollectOpt.Found && active_id % 10 === 0) SummonModel.Instance.collectIds.push(active_id / 10);
});
