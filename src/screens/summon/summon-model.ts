import { Emitter, type Node, registered, skinned } from "#engine";
import { Color, Component, Dates, DisplayUtil, DragonBones, DragonBonesEvent } from "#framework";
import { MsgHead, type SummonPool, type TableRow } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { Currency, Drop, DropType, User } from "#rules";
import { onMessage, send } from "#runtime";
import { SharedEffect } from "./shared-effect";

type PoolRow = TableRow<"summon_expend_data">;

/** A pool as the server and the tables describe it. */
export interface SummonPoolRecord {
  msg: SummonPool;
  cfg: PoolRow;
  /** The wish meter, in the pool that has one. */
  progress: number | null;
  totalProgress: number | null;
  /** The spirit that the limited pool is about. */
  limitSpirits: number | null;
}

export const isMeterFull = ({ progress, totalProgress }: SummonPoolRecord): boolean =>
  progress !== null && totalProgress !== null && progress >= totalProgress;

/** What a draw costs this player. */
export interface SummonCostResult {
  icon: string;
  count: number;
  /** 1 the first price can be paid, 2 the second, 3 neither; 0 there is no such draw. */
  result: number;
  /** The error text of a shortfall. */
  code: number;
  consumeType: number;
  consumeId: number;
}

const columns = { 1: "onceConsume", 2: "timesConsume" } as const;

/** Error texts of the things that a draw can cost. */
const shortfalls: [type: number, id: number | undefined, code: number][] = [
  [DropType.Cash, undefined, 1000022],
  [DropType.Currency, Currency.Friendship, 1000021],
  [DropType.Item, 1014, 1000019],
  [DropType.Item, 1015, 1000020],
];
const NOT_ENOUGH = 501;

/** The lights were drawn for smaller cards. */
const BESIDE_CARD = 1.5;

class CardLook extends skinned(Component, "ui_summon_spirits_get_result_look") {}

function cardPlaces(): DisplayUtil.Point[] {
  const look = new CardLook();
  const { spirit1, spirit2, spirit3, spirit4, spirit5, spirit6, spirit7, spirit8, spirit9, spirit10 } = look;
  const parts = [spirit1, spirit2, spirit3, spirit4, spirit5, spirit6, spirit7, spirit8, spirit9, spirit10];
  return parts.map(({ x, y }) => ({ x, y }));
}

/** What all panels of the summons share: the pool that was chosen, its prices, the effects, and who is new. */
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

  // ---- prices

  /** A draw has changed the pools, and the server hasn't told how. */
  private static isOutdated = false;

  static noteDraw(): void {
    SummonModel.isOutdated = true;
    send(MsgHead.DceSummonInterface);
  }

  static notePools(): void {
    SummonModel.isOutdated = false;
  }

  static isFree({ msg, cfg }: SummonPoolRecord): boolean {
    if (SummonModel.isOutdated) return false;
    const wait = Number.parseInt(msg.next_free, 10) - Dates.GetServerTime();
    return cfg.freeSummon === 1 && wait < 0 && msg.free_used < cfg.freeSummonNumebei;
  }

  /** Kind 1 is one draw, 2 are ten. The first price is taken whenever it can be paid. */
  static CheckCostEnough(kind: number, row: PoolRow): SummonCostResult {
    const column = columns[kind as keyof typeof columns];
    if (!column) return { icon: "", count: 0, result: 0, code: 0, consumeType: 0, consumeId: 0 };
    const price = (choice: "First" | "Second") => {
      const [type, id, count] = [
        row[`${column}Type${choice}`],
        row[`${column}Id${choice}`],
        row[`${column}Number${choice}`],
      ];
      const isEnough = User.getValueByDropType(type, id) >= count;
      return { shown: { icon: Drop.getDropIcon(type, id), count, consumeType: type, consumeId: id }, isEnough };
    };
    if (row[`${column}TypeFirst`] > 0) {
      const { shown, isEnough } = price("First");
      if (isEnough) return { ...shown, result: 1, code: 0 };
    }
    const { shown, isEnough } = price("Second");
    if (isEnough) return { ...shown, result: 2, code: 0 };
    return { ...shown, result: 3, code: SummonModel.getSelfErrorCode(shown.consumeType, shown.consumeId) };
  }

  static getSelfErrorCode(type: number, id: number): number {
    const found = shortfalls.find(([ofType, ofId]) => ofType === type && (ofId ?? id) === id);
    return found?.[2] ?? NOT_ENOUGH;
  }

  /** Things of the bag as "owned/needed", others as the plain amount. */
  static generateCostText({ consumeType, consumeId, count }: SummonCostResult): string {
    if (consumeType !== DropType.Item) return String(count);
    const owned = User.getValueByDropType(consumeType, consumeId);
    const { q_red, q_green } = Color.ColorKeywords;
    return `<font color='${owned < count ? q_red : q_green}'>${owned}</font>/${count}`;
  }

  // ---- the cards of ten draws

  private places: DisplayUtil.Point[] | undefined;

  /** Where the ten cards lie, as a skin shows it. */
  getCardItemsPosition(): DisplayUtil.Point[] {
    this.places ??= cardPlaces();
    return this.places;
  }

  showSummonTenPath(card: Node, x: number, y: number): DragonBones {
    const effect = this.besideCard(card, x, y, "path", DisplayUtil.AddChildBefore);
    effect.once(DragonBonesEvent.LOOP_COMPLETE, () => effect.Release());
    return effect;
  }

  showSummonTenSSRLight(card: Node, x: number, y: number): DragonBones {
    return this.besideCard(card, x, y, "glow", DisplayUtil.AddChildBefore);
  }

  showSummonTenSSRStars(card: Node, x: number, y: number): DragonBones {
    return this.besideCard(card, x, y, "star", DisplayUtil.AddChildAfter);
  }

  private besideCard(
    card: Node,
    x: number,
    y: number,
    clip: string,
    place: typeof DisplayUtil.AddChildBefore,
  ): DragonBones {
    const effect = new DragonBones();
    effect.Load("ui_effect_summon_touxiang", 1, () => {
      Object.assign(effect, { x, y, scaleX: BESIDE_CARD, scaleY: BESIDE_CARD });
      place(effect, card);
      effect.play(clip);
    });
    return effect;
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

onMessage(MsgHead.DseSummon, (_id, { code }) => {
  if (!code) SummonModel.noteDraw();
});
onMessage(MsgHead.DseSummonInterface, SummonModel.notePools);

// An entry is 10 × spirit; its awakened look is one more.
onMessage(MsgHead.DseCollectOpt, (_id, { type, active_id }) => {
  if (type === CollectOpt.Found && active_id % 10 === 0) SummonModel.Instance.collectIds.push(active_id / 10);
});
