/*
 * Runs the digging game: plots are laid out from the first move's farmland, a count-in leads to
 * begin, and from then on the player digs against the clock. dig opens a plot and passes it to
 * blowUp or collect, tick wears the time down, and either the last plot or a clock at zero calls
 * finish. isSendMsg then freezes taps and clock, so report sends a fixed result and sumUp hands
 * the same figures to the rewards panel.
 */
import { Clock, Ease, registered, UIEvent } from "#engine";
import { Component, DragonBones, ObjectState, skinned } from "#framework";
import { type DseTownPatrolOpt, MsgHead, type TownPatrolOneMove } from "#protocol";
import { Plot, TownPatrol } from "#protocol/requests/patrol";
import { Drop } from "#rules";
import { send } from "#runtime";
import { EffectPlayer, FullPanel } from "#uikit";
import { endsGame, handOver, patrolBase, townSound } from "./board";
import { countIn } from "./count-in";
import { RewardKind, type TownRewardsData } from "./town-rewards";

const EXPLOSION = "ui_effect_town_blow_explore";
/** From here on the clock presses. */
const HURRY = 5000;
/** What a tick counts for: on slow phones the clock waits for its player. */
const TICK_TIME = 10;

class Land extends skinned(Component, "patrol_plot") {}

/** A field full of treasures and firecrackers, dug over against the clock. */
@registered("game.ui.town.TownTurnupUI")
export class TownTurnupUI extends skinned(FullPanel, "ui_town_turnup") {
  declare data: TownPatrolOneMove[] | null;
  private plots: Land[] = [];
  /** Milliseconds for the field, less what the traps took. */
  private totalTime = 0;
  /**
   * Ticks so far times TICK_TIME. Traps lower totalTime instead, so this stays the time spent
   * digging.
   */
  private countTime = 0;
  private killNum = 0;
  /** The plots opened, from 1, in their order. */
  private touchList: number[] = [];
  private isSendMsg = false;
  private isBlink = false;
  private readonly explosions: EffectPlayer[] = [];

  constructor() {
    super();
    this.SetValues({ fadeInEffect: null });
    this.resGroupArr = ["ui_town_turnup", "patrol_plot", ...DragonBones.getLoadResGroup(EXPLOSION)];
  }

  private get wholeTime(): number {
    return patrolBase()?.HoeingTime ?? 0;
  }

  private get timeLeft(): number {
    return Math.max(0, this.totalTime - this.countTime);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.totalTime = this.wholeTime;
    this.countTime = this.killNum = 0;
    this.touchList = [];
    this.isSendMsg = this.isBlink = false;
    this.rate_warning.alpha = 0;
    this.minustime.visible = this.box_full.visible = false;
    this.box_empty.visible = true;
    this.explosions.length = 0;
    for (let i = 0; i < 2; i++) {
      const explosion = new EffectPlayer(this, this.effectGroup, EXPLOSION);
      explosion.visible = false;
      this.explosions.push(explosion);
    }
    const [move] = this.data ?? [];
    this.layField(move);
    this.drawClock();
    countIn(this, "assets/ui/town_turnup/town_countdown_", this.begin);
  }

  private layField(move: TownPatrolOneMove | undefined): void {
    const drops = Drop.dropsIn(move?.farmland);
    // The order of the drops is the order of the plots: dig and the list that is sent both count
    // by it.
    this.plots = drops.map(({ type, index, amount }) => {
      const plot = new Land();
      plot.state = "covered";
      plot.trap.visible = type === Plot.Trap;
      plot.treasure.visible = type > Plot.Empty;
      if (type > Plot.Empty) plot.treasure.SetData(Drop.getDropItem(type, index, amount));
      return this.landGroup.addChild(plot);
    });
    this.own(() => {
      for (const plot of this.plots) plot.destroy();
    });
  }

  private begin(): void {
    for (const [i, plot] of this.plots.entries()) {
      // a finger that only touches digs already
      this.listenTo(plot, UIEvent.TouchBegin, () => this.dig(i));
    }
    // Taps and clock start together after the count-in, so no time runs before digging is
    // possible.
    Clock.onTick(this.tick, this);
    this.own(() => Clock.offTick(this.tick, this));
  }

  private tick(): void {
    if (this.isSendMsg) return;
    this.countTime += TICK_TIME;
    this.drawClock();
    if (this.timeLeft <= 0) this.finish();
    else if (this.timeLeft < HURRY && !this.isBlink) this.hurry();
  }

  private drawClock(): void {
    // 12,340 ms left are 1234 hundredths, drawn as 12 and 34.
    const hundredths = Math.floor(this.timeLeft / 10);
    const twoDigits = (value: number) => String(value).padStart(2, "0");
    this.time_second.text = twoDigits(Math.floor(hundredths / 100));
    this.time_msecond.text = twoDigits(hundredths % 100);
    this.rate_up.percentWidth = this.wholeTime ? (100 * this.timeLeft) / this.wholeTime : 0;
  }

  private hurry(): void {
    // The flag keeps later ticks from starting a second loop.
    this.isBlink = true;
    this.tween(this.rate_warning, { loop: true }).to({ alpha: 0.8 }, 500).to({ alpha: 0 }, 500);
  }

  private dig(i: number): void {
    const plot = this.plots[i];
    // An open plot or a field already reported takes no more taps, so no number enters touchList
    // twice.
    if (plot.state === "open" || this.isSendMsg) return;
    plot.state = "open";
    // Two effects take turns by the number already open (0, 2 and 4 take the first, 1 and 3 the
    // second), so a quick dig doesn't cut off the effect before it.
    const explosion = this.explosions[this.touchList.length % 2];
    explosion.visible = true;
    explosion.x = this.landGroup.x + plot.x + plot.width / 2;
    explosion.y = this.landGroup.y + plot.y + plot.height / 2;
    this.touchList.push(i + 1);
    const isTrap = plot.trap.visible;
    townSound(isTrap ? "bang" : plot.treasure.visible ? "treasure" : "dig");
    if (isTrap) this.blowUp(plot, explosion);
    else {
      explosion.playOnce("explore");
      if (plot.treasure.visible) this.collect(plot);
    }
    // A trap that uses up the clock doesn't end the field here; the next tick sees it.
    if (this.touchList.length === this.plots.length) this.finish();
  }

  private blowUp(plot: Land, explosion: EffectPlayer): void {
    const cost = patrolBase()?.MineCostTime ?? 0;
    // The cost comes off the total: with 30,000 ms and 4,000 gone, a trap of 3,000 leaves 23,000.
    this.totalTime -= cost;
    this.killNum++;
    explosion.playOnce("blow");
    this.tween(plot.trap).wait(250).to({ alpha: 0.35 }, 250);
    this.minustime.text = `-${cost / 1000}s`;
    this.minustime.visible = true;
    this.minustime.y = 40;
    this.tween(this.minustime, { override: true }).to({ y: -30 }, 900, Ease.quadOut).set({ visible: false });
  }

  /** The treasure flies into the box. */
  private collect({ treasure }: Land): void {
    // Both places are taken in stage coordinates before the treasure changes its parent, since its
    // local ones lose their meaning with the move.
    const from = treasure.localToGlobal(0, 0);
    const to = this.box_full.localToGlobal(20, 20);
    const goal = this.effectGroup.globalToLocal(to.x, to.y);
    // its plot no longer holds it in the middle
    treasure.centerX = treasure.centerY = Number.NaN;
    this.effectGroup.addChildAt(treasure, 0);
    Object.assign(treasure, this.effectGroup.globalToLocal(from.x, from.y));
    this.own(() => treasure.destroy(), treasure);
    this.tween(treasure)
      .wait(200)
      .to({ x: goal.x, y: goal.y, scaleX: 0.5, scaleY: 0.5 }, 500, Ease.quadIn)
      .call(() => {
        treasure.visible = this.box_empty.visible = false;
        this.box_full.visible = true;
      });
  }

  private finish(): void {
    if (this.isSendMsg) return;
    this.isSendMsg = true;
    this.report();
  }

  private report(): void {
    // Time lost to traps counts as used: 30,000 ms with 4,000 gone and a trap of 3,000 report
    // 7,000. It can't pass wholeTime, because timeLeft stops at 0.
    const param = this.wholeTime - this.timeLeft;
    // what was dug up isn't lost with its answer
    const lost = () => this.State === ObjectState.Ready && this.report();
    // A lost request is sent again through report, not finish, whose guard would stop it.
    // touchList can't change meanwhile because dig is shut.
    send(
      MsgHead.DceTownPatrolOpt,
      { type: TownPatrol.Dig, hoepos: this.touchList, param },
      endsGame(this, this.sumUp),
      lost,
    );
  }

  private sumUp({ optiondroplist }: DseTownPatrolOpt): void {
    const rewards = Drop.getDropDataList(optiondroplist);
    // Rounded to hundredths of a second: 7,046 ms become 705 and then 7.05.
    const seconds = Math.round((this.wholeTime - this.timeLeft) / 10) / 100;
    const left = this.plots.length - this.touchList.length;
    const data: TownRewardsData = [RewardKind.Field, rewards, [seconds, this.killNum, left, rewards.length]];
    this.after(600, () => handOver(this, "game.ui.town.TownRewards", { data }));
  }
}
