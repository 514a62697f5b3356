/*
 * Runs the fishing game: the player picks a bait, pays or uses a free cast, and watches throw,
 * bite and catch as a chain of tweens. A cast is handed to the suspense object, whose callbacks
 * lead from the answer to the approaching shadow and at last back to rest. The approach sets up
 * the catch, the shadow nibbles and hooks itself, and a strike, by tap or by timer, lets the catch
 * leap out. Nearly all the steps move the same rod, float and fish, so each new one has to
 * override the tweens before it.
 */
import { Ease, type Image, registered } from "#engine";
import { skinned } from "#framework";
import { type DseHokkaidoFishingOpt, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { Fishing } from "#protocol/requests/games";
import { Activity, ActivityRegistry, Drop, type DropDescriptor } from "#rules";
import { floatError, floatText, Game, GlobalSystem, keepWhenRefused, openPanel, Purse, send, text } from "#runtime";
import { Button, CommonTop, FullPanel, ItemGrid, layWay, playSound, showGained, TopCommonId } from "#uikit";
import { closedWithEvent, endWithEvent } from "../end-with-event";
import { shower } from "../shower";
import { Suspense } from "../suspense";
import { placeText } from "./event";

/** Free casts in all, the price of one and of ten, unless the event says otherwise. */
const DEFAULTS = [3, 10, 100];
/**
 * Length from the rod's pivot to its tip, for working out where the line starts.
 */
const ROD = 600;
const IDLE = -18;
/** Until the float lies in the water, and a little longer. */
const THROW_MS = 1250;
/**
 * Where the float lands; rings, bites and the fish's path are all measured from here.
 */
const WATER = { x: 230, y: 650 };
const DROP = "assets/ui/games/drop.png";
/** What bites shows as a shadow first: the better, the larger and the warmer. */
const SHADOWS = [0x14203c, 0x14203c, 0x14503c, 0x1c4a8c, 0x5c2a9c, 0xd87a1c, 0xd8402f];

// cast(), draw() and the rank panel read these from the stored answer, so a refusal must not blank
// them.
keepWhenRefused(MsgHead.DseHokkaidoFishingOpt, "freetime", "score", "ranklist");

@registered("game.ui.activity.MasterFishingUI")
export class MasterFishingUI extends skinned(FullPanel, "ui_master_fishing") {
  private readonly biting = new Suspense(this, MsgHead.DceHokkaidoFishingOpt, {
    land: (answer) => this.approach(answer),
    rest: () => {
      this.rest();
      this.draw();
    },
    gained: ({ droplist }) => droplist,
  });
  /**
   * 1 to 3 for the chosen bait, 0 for none; the number goes to the server as fishtype.
   */
  private bait = 0;
  private caught: DropDescriptor[] = [];
  private cells: ItemGrid[] = [];
  private nibbles = 1;
  /** What a tap on the water brings forward. */
  private next: (() => void) | null = null;
  private freeTotal = 0;
  private one = 0;
  private ten = 0;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.MASTER_FISHING);
    this.bait = 0;
    const { param, start, end } = ActivityRegistry.getActivityData(1, EventGroup.Fishing);
    // The event's numbers count only when both prices are there; otherwise all three defaults
    // hold, the free casts included.
    const isPriced = param?.[4] && param[5];
    [this.freeTotal, this.one, this.ten] = isPriced ? [param[0], param[4], param[5]].map(Number) : DEFAULTS;
    this.countdown.text = Activity.getActivityTimeStr(start, end);
    this.rest();
    this.onTap(this.reward, () => openPanel("game.ui.activity.MasterFishingRewardIntroUI"));
    this.onTap(this.rankbtn, () => openPanel("game.ui.activity.MasterFishingScoreRankUI"));
    this.onTap(this.synthetic, () => Button.gotoPanel("game.ui.piece.PieceUI", 2));
    this.onTap(this.once_time, () => this.cast(Fishing.Cast));
    this.onTap(this.ten_times, () => this.cast(Fishing.CastTen));
    for (const [i, button] of [this.bait1, this.bait2, this.bait3].entries()) {
      this.onTap(button, () => this.choose(i + 1));
    }
    this.onTap(this.cover, () => this.next?.());
    // Closing in the middle of a catch releases the cells that still hang there.
    this.own(() => this.hang([]));
    this.listen(MsgHead.DseHokkaidoFishingOpt, this.answered);
    endWithEvent(this, EventGroup.Fishing, () => this.biting.isOn);
    // Casting waits for the first accepted answer: draw() switches both buttons on.
    this.once_time.enabled = this.ten_times.enabled = false;
    this.choose(0);
    send(MsgHead.DceHokkaidoFishingOpt, { optype: Fishing.State });
  }

  /**
   * The hint floats only when a bait follows none, not on a change from one to another; choose(0)
   * clears all marks without a word.
   */
  private choose(bait: number): void {
    if (bait && !this.bait) floatText(text("activity.fishing_1"));
    this.bait = bait;
    for (const [i, mark] of [this.selected1, this.selected2, this.selected3].entries()) mark.visible = i + 1 === bait;
  }

  /**
   * The checks run from the cheapest to the one that may wait for the player, and the screen is
   * covered only after begin() has agreed, so a cast that stops early leaves nothing to undo. Free
   * casts count for the single throw alone: with two left, ten rods still go through the check for
   * the full price.
   */
  private async cast(optype: Fishing): Promise<void> {
    if (!this.bait) {
      floatText(text("activity.fishing_2"));
      return;
    }
    if (closedWithEvent(this, EventGroup.Fishing)) return;
    const { freetime = 0 } = Game.GameData.getValue(MsgHead.DseHokkaidoFishingOpt) ?? {};
    const isFree = optype === Fishing.Cast && freetime > 0;
    if (!isFree && !(await GlobalSystem.CostCheck(Purse.Cash, optype === Fishing.Cast ? this.one : this.ten))) return;
    if (!this.biting.begin({ optype, fishtype: this.bait }, THROW_MS)) return;
    this.cover.visible = true;
    CommonTop.hold(this.compUserInfo, true);
    this.throwLine();
  }

  /** The rod's tip, which the line hangs on. */
  private tie(): void {
    // Angle 0 points straight up. At the idle -18 the tip lies about 185 to the left of the pivot
    // and 571 above it (600 times sine and cosine).
    const angle = (this.rod.angle * Math.PI) / 180;
    const tip = { x: this.rod.x + Math.sin(angle) * ROD, y: this.rod.y - Math.cos(angle) * ROD };
    // The line meets the float 80 above its origin, shrunk along with it: 64 at scale 0.8.
    layWay(this.thread, tip, { x: this.float.x, y: this.float.y - 80 * this.float.scaleY });
  }

  /**
   * Brings back the idle picture from whatever point the cast has reached. The empty overriding
   * tweens stop the endless loops of bob() and tug(), which would go on moving the parts after
   * their values are set.
   */
  private rest(): void {
    this.cover.visible = false;
    this.next = null;
    CommonTop.hold(this.compUserInfo, false);
    for (const part of [this.rod, this.float, this.fish, this.bite]) this.tween(part, { override: true });
    Object.assign(this.rod, { angle: IDLE });
    Object.assign(this.float, { x: 424, y: 760, alpha: 1, scaleX: 0.8, scaleY: 0.8 });
    this.fish.alpha = this.bite.alpha = 0;
    this.tie();
    this.tween(this.float, { loop: true, onChange: () => this.tie() })
      .to({ x: 436 }, 1300, Ease.sineInOut)
      .to({ x: 424 }, 1300, Ease.sineInOut);
  }

  /** Back, forward, and the float flies. */
  private throwLine(): void {
    // The line is no child of rod or float, so whatever moves one of them has to tie it anew on
    // every change.
    const tie = () => this.tie();
    playSound("town_begin.mp3");
    this.tween(this.rod, { override: true, onChange: tie })
      .to({ angle: 14 }, 150, Ease.quadOut)
      .to({ angle: -42 }, 130, Ease.quadIn)
      .to({ angle: -26 }, 420, Ease.backOut);
    const { x, y } = WATER;
    // The float touches the water after 170 + 130 + 140 + 170 = 610 ms and starts to bob at 860,
    // which leaves 390 of THROW_MS for bobbing.
    this.tween(this.float, { override: true, onChange: tie })
      .to({ x: 640, y: 520 }, 170, Ease.quadOut)
      .to({ x: 460, y: 420 }, 130)
      .to({ x: x + 40, y: 440, scaleX: 1, scaleY: 1 }, 140, Ease.quadOut)
      .to({ x, y }, 170, Ease.quadIn)
      .call(() => this.splash(8))
      .to({ y: y + 26 }, 90, Ease.quadOut)
      .to({ y }, 160, Ease.backOut)
      .call(() => this.bob());
  }

  private splash(drops: number): void {
    playSound("town_dig.mp3");
    this.ring(this.ripple, 0);
    this.ring(this.ripple2, 140);
    shower(this, this.dbGroup, DROP, drops, { width: 90, rise: 120, fall: 120, size: 22 });
  }

  private ring(ripple: Image, wait: number): void {
    // Invisible until its wait is over, so the second ring of a splash doesn't lie there as a
    // still picture for 140 ms.
    Object.assign(ripple, { x: WATER.x, y: WATER.y, scaleX: 0.2, scaleY: 0.2, alpha: 0 });
    this.tween(ripple, { override: true })
      .wait(wait)
      .set({ alpha: 0.8 })
      .to({ scaleX: 1.5, scaleY: 1.5, alpha: 0 }, 900, Ease.quadOut);
  }

  /** It bobs for as long as the answer takes. */
  private bob(): void {
    const { y } = WATER;
    this.tween(this.float, { loop: true, override: true, onChange: () => this.tie() })
      .to({ y: y + 7, angle: 3 }, 360, Ease.sineInOut)
      .to({ y, angle: -3 }, 360, Ease.sineInOut);
  }

  /**
   * During a cast the new score and free casts stay undrawn, as they would give the catch away;
   * the suspense's rest callback draws them.
   */
  private answered({ res }: DseHokkaidoFishingOpt): void {
    if (res) floatError(res);
    else if (!this.biting.isOn) this.draw();
  }

  private draw(): void {
    const { score = 0, ranklist, freetime = 0 } = Game.GameData.getValue(MsgHead.DseHokkaidoFishingOpt) ?? {};
    this.once_time.enabled = this.ten_times.enabled = true;
    this.integral.text = String(score);
    this.rank.text = placeText(ranklist?.selfrank);
    this.ten_times.icon = "assets/icon/currency/icon_gouyu.png";
    this.once_time.icon = freetime > 0 ? "assets/icon/items/ticket_fish.png" : this.ten_times.icon;
    this.once_time.label = freetime > 0 ? text("activity.free_times", freetime, this.freeTotal) : `${this.one} 抛竿`;
    this.ten_times.label = `${this.ten} 十竿`;
  }

  /** A shadow comes: its size and colour say what may be on the hook. */
  private approach({ droplist }: DseHokkaidoFishingOpt): void {
    // The cells are made before the fish swims, and from here on a tap on the cover strikes at
    // once.
    this.caught = Drop.getDropDataList(droplist);
    this.hang(this.caught);
    this.next = () => this.strike();
    // The 1 keeps an empty catch from yielding -Infinity. Quality 5 gives a size of 0.7 + 0.65 =
    // 1.35; a quality beyond the table takes the first colour.
    const best = Math.max(1, ...this.caught.map(({ quality = 1 }) => quality));
    const size = 0.7 + best * 0.13;
    const { x, y } = WATER;
    const isLeft = Math.random() < 0.5;
    Object.assign(this.fish, {
      tint: SHADOWS[best] ?? SHADOWS[0],
      scaleX: isLeft ? -size : size,
      scaleY: size,
      alpha: 0,
    });
    Object.assign(this.fish, { x: isLeft ? x - 330 : x + 330, y: y + 90 });
    // the ordinary bites at once: who has to wait may hope
    this.nibbles = Math.max(1, best - 2);
    this.lean(1 + 0.08 * this.nibbles, 500 + 300 * this.nibbles);
    this.swimIn(isLeft, () => this.hook());
  }

  /** It nibbles on its way to the hook. */
  private swimIn(isLeft: boolean, arrived: () => void): void {
    const { x, y } = WATER;
    const swim = this.tween(this.fish, { override: true }).to(
      { alpha: 0.55, x: x + (isLeft ? -50 : 50), y: y + 34 },
      560,
      Ease.quadOut,
    );
    // Each retreat lasts 70 ms longer than the one before. With three nibbles the swim takes 560 +
    // 300 + 370 + 440 + 90 = 1760 ms.
    for (let i = 0; i < this.nibbles; i++) {
      swim
        .to({ x }, 90, Ease.quadIn)
        .call(() => this.nibble())
        .to({ x: x + (isLeft ? -34 : 34) }, 210 + i * 70, Ease.quadOut);
    }
    swim.to({ x, alpha: 0.7 }, 90, Ease.quadIn).call(arrived);
  }

  /** Their pictures have time to come while the fish does. */
  private hang(drops: DropDescriptor[]): void {
    // The cells of the last catch go before new ones come; an empty list just clears.
    for (const cell of this.cells) cell.Release(true);
    this.cells = drops.map((drop) => {
      const cell = new ItemGrid();
      cell.SetData(drop);
      Object.assign(cell, {
        pivotX: 47,
        pivotY: 47,
        scaleX: 0.3,
        scaleY: 0.3,
        angle: -60,
        alpha: 0,
        touchEnabled: false,
      });
      this.dbGroup.addChild(cell);
      return cell;
    });
  }

  /** The eye comes nearer to the float. */
  private lean(size: number, ms: number): void {
    this.tween(this.water, { override: true }).to({ scaleX: size, scaleY: size }, ms, Ease.sineInOut);
  }

  private nibble(): void {
    const { y } = WATER;
    playSound("town_count.mp3");
    this.ring(this.ripple, 0);
    this.tween(this.float, { override: true, onChange: () => this.tie() })
      .to({ y: y + 18 }, 60, Ease.quadOut)
      .to({ y }, 150, Ease.backOut);
  }

  /** It pulls: the player may strike, or it hooks itself. */
  private hook(): void {
    // The float goes under and the timer starts: 820 ms after one nibble, 1180 after four. If the
    // player strikes first, strike() has cleared next and the timer's call does nothing.
    const tie = () => this.tie();
    playSound("town_strike.mp3");
    this.splash(5);
    this.tween(this.float, { override: true, onChange: tie })
      .to({ y: WATER.y + 64, alpha: 0.35 }, 110, Ease.quadOut)
      .call(() => this.tug());
    this.tween(this.rod, { override: true, onChange: tie }).to({ angle: -36 }, 120, Ease.quadOut);
    Object.assign(this.bite, { alpha: 1, y: WATER.y - 170 });
    this.tween(this.bite, { override: true }).to({ y: WATER.y - 220 }, 160, Ease.backOut);
    this.after(700 + 120 * this.nibbles, this.strike);
  }

  /** Whatever hangs there wants to get away: the better, the wilder. */
  private tug(): void {
    // Swings 26 to either side after one nibble, 56 after four; float and fish share the same
    // steps, so they move together.
    const way = 16 + 10 * this.nibbles;
    const onChange = () => this.tie();
    for (const part of [this.float, this.fish]) {
      this.tween(part, { override: true, loop: true, onChange })
        .to({ x: WATER.x - way }, 120, Ease.sineInOut)
        .call(() => this.ring(this.ripple2, 0))
        .to({ x: WATER.x + way }, 150, Ease.sineInOut);
    }
    this.tween(this.rod, { override: true, loop: true, onChange })
      .to({ angle: -41 }, 120, Ease.sineInOut)
      .to({ angle: -34 }, 150, Ease.sineInOut);
  }

  private strike(): void {
    // Tap and timer both end up here, and the first one takes next away, so a catch is landed
    // once.
    if (!this.next) return;
    this.next = null;
    const tie = () => this.tie();
    playSound("town_treasure.mp3");
    this.bite.alpha = 0;
    this.lean(1, 260);
    this.splash(14);
    // A tap may come while the fish still swims; overriding its tween drops the steps left, and
    // hook() is not reached any more.
    this.tween(this.fish, { override: true }).to({ alpha: 0 }, 60);
    this.tween(this.rod, { override: true, onChange: tie })
      .to({ angle: 6 }, 200, Ease.backOut)
      .to({ angle: IDLE }, 500);
    this.tween(this.float, { override: true, onChange: tie })
      .to({ x: 500, y: 560, alpha: 1 }, 220, Ease.quadOut)
      .to({ x: 424, y: 760, scaleX: 0.8, scaleY: 0.8 }, 420, Ease.sineInOut);
    const many = this.caught.length;
    for (const [i, cell] of this.cells.entries()) this.leap(cell, i, many);
    // The result opens 200 ms before the cells fade: for ten, at 1420 ms against 1620.
    this.after(720 + many * 70, () => {
      this.biting.end(() => showGained(this.caught));
    });
  }

  /** What was caught flies out of the water and hangs in the air for a moment. */
  private leap(cell: ItemGrid, place: number, count: number): void {
    // Rows of up to five, centred on x = 360 - 230 = 130. Of ten, place 0 hangs at -106 in the
    // upper row and place 7 at 130 in the lower one, at y -50.
    const columns = Math.min(5, count);
    const x = 360 - WATER.x + ((place % columns) - (columns - 1) / 2) * 118;
    const y = -170 + Math.floor(place / columns) * 120;
    const size = count === 1 ? 1.5 : 1.1;
    this.tween(cell)
      .wait(place * 70)
      .set({ alpha: 1 })
      .to({ x, y: y - 50, scaleX: size, scaleY: size, angle: 12 }, 300, Ease.quadOut)
      .to({ y, angle: 0 }, 220, Ease.sineInOut)
      .wait(400 + (count - place) * 70)
      .to({ alpha: 0 }, 120)
      .call(() => cell.Release(true));
  }
}
