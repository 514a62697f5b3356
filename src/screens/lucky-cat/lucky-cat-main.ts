/*
 * Runs the lucky cat's screen, from asking for its state to spinning the reels and showing the
 * win. A tap on the button checks the spins left and the price, then `spin` starts the reels and
 * hands the request to `spinning`, which calls back with the answer. The reels then stop one by
 * one from the highest place down, and the last one leads to `showWin`. `rest` brings everything
 * back to stillness and redraws from the stored answer, whether or not a spin came before it.
 */
import { Clock, Ease, registered } from "#engine";
import { Dates, skinned } from "#framework";
import { CfgHead, type DseLuckCat, type LuckCatInfo, MsgHead } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { GameRefusal, LuckyCat } from "#protocol/requests/games";
import { Privilege } from "#protocol/requests/options";
import { ActivityRegistry, Drop, DropType, privilege, User } from "#rules";
import { floatError, Game, GlobalSystem, keepWhenRefused, Purse, send, text } from "#runtime";
import { BagManager, CommonTop, countDown, countUp, FullPanel, playSound, TopCommonId, toggle } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { shower } from "../shower";
import { Suspense } from "../suspense";
import { LuckyCatItem } from "./lucky-cat-item";
import type { LuckyCatNumber } from "./lucky-cat-number";

const COIN = "assets/icon/currency/icon_gouyu.png";

/** The first reel rests six seconds after the tap, each other one a second later. Who taps again has it sooner. */
const SPIN_MS = 4000;
/**
 * How long a reel takes from the order to stop until it rests. With five reels the last is told to
 * stop at 4000 + 4 × 1000 ms and rests at 10 seconds.
 */
const REST_MS = 2000;
const REST_GAP_MS = 1000;
const LEAST_MS = 700;
const TIPS_MS = 30_000;
const PAW = 16;
/**
 * The paw goes there and back in two beats, the cat sways left and right in four, so both loops
 * stay in step.
 */
const BEAT_MS = 190;

// The spins done are read from the stored message as `time`; a refused answer must not overwrite
// that count.
keepWhenRefused(MsgHead.DseLuckCat, "time", "cash");

/** Of an amount, the units at place 0. */
const digitOf = (cash: number, place: number) => Math.floor(cash / 10 ** place) % 10;

/**
 * A reel stays in the list from the answer until it rests. `isStopping` marks that it has had its
 * order, so that it isn't given twice.
 */
interface Turning {
  reel: LuckyCatNumber;
  digit: number;
  isStopping: boolean;
}

/** A cat that takes some jade and gives back more or less of it. */
@registered("game.ui.activity.luckyCat.LuckyCatMain")
export class LuckyCatMain extends skinned(FullPanel, "ui_lucky_cat_main") {
  private readonly spinning = new Suspense(this, MsgHead.DceLuckCat, {
    land: (answer) => this.stopReels(answer),
    rest: () => this.rest(),
    gained: ({ cash }) => (cash ? [Drop.getDropItem(DropType.Cash, 0, cash)] : null),
  });
  /**
   * What the next spin costs. It is 0 until the first answer has been drawn, and the button stays
   * off for as long.
   */
  private price = 0;
  /**
   * Oldest first; `draw` turns the order round for the list.
   */
  private winners: LuckCatInfo[] = [];
  private shown = 0;
  /** The reels that still turn, the one that counts most first. */
  private turning: Turning[] = [];
  /**
   * Cancels the timer that would stop the next reel.
   */
  private waiting: (() => void) | undefined;
  private began = 0;
  /** What came is counted before it is given. */
  private isShowing = false;

  /**
   * Loads only while the event's state is 1; otherwise the player is told so and nothing opens.
   */
  override Load(): void {
    if (ActivityRegistry.getActivityData(1, EventGroup.LuckyCat).state === 1) super.Load();
    else floatError(Notice.NotBegunYet);
  }

  /**
   * The index is the decimal place: `reel0` shows the units, `reel4` the ten thousands.
   */
  private get reels() {
    return [this.reel0, this.reel1, this.reel2, this.reel3, this.reel4];
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.LUCKY_CAT);
    this.isShowing = false;
    this.groupTips.alpha = 0;
    this.winnerList.renderer = LuckyCatItem;
    this.beckon.play();
    this.shine.play();
    const { end } = ActivityRegistry.getActivityData(1, EventGroup.LuckyCat);
    countDown(this.labelTime, end, undefined, (seconds) =>
      text("activity.luckyCatRemaining", Dates.Format2(seconds, 1)),
    );
    // one may leave while they turn
    this.own(() => {
      for (const { spin } of this.reels) spin.show(0);
    });
    this.onTap(this.btnStart, this.start);
    this.onTap(this.cover, this.hurry);
    this.listen(MsgHead.DseLuckCat, this.answered);
    endWithEvent(this, EventGroup.LuckyCat, () => this.spinning.isOn || this.isShowing);
    this.price = 0;
    this.btnStart.enabled = this.cover.visible = false;
    // `spin` switches this off, and the panel may have been left in that state when it was last
    // open.
    this.btnClose.enabled = true;
    toggle(this.btnComplete, false);
    send(MsgHead.DceLuckCat, { type: LuckyCat.State });
  }

  private async start(): Promise<void> {
    const { time = 0 } = Game.GameData.getValue(MsgHead.DseLuckCat) ?? {};
    if (time >= this.spinsAt(User.User().info.vipLevel)) {
      floatError(GameRefusal.NoSpinsLeft);
      return;
    }
    if (await GlobalSystem.CostCheck(Purse.Cash, this.price)) this.spin();
  }

  private spinsAt(vipLevel: number): number {
    return privilege(Privilege.CatSpins, vipLevel);
  }

  private spin(): void {
    // If no spin can begin, nothing on the screen may change, as `rest` would not come to undo it.
    if (!this.spinning.begin({ type: LuckyCat.Spin }, SPIN_MS)) return;
    this.cover.visible = true;
    this.btnStart.enabled = this.btnClose.enabled = false;
    CommonTop.hold(this.compUserInfo, true);
    playSound("town_strike.mp3");
    this.tween(this.groupTips, { override: true }).to({ alpha: 0 }, 120);
    this.beckon.stop();
    this.strike(46, this.drum);
    // what can't be won stays at zero: only the digits that count turn
    const { maxnumber = 99999 } = this.nextSpin() ?? {};
    // A highest win of 8888 has four digits, so reels 0 to 3 turn and reel 4 is dimmed and shows
    // 0.
    const count = Math.min(this.reels.length, String(maxnumber).length);
    for (const [i, reel] of this.reels.entries()) {
      reel.alpha = i < count ? 1 : 0.45;
      if (i < count) reel.spin.start(40 + (count - 1 - i) * 50);
      else reel.spin.show(0);
    }
    this.tween(this.beams, { override: true }).to({ alpha: 1 }, 300);
    this.began = Clock.now();
  }

  /**
   * The rows are numbered by spin from 1: after 2 spins this is row 3. There is none once all are
   * done, which `draw` takes as complete.
   */
  private nextSpin() {
    const { time = 0 } = Game.GameData.getValue(MsgHead.DseLuckCat) ?? {};
    return Game.ConfigData.getValue(CfgHead.luckycat, time + 1);
  }

  /** The paw comes down, and the cat feels it. */
  private strike(way: number, then?: () => void): void {
    // `way` is how far the paw swings from its resting angle: 46 takes it from 16 to -30, and 0
    // merely brings it back. Overriding ends a looping `drum`, and `then` follows after 360 ms.
    this.tween(this.paw, { override: true })
      .to({ angle: PAW - way }, 90, Ease.quadIn)
      .to({ angle: PAW + 4 }, 180, Ease.quadOut)
      .to({ angle: PAW }, 90)
      .call(() => then?.call(this));
    // The cat gives way at 70 ms, just before the paw is down at 90. The angle goes to 0 as well,
    // since `drum` may have left it leaning.
    this.tween(this.cat, { override: true })
      .wait(70)
      .to({ scaleX: 0.9, scaleY: 0.855, angle: 0 }, 60, Ease.quadOut)
      .to({ scaleX: 0.872, scaleY: 0.89 }, 90, Ease.sineInOut)
      .to({ scaleX: 0.88, scaleY: 0.88 }, 110, Ease.sineInOut);
  }

  /** It calls the luck, and sways with it. */
  private drum(): void {
    this.tween(this.paw, { override: true, loop: true })
      .to({ angle: PAW - 20 }, BEAT_MS, Ease.sineInOut)
      .to({ angle: PAW }, BEAT_MS, Ease.sineInOut);
    this.tween(this.cat, { override: true, loop: true })
      .to({ angle: -1.6 }, BEAT_MS, Ease.sineOut)
      .to({ angle: 0 }, BEAT_MS, Ease.sineIn)
      .to({ angle: 1.6 }, BEAT_MS, Ease.sineOut)
      .to({ angle: 0 }, BEAT_MS, Ease.sineIn);
  }

  /** One digit is missing: the paw stays up. */
  private holdBreath(): void {
    this.tween(this.paw, { override: true }).to({ angle: PAW + 12 }, 300, Ease.sineInOut);
    this.tween(this.cat, { override: true }).to({ scaleX: 0.87, scaleY: 0.9, angle: 0 }, 300, Ease.sineInOut);
  }

  private answered({ res, type, luckcatlist, cash }: DseLuckCat): void {
    if (res) {
      floatError(res);
      return;
    }
    // After a spin the player's own win is added here. Any other answer replaces the list, copied
    // because later wins are pushed onto it.
    if (type === LuckyCat.Spin) this.winners.push({ name: User.User().info.name, cash });
    else this.winners = [...luckcatlist];
    this.shown = cash;
    // The result is known by now, so the player may leave even while the reels turn.
    this.btnClose.enabled = true;
    // During a spin the reels must go on turning, so only an answer outside of one is drawn at
    // once.
    if (!this.spinning.isOn) this.rest();
  }

  /**
   * Pairs each turning reel with its digit. For 1234 on five reels the places hold 4, 3, 2, 1, 0;
   * reversed, they stop as 0, 1, 2, 3, 4.
   */
  private stopReels(answer: DseLuckCat): void {
    this.turning = this.reels
      .flatMap((reel, i) => (reel.spin.isTurning ? [{ reel, digit: digitOf(answer.cash, i), isStopping: false }] : []))
      .reverse();
    this.stopNext(answer);
  }

  /**
   * Stops one reel and sets a timer for the one after it. Called by that timer or, when a reel was
   * hurried, by the reel that came to rest; without a reel left to stop it does nothing.
   */
  private stopNext(answer: DseLuckCat): void {
    const next = this.turning.find(({ isStopping }) => !isStopping);
    if (!next) return;
    next.isStopping = true;
    const isLast = next === this.turning.at(-1);
    if (isLast) {
      this.tween(this.light, { override: true }).to({ scaleX: 2.1, scaleY: 2.1 }, REST_MS, Ease.quadIn);
      playSound("town_begin.mp3");
    }
    next.reel.spin.stop(next.digit, REST_MS, () => {
      playSound("town_count.mp3");
      this.turning = this.turning.filter((one) => one !== next);
      // With two or more reels left the drumming goes on, with one left the paw is held up, and
      // after the last it just comes to rest.
      this.strike(isLast ? 40 : 24, isLast ? undefined : this.turning.length > 1 ? this.drum : this.holdBreath);
      if (!this.turning.length) this.showWin(answer);
      else if (!this.turning[0].isStopping) this.stopNext(answer);
    });
    // A hurried reel may get here before the timer has run out. Left alone, that timer would stop
    // a further reel too soon.
    this.waiting?.();
    this.waiting = this.after(REST_GAP_MS, () => this.stopNext(answer));
  }

  /** A tap anywhere brings the next digit at once. */
  private hurry(): void {
    // Keeps a quick second tap at the start from cutting the spin short.
    if (Clock.now() - this.began < LEAST_MS) return;
    this.spinning.ready();
    this.turning.find(({ isStopping }) => isStopping)?.reel.spin.hurry();
  }

  /**
   * Compares the win with what that very spin cost, so it looks up `answer.time` and not the next
   * row. The spin is ended before the check for 0, since one that gave nothing must end too.
   */
  private showWin(answer: DseLuckCat): void {
    const { cash } = answer;
    const { cost = 1 } = Game.ConfigData.getValue(CfgHead.luckycat, answer.time) ?? {};
    this.tween(this.light, { override: true }).to({ scaleX: 1.5, scaleY: 1.5 }, 900, Ease.quadOut);
    this.spinning.end();
    if (!cash) return;
    const luck = cash / cost;
    playSound(luck > 1.5 ? "congratulations_get.mp3" : "reward.mp3");
    // A win of 300 for 200 is a luck of 1.5: the plainer sound, 14 coins and a rise of 420. From a
    // luck of 4 on there are 26 coins.
    shower(this, this.coins, COIN, Math.min(26, Math.round(6 + luck * 5)), {
      rise: 330 + luck * 60,
      width: 420,
      size: 64,
    });
    countUp(this, this.wonText, 0, cash, { ms: 450, sign: "+", ease: Ease.quadOut });
    Object.assign(this.groupTips, { alpha: 1, scaleX: 0.4, scaleY: 0.4 });
    this.tween(this.groupTips, { override: true })
      .to({ scaleX: 1, scaleY: 1 }, 260, Ease.backOut)
      .wait(TIPS_MS)
      .to({ alpha: 0 }, 3000);
    this.isShowing = true;
    // The counting takes 450 ms and is over by then. If the next spin is already on, the rewards
    // window is left out so as not to cover it.
    this.after(1100, () => {
      this.isShowing = false;
      if (!this.spinning.isOn) BagManager.OpenMultipleRewards([Drop.getDropItem(DropType.Cash, 0, cash)]);
    });
  }

  private rest(): void {
    this.waiting?.();
    this.turning = [];
    // Has to be asked before the reels are set below, which ends their turning. After a normal
    // finish none turns, and the last strike is left to play out.
    if (this.reels.some(({ spin }) => spin.isTurning)) this.strike(0);
    for (const [i, reel] of this.reels.entries()) reel.spin.show(digitOf(this.shown, i));
    // Sets `price`, on which the button's state below depends.
    this.draw();
    this.cover.visible = false;
    this.btnClose.enabled = true;
    // without a price there is nothing to pay yet
    this.btnStart.enabled = this.price > 0;
    this.beckon.play();
    CommonTop.hold(this.compUserInfo, false);
  }

  private draw(): void {
    const { time = 0 } = Game.GameData.getValue(MsgHead.DseLuckCat) ?? {};
    // Reversing works in place, so a copy is turned and `winners` keeps its order.
    this.winnerList.items = [...this.winners].reverse();
    const next = this.nextSpin();
    toggle(this.btnStart, !!next);
    toggle(this.max, !!next);
    toggle(this.btnComplete, !next);
    const { vipLevel } = User.User().info;
    const { number = [] } = Game.ConfigData.getValue(CfgHead.vip_privilege, Privilege.CatSpins) ?? {};
    const allowed = this.spinsAt(vipLevel);
    // Finds the lowest higher VIP level that grants more spins. At level 3 with 2 spins allowed,
    // [1, 1, 1, 2, 2, 3] gives 5; -1 means that no level does.
    const better = number.findIndex((spins, level) => level > vipLevel && spins > allowed);
    this.iconVip.visible = !!next && time >= allowed;
    // Only these levels have a picture; for any other result, -1 included, the icon stays empty.
    this.iconVip.source = [5, 8, 10].includes(better) ? `assets/ui/lucky_cat/ui_lucky_cat_vip${better}.png` : null;
    this.price = next?.cost ?? 0;
    this.btnStart.label = text("activity.luckyCatSpin", this.price);
    this.labelMaxMagatama.text = next ? text("activity.luckyCatMost", next.maxnumber) : "";
  }
}
