import { Ease, registered, UIEvent } from "#engine";
import { audio, skinned } from "#framework";
import { CfgHead, type DseSlotMachine, MsgHead } from "#protocol";
import { SlotMachine, SlotSpin } from "#protocol/requests/games";
import { Drop, type DropDescriptor, User } from "#rules";
import { floatError, Game, send, text } from "#runtime";
import { BagManager, CommonTop, FullPanel, TopCommonId } from "#uikit";
import { shower } from "../shower";
import { Suspense } from "../suspense";
import { ItemReel } from "./item-reel";

const SPIN_MS = 600;
const REST_MS = [420, 560];
/** The last reel takes its time when the first two are the same. */
const [LAST_MS, HOPE_MS] = [700, 1900];
const CASH_FOR_TEN = 500;

@registered("game.ui.activity.LuckyDoubleUI")
export class LuckyDoubleUI extends skinned(FullPanel, "ui_luck_double_main") {
  private readonly spinning = new Suspense<DseSlotMachine>((answer) => this.rest(answer));
  private reels: ItemReel[] = [];

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.topInfo, TopCommonId.LUCKY_DOUBLE);
    this.reels = [this.item1, this.item2, this.item3].map((parts) => new ItemReel(this, parts));
    const pool = Game.ConfigData.getTableArray(CfgHead.luck_double_client_drop);
    const goods = pool.map(({ type, item, count }) => Drop.getDropItem(type, item, count));
    for (const [i, reel] of this.reels.entries()) reel.fill([...goods.slice(i + 1), ...goods]);
    this.btnChoose.selected = false;
    this.shine.play();
    this.onTap(this.ordinary, () => this.play(this.btnChoose.selected ? SlotSpin.Ten : SlotSpin.Normal));
    this.onTap(this.luxury, () => this.play(SlotSpin.Luxury));
    this.listenTo(this.btnChoose, UIEvent.Change, this.draw);
    this.onTap(this.cover, () => this.reels.find(({ spin }) => spin.isTurning)?.spin.hurry());
    this.listen(MsgHead.DseSlotMachine, this.answered);
    this.listen(MsgHead.DseMainScreenReady, () => send(MsgHead.DceSlotMachine, { optype: SlotMachine.State }));
    send(MsgHead.DceSlotMachine, { optype: SlotMachine.State });
  }

  private run(isRunning: boolean): void {
    this.cover.visible = isRunning;
    this.ordinary.enabled = this.luxury.enabled = !isRunning;
    CommonTop.hold(this.topInfo, isRunning);
  }

  private play(param: SlotSpin): void {
    this.run(true);
    this.spinning.begin();
    send(MsgHead.DceSlotMachine, { optype: SlotMachine.Spin, param });
    audio.play(audio.AudioEnum.effect, "town_strike.mp3");
    for (const [i, { spin }] of this.reels.entries()) spin.start(i * 60);
    this.after(SPIN_MS, () => this.spinning.ready());
  }

  private answered(answer: DseSlotMachine): void {
    if (!answer.res && answer.optype === SlotMachine.Spin) {
      this.spinning.answered(answer);
      return;
    }
    if (answer.res) floatError(answer.res);
    for (const { spin } of this.reels) if (spin.isTurning) spin.stop(0, 300, () => {});
    this.run(false);
    this.draw();
  }

  private draw(): void {
    const { score = 0, freetimes = 0, ranklist } = Game.GameData.getValue(MsgHead.DseSlotMachine) ?? {};
    const {
      freetime = 0,
      normalcost = 0,
      luxarycost = 0,
    } = Game.ConfigData.getValue(CfgHead.luck_double_base, 1) ?? {};
    if (User.User().currency.cash < CASH_FOR_TEN) this.btnChoose.selected = false;
    const isTen = this.btnChoose.selected;
    const isFree = freetimes > 0 && !isTen;
    this.ordinary.label = isFree
      ? text("activity.luckyDoubleFree", freetimes, freetime)
      : `${normalcost * (isTen ? 10 : 1)} 转`;
    this.luxury.label = `${luxarycost} 豪转`;
    this.points.text = String(score);
    this.rank.text = ranklist?.selfrank ? String(ranklist.selfrank) : text("rank.noNameOnList");
    this.describe.text = text("activity.luckyDoubleDescribe1");
  }

  /** Of ten spins the best one is shown. */
  private rest(answer: DseSlotMachine): void {
    const { doubletimes } = answer;
    const best = Math.max(...doubletimes);
    const first = 3 * doubletimes.indexOf(best);
    const drops = (answer.droplist?.drops ?? []).map(({ type, index, amount }) =>
      Drop.getDropItem(type, index, amount, false),
    );
    const shown = drops.slice(first, first + 3);
    const isHoping = shown[0]?.name === shown[1]?.name;
    this.stopNext(shown, [...REST_MS, isHoping ? HOPE_MS : LAST_MS], 0, () => this.win(drops, best));
  }

  private stopNext(drops: DropDescriptor[], times: number[], place: number, ended: () => void): void {
    if (!drops[place]) {
      ended();
      return;
    }
    if (times[place] === HOPE_MS) {
      audio.play(audio.AudioEnum.effect, "arrival_rise.mp3");
      this.tween(this.light, { override: true }).to({ scaleX: 2.6, scaleY: 2.6 }, HOPE_MS, Ease.quadIn);
    }
    this.reels[place].stop(drops[place], times[place], () => {
      audio.play(audio.AudioEnum.effect, "town_count.mp3");
      this.stopNext(drops, times, place + 1, ended);
    });
  }

  private win(drops: DropDescriptor[], best: number): void {
    this.tween(this.light, { override: true }).to({ scaleX: 1.5, scaleY: 1.5 }, 700, Ease.quadOut);
    if (best > 1) {
      this.describe.text = text("activity.luckyDouble", best === 2 ? 2 : 3, best);
      shower(this, this.prizes, "assets/icon/items/coin_bag.png", 8 + best, { rise: 360, width: 330 });
      Object.assign(this.crit, {
        source: `assets/ui/luck_double/luck_double_bj${best}.png`,
        alpha: 1,
        scaleX: 3,
        scaleY: 3,
      });
      this.tween(this.crit, { override: true }).to({ scaleX: 1, scaleY: 1 }, 100).wait(1000).to({ alpha: 0 }, 500);
    }
    this.after(best > 1 ? 1100 : 450, () => {
      this.run(false);
      this.draw();
      BagManager.OpenMultipleRewards(drops);
    });
  }
}
