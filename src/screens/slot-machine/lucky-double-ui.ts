/*
 * Runs a slot machine of three reels, from the tap on a spin button to the opening of the result
 * dialog. A spin goes through play, which begins it and starts the reels, then stopReels, stopNext
 * for one reel after another, and win, which ends it. Outside a spin, rest puts the last answer
 * back on the reels and redraws. Labels, points and ranks come from lastAnswer and prices, while
 * spinning tells whether a spin is under way and run locks or frees the buttons.
 */
import { Ease, ItemRenderer, registered, skinned, UIEvent } from "#engine";
import { Dates } from "#framework";
import { CfgHead, type DseSlotMachine, MsgHead, type RankPlayer } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { SlotMachine, SlotSpin } from "#protocol/requests/games";
import { ActivityRegistry, Drop, type DropDescriptor, User } from "#rules";
import { floatError, Game, openPanel, send, text } from "#runtime";
import { CommonTop, countDown, FullPanel, playSound, showPlace, TopCommonId } from "#uikit";
import { closedWithEvent, endWithEvent } from "../end-with-event";
import { shower } from "../shower";
import { Suspense } from "../suspense";
import { ItemReel } from "./item-reel";
import { bestOf, lastAnswer, matchText, prices, type Spun, spinsOf } from "./machine";

const SPIN_MS = 600;
const REST_MS = [420, 560];
/** The last reel takes its time when the first two are the same. */
const [LAST_MS, HOPE_MS] = [700, 1900];
const RESULT_MS = 600;
const CASH_FOR_TEN = 500;
const HELP = 29;

/** One of the best. */
class PlayerRow extends skinned(ItemRenderer<RankPlayer>, "ui_luck_double_item") {
  override dataChanged(): void {
    const { rank, name, param } = this.data;
    showPlace(this, rank);
    this.username.text = name;
    this.userpoints.text = param + text("common.jifen");
  }
}

@registered("game.ui.activity.LuckyDoubleUI")
export class LuckyDoubleUI extends skinned(FullPanel, "ui_luck_double_main") {
  /**
   * Once play has begun a spin, each way through stopReels has to reach spinning.end, be it at
   * once for an empty answer or later from win.
   */
  private readonly spinning = new Suspense(this, MsgHead.DceSlotMachine, {
    land: (answer) => this.stopReels(answer),
    rest: () => this.rest(),
    gained: ({ droplist }) => droplist,
  });
  private reels: ItemReel[] = [];

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.topInfo, TopCommonId.LUCKY_DOUBLE);
    this.reels = [this.item1, this.item2, this.item3].map((parts) => new ItemReel(this, parts));
    const pool = Game.ConfigData.getTableArray(CfgHead.luck_double_client_drop);
    const goods = pool.map(({ type, item, count }) => Drop.getDropItem(type, item, count));
    // Each reel begins one good further on: reel 0 with goods[1], reel 2 with goods[3]. The whole
    // list follows, so a short pool still fills them: with 2 goods the slice for reel 2 is empty
    // and it begins at goods[0].
    for (const [i, reel] of this.reels.entries()) reel.fill([...goods.slice(i + 1), ...goods]);
    this.rankGroup.renderer = PlayerRow;
    this.btnChoose.selected = false;
    this.shine.play();
    const { end } = ActivityRegistry.getActivityData(1, EventGroup.SlotMachine);
    countDown(this.countdown, end, undefined, (left) => text("activity.everydayGiftTime", Dates.Format2(left, 1)));
    this.onTap(this.free, () => this.play(SlotSpin.Normal));
    this.onTap(this.ordinary, () => this.play(this.btnChoose.selected ? SlotSpin.Ten : SlotSpin.Normal));
    this.onTap(this.luxury, () => this.play(SlotSpin.Luxury));
    this.onTap(this.preview, () => openPanel("game.ui.activity.LuckyDoubleRewardPreview"));
    this.onTap(this.explain, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [HELP] }));
    this.listenTo(this.btnChoose, UIEvent.Change, this.draw);
    this.onTap(this.normalTxt, () => {
      this.btnChoose.selected = !this.btnChoose.selected;
      this.draw();
    });
    // find takes the leftmost reel still turning, so one tap hurries one reel.
    this.onTap(this.cover, () => this.reels.find(({ spin }) => spin.isTurning)?.spin.hurry());
    this.listen(MsgHead.DseSlotMachine, this.answered);
    endWithEvent(this, EventGroup.SlotMachine, () => this.spinning.isOn);
    this.draw();
    // The spin buttons stay locked until the answer to the request below reaches answered, where
    // rest calls run(false).
    this.run(true);
    // one may leave meanwhile
    this.cover.visible = false;
    send(MsgHead.DceSlotMachine, { optype: SlotMachine.State });
  }

  private run(isRunning: boolean): void {
    this.cover.visible = isRunning;
    this.free.enabled = this.ordinary.enabled = this.luxury.enabled = !isRunning;
    CommonTop.hold(this.topInfo, isRunning);
    // With 499 cash the tick for ten goes, with 500 it stays. rest draws after this, so the labels
    // follow.
    if (!isRunning && User.User().currency.cash < CASH_FOR_TEN) this.btnChoose.selected = false;
  }

  private play(param: SlotSpin): void {
    if (closedWithEvent(this, EventGroup.SlotMachine)) return;
    // begin comes before anything visible: when it declines, buttons, sound and reels stay as they
    // were.
    if (!this.spinning.begin({ optype: SlotMachine.Spin, param }, SPIN_MS)) return;
    this.run(true);
    playSound("town_strike.mp3");
    this.jolt(12);
    this.describe.text = text("activity.luckyDoubleDescribe1");
    for (const [i, { spin }] of this.reels.entries()) spin.start(i * 60);
  }

  private answered({ res }: DseSlotMachine): void {
    if (res) floatError(res);
    // During a spin the reels belong to spinning; a rest here would put the result on them before
    // they have stopped.
    if (!this.spinning.isOn) this.rest();
  }

  /** The machine still shows what came last. */
  private rest(): void {
    const answer = lastAnswer();
    const shown = answer && bestOf(spinsOf(answer));
    for (const [i, reel] of this.reels.entries()) {
      if (shown) reel.show(shown.drops[i]);
      else reel.spin.show(0);
    }
    this.run(false);
    this.draw();
  }

  private draw(): void {
    const answer = lastAnswer();
    const { score = 0, freetimes = 0, ranklist } = answer ?? {};
    const { freetime, normalcost, luxarycost } = prices();
    const isFree = freetimes > 0;
    // Free spins go first. The tick may stay set, but price and points are shown for a single spin
    // until freetimes is 0.
    const isTen = this.btnChoose.selected && !isFree;
    this.free.visible = isFree;
    this.normal.visible = !isFree;
    this.free.label = text("activity.luckyDoubleFree", freetimes, freetime);
    this.ordinary.label = text("activity.luckyDoubleDraw", normalcost * (isTen ? 10 : 1));
    this.luxury.label = text("activity.luckyDoubleLuxury", luxarycost);
    this.points.text = String(score);
    this.pointText.text = text("activity.luckyDoublePoint", isTen ? 10 : 1);
    const place = ranklist?.selfrank ?? 0;
    this.rank.text = place > 0 ? String(place) : text("rank.noNameOnList");
    this.rankGroup.items = ranklist?.ranklist ?? [];
    // Shown for an empty list as well as when no list has come yet.
    this.nobody.visible = !ranklist?.ranklist.length;
    this.describe.text =
      matchText(bestOf(answer ? spinsOf(answer) : [])?.times ?? 1) || text("activity.luckyDoubleDescribe1");
  }

  private stopReels(answer: DseSlotMachine): void {
    const best = bestOf(spinsOf(answer));
    if (!best) {
      this.spinning.end();
      return;
    }
    // Compared by name. With two equal names the third reel gets 1900 ms instead of 700, so the
    // three stops add up to 2880 ms rather than 1680.
    const isHoping = best.drops[0]?.name === best.drops[1]?.name;
    this.stopNext(best.drops, [...REST_MS, isHoping ? HOPE_MS : LAST_MS], 0, () => this.win(best));
  }

  /**
   * Stops one reel and calls itself from that reel's end callback, so the reels stop strictly from
   * left to right. ended runs when place is past the last drop.
   */
  private stopNext(drops: DropDescriptor[], times: number[], place: number, ended: () => void): void {
    if (!drops[place]) {
      ended();
      return;
    }
    // The duration itself marks the suspense, so HOPE_MS must differ from the other stop times.
    if (times[place] === HOPE_MS) {
      playSound("arrival_rise.mp3");
      this.tween(this.light, { override: true }).to({ scaleX: 2.6, scaleY: 2.6 }, HOPE_MS, Ease.quadIn);
    }
    this.reels[place].stop(drops[place], times[place], () => {
      playSound("town_count.mp3");
      this.jolt(5);
      this.stopNext(drops, times, place + 1, ended);
    });
  }

  /** The machine is heavy, and feels the lever and each reel. */
  private jolt(way: number): void {
    this.tween(this.machine, { override: true })
      .to({ pivotY: -way }, 50, Ease.quadOut)
      .to({ pivotY: 0 }, 170, Ease.backOut);
  }

  private win({ times, drops }: Spun): void {
    this.tween(this.light, { override: true }).to({ scaleX: 1.5, scaleY: 1.5 }, 700, Ease.quadOut);
    if (times > 1) {
      this.describe.text = matchText(times);
      // Each drop counts itself, hence more than 1: for names A, B, A reels 0 and 2 glow and reel
      // 1 doesn't.
      const isMatch = ({ name }: DropDescriptor) => drops.filter((drop) => drop.name === name).length > 1;
      for (const [i, reel] of this.reels.entries()) if (isMatch(drops[i])) reel.glow();
      shower(this, this.prizes, "assets/icon/items/coin_bag.png", 8 + times, { rise: 360, width: 330 });
    }
    this.after(RESULT_MS, () => {
      // The dialog gets play as its data; that is how its buttons for another spin come back to
      // this panel.
      this.spinning.end(() => openPanel("game.ui.activity.LuckyDoubleRewards", { data: (param) => this.play(param) }));
    });
  }
}
