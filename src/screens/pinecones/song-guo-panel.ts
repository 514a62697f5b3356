/*
 * Spends cones on a wheel of twelve seats and shows what they brought. start settles the amount
 * and spin sends the request through Suspense, whose answer enters run; mayStop then lets the
 * player stop the light, and stop, called by tap or timer, leads to win and the rewards. rest puts
 * the panel back and is also called on loading. The light has two drivers that must not run
 * together: the timer of chase while idle or waiting, and Spin from run onwards.
 */
import { Clock, type Component, Ease, type Image, registered } from "#engine";
import { skinned, UIValueType } from "#framework";
import { CfgHead, type DseUseItem, MsgHead } from "#protocol";
import { ItemId, PINECONE_WHEEL } from "#protocol/requests/bag";
import { EventGroup } from "#protocol/requests/events";
import { ActivityRegistry, Drop, DropType, Prop } from "#rules";
import { floatText, Game, openPanel, text } from "#runtime";
import { FullPanel, type ItemGrid, playSound, Spin, showGained } from "#uikit";
import { shower } from "../shower";
import { Suspense } from "../suspense";

const SEATS = 12;
/**
 * The thing at this Location isn't drawn; wenhao covers its seat.
 */
const HIDDEN = 6;
const KINDS = 3;
/** The light runs for so long at least, and at most. */
const [LEAST_MS, MOST_MS] = [2000, 30_000];
const STOP_MS = 2000;
/** The light goes round by itself, and faster while it waits for a cone to be taken. */
const [IDLE_MS, WAIT_MS] = [500, 90];
/** Not every step can be heard at full speed. */
const TICK_MS = 55;

type Seat = Component & Record<"light" | "wenhao" | "wenhaoBg" | "xiyou" | "chuanqi", Image> & { itemconom: ItemGrid };

/** A ring of things on a stump, and a light that the player stops. */
@registered("game.ui.songGuo.SongGuoPanel")
export class SongGuoPanel extends skinned(FullPanel, "ui_pinecone") {
  private readonly lights = new Spin(this, {
    places: SEATS,
    speed: 1 / 30,
    runUp: 800,
    draw: (at, haste) => this.lightUp(at, haste),
  });
  private lit = 0;
  private ticked = 0;
  private chooseSongGuoId = 0;
  private readonly spinning = new Suspense(this, MsgHead.DceUseItem, {
    land: (answer) => this.run(answer),
    rest: () => this.rest(),
    gained: ({ list }) => list,
  });
  private answer: DseUseItem | undefined;
  /**
   * Undefined means not stopping yet; 0 is a real seat, so test it against undefined.
   */
  private stopSeat: number | undefined;
  private endWait: (() => void) | undefined;
  private idle: (() => void) | undefined;

  private seatAt(place: number): Seat {
    return (this as unknown as Record<string, Seat>)[`pinecone_item_${place}`];
  }

  private get kinds() {
    return [this.pineconeitem_0, this.pineconeitem_1, this.pineconeitem_2];
  }

  override OnLoad(): void {
    super.OnLoad();
    this.shine.play();
    for (const [i, button] of this.kinds.entries()) this.onTap(button, () => this.choose(ItemId.Pinecone + i));
    this.onTap(this.startBtn, this.start);
    this.onTap(this.endBtn, this.stop);
    this.onTap(this.cover, () => this.lights.hurry());
    this.onTap(this.btnScore, () => openPanel("game.ui.songGuo.SongGuoScore"));
    // more cones may come from the shop
    this.listen(MsgHead.DseItemChange, () => this.spinning.isOn || this.drawCounts());
    this.drawOn(this.drawEvent, MsgHead.DseFuncSwitch);
    this.after(3000, () => this.tween(this.dialogGroup).to({ alpha: 0 }, 400));
    // rest comes before the first choice, while chooseSongGuoId is 0, and so skips the counts;
    // choose draws them.
    this.rest();
    // panelType counts from 1: [2] picks the second kind, and nothing or 0 the first.
    this.choose(ItemId.Pinecone + Math.max(0, (this.GetValue(UIValueType.panelType)?.[0] ?? 1) - 1));
  }

  private drawEvent(): void {
    const isScoring = !!ActivityRegistry.getActOpenTimeItem(EventGroup.Pinecones);
    this.purple_activity.visible = this.orange_activity.visible = this.btnScore.visible = isScoring;
  }

  /** It draws a tail behind it: the faster, the longer. */
  private lightUp(at: number, haste: number): void {
    const lit = Math.floor(at);
    const now = Clock.now();
    if (this.spinning.isOn && lit !== this.lit && now - this.ticked > TICK_MS) {
      this.ticked = now;
      playSound("songguo.mp3");
    }
    this.lit = lit;
    // A haste of 1 lights 6 seats, one of 0 the leading seat alone.
    const tail = 1 + 5 * haste;
    for (let i = 0; i < SEATS; i++) {
      // Adding SEATS keeps the distance from going negative at the seam: lit 1 and seat 11 give 2
      // behind. With a tail of 6, 3 behind shines at 0.5 ** 1.3, about 0.41.
      const behind = (lit - i + SEATS) % SEATS;
      this.seatAt(i).light.alpha = behind < tail ? (1 - behind / tail) ** 1.3 : 0;
    }
  }

  private rows() {
    const kind = this.chooseSongGuoId - ItemId.Pinecone + 1;
    return Game.ConfigData.getTableArray(CfgHead.pinecone_data).filter(({ Pinecone_type }) => Pinecone_type === kind);
  }

  private choose(item: number): void {
    if (this.spinning.isOn) return;
    this.chooseSongGuoId = item;
    // Seats are filled in row order, while seatOf answers a Location, so the rows of a kind must
    // stand in the order of their Location from 0.
    for (const [place, { Type, Item = 0, Count, Location, Label }] of this.rows().entries()) {
      const seat = this.seatAt(place);
      const isHidden = Location === HIDDEN;
      seat.wenhao.visible = isHidden;
      seat.itemconom.visible = !isHidden;
      if (isHidden) seat.wenhaoBg.source = "assets/frames/item_4.png";
      else seat.itemconom.SetData(Drop.getDropItem(Type, Item, Count));
      seat.xiyou.visible = Label === 1;
      seat.chuanqi.visible = Label === 2;
    }
    this.drawCounts();
  }

  /** Who has none of the chosen kind left gets the next one that is there. */
  private drawCounts(): void {
    const counts = Array.from({ length: KINDS }, (_, i) => Prop.getPropItemCount(ItemId.Pinecone + i));
    const cells = [this.cone_0, this.cone_1, this.cone_2];
    const chosen = this.chooseSongGuoId - ItemId.Pinecone;
    for (const [i, mark] of [this.choose_0, this.choose_1, this.choose_2].entries()) {
      cells[i].SetData(Drop.getDropItem(DropType.Item, ItemId.Pinecone + i, counts[i]));
      cells[i].alpha = counts[i] ? 1 : 0.45;
      this.kinds[i].enabled = counts[i] > 0;
      mark.visible = i === chosen;
    }
    this.startBtn.enabled = counts.some((count) => count > 0);
    if (!this.startBtn.enabled || counts[chosen]) return;
    // From kind 2 it tries 0 and then 1. choose calls drawCounts again, which ends there because
    // the new kind has cones.
    const next = [1, 2].map((step) => (chosen + step) % KINDS).find((kind) => counts[kind] > 0);
    if (next !== undefined) this.choose(ItemId.Pinecone + next);
  }

  private start(): void {
    const item = this.chooseSongGuoId;
    // One cone needs no picker; otherwise BatchUse asks for the amount and its callback calls
    // spin.
    if (Prop.getPropItemCount(item) === 1) this.spin(item, 1);
    else {
      openPanel("game.ui.bagSystem.batchUse.BatchUse", { data: [DropType.Item, item] }, (picker) =>
        picker.setConfirmCallBack(this, (tid, amount) => {
          picker.Release();
          this.spin(tid, amount);
        }),
      );
    }
  }

  private spin(tid: number, amount: number): void {
    // begin comes first: if it refuses, nothing on the panel has changed, which keeps a double tap
    // from sending twice.
    if (!this.spinning.begin({ tid, amount, msgType: PINECONE_WHEEL }, 0)) return;
    playSound("town_begin.mp3");
    this.chase(WAIT_MS);
    this.btnClose.enabled = this.startBtn.enabled = false;
    for (const button of this.kinds) button.enabled = false;
    this.press();
  }

  private chase(ms: number): void {
    // The timer before it is ended first, so two never push the light at once.
    this.idle?.();
    this.idle = this.every(ms, () => this.lights.show((this.lit + 1) % SEATS));
  }

  private press(): void {
    this.tween(this.middle, { override: true })
      .to({ scaleX: 0.88, scaleY: 0.88 }, 60, Ease.quadOut)
      .to({ scaleX: 1, scaleY: 1 }, 220, Ease.backOut);
  }

  private run(answer: DseUseItem): void {
    this.answer = answer;
    // Spin draws the light from here on, so the waiting timer has to end.
    this.idle?.();
    this.lights.start();
    this.startBtn.visible = false;
    this.endBtn.visible = true;
    this.endBtn.enabled = false;
    this.after(LEAST_MS, this.mayStop);
  }

  private mayStop(): void {
    // rest clears the answer, so a timer that outlives the run does nothing.
    if (!this.answer) return;
    this.endBtn.enabled = true;
    // it breathes: press me
    this.tween(this.middle, { loop: true })
      .to({ scaleX: 1.08, scaleY: 1.08 }, 260, Ease.sineInOut)
      .to({ scaleX: 1, scaleY: 1 }, 260, Ease.sineInOut);
    // 28,000 ms after the 2,000 already gone, which makes MOST_MS in all.
    this.endWait = this.after(MOST_MS - LEAST_MS, this.stop);
  }

  private seatOf({ type, index, amount }: { type: number; index: number; amount: number }): number {
    // Type, index and amount must all match. Of equal rows the last wins, and a drop without a row
    // falls to seat 0.
    const row = this.rows().findLast(
      ({ Type, Item = 0, Count }) => Type === type && Item === index && Count === amount,
    );
    return row?.Location ?? 0;
  }

  private stop(): void {
    const { answer } = this;
    // A tap and the timer can both arrive here; the first one sets stopSeat and shuts out the
    // second.
    if (!answer || this.stopSeat !== undefined) return;
    this.endWait?.();
    this.endBtn.enabled = false;
    this.cover.visible = true;
    this.press();
    const drops = answer.list?.drops ?? [];
    this.stopSeat = drops[0] ? this.seatOf(drops[0]) : 0;
    this.tween(this.beams, { override: true }).to({ alpha: 0.5 }, 1400);
    this.lights.stop(this.stopSeat, STOP_MS, () => this.win(answer), true);
  }

  private win(answer: DseUseItem): void {
    const seat = this.seatAt(this.stopSeat ?? 0);
    playSound("town_treasure.mp3");
    this.tween(seat, { override: true })
      .to({ scaleX: 1.45, scaleY: 1.45 }, 130, Ease.quadOut)
      .to({ scaleX: 1, scaleY: 1 }, 320, Ease.backOut);
    shower(this, this.prizes, "assets/icon/items/pinecone.png", 10, { width: 300, rise: 300 });
    // The bounce takes 130 + 320 = 450 ms, and the rewards follow just after it.
    this.after(500, () => {
      this.spinning.end(() => showGained(answer.list));
      // param starts with the second kind: Pinecone + 2 reads index 1, while the first kind reads
      // -1, finds nothing and floats no text.
      const points = ActivityRegistry.getActOpenTimeItem(EventGroup.Pinecones)?.param[answer.tid - ItemId.Pinecone - 1];
      if (points) floatText(text("activity.gongxisongguo", Number(points) * answer.amount));
    });
  }

  private rest(): void {
    this.cover.visible = false;
    this.answer = this.stopSeat = undefined;
    this.startBtn.visible = true;
    this.endBtn.visible = false;
    this.btnClose.enabled = true;
    this.tween(this.middle, { override: true }).to({ scaleX: 1, scaleY: 1 }, 100);
    this.tween(this.beams, { override: true }).to({ alpha: 0 }, 400);
    this.endWait?.();
    this.chase(IDLE_MS);
    if (this.chooseSongGuoId) this.drawCounts();
  }
}
