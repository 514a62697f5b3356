/*
 * Runs a whack-a-mole game on turns that the server sends. The answer to a start begins a
 * countdown, after which startMice plays one turn after another, each tween calling the next. Hits
 * and missed moles change the shared counters, and the last turn or the last life sends them in an
 * End report. Only the answer to that report opens the rewards and then resets the panel or closes
 * it. The flags isStart, isCounting and isLeaving tell which of these phases is on.
 */
import { Ease, type Group, type Image, type Label, registered, UIEvent } from "#engine";
import { Component, DragonBones, reportException, skinned } from "#framework";
import { CfgHead, type DseKillMouseOpt, MsgHead, type TableRow } from "#protocol";
import { KillMouse, Mouse } from "#protocol/requests/patrol";
import { Drop } from "#rules";
import { confirm, floatError, Game, onMessage, openPanel, send, text } from "#runtime";
import { EffectPlayer, FullPanel } from "#uikit";
import { askEachDay } from "../each-day";
import { patrolBase, patrolLevel, townSound } from "./board";
import { countIn } from "./count-in";
import { RewardKind, type TownRewardsData } from "./town-rewards";

const HAMMER = "ui_effect_landmice_hammer";
/** The help picture. */
const HELP = 13;
const HOLES = 9;
const LIVES = 4;
/** Heights of a mole in its hole. */
const [SUNK, RAISED] = [176, 40];
/** Fewer points don't count. */
const LEAST_POINTS = 10;

class Hole extends skinned(Component, "patrol_hole") {}

/** The mole of a turn: where it is, and whether it was hit. */
interface Turn {
  hole: Hole;
  row: TableRow<"landmice">;
  isDizz: boolean;
}

/** How long the moles stay with so many points, in milliseconds. */
export function paceOf(score: number, { Landmice_point, Interval, Duration }: TableRow<"patrol_event_level">) {
  // The first threshold above the score picks the band, and a score past them all stays in the
  // last one. With thresholds 50 and 100, a score of 49 gives band 0, while 50 and 120 both give
  // band 1.
  const found = Landmice_point.findIndex((points) => score < points);
  const band = found < 0 ? Landmice_point.length - 1 : found;
  // Rising, standing and sinking take two, five and three tenths of the duration, each rounded
  // down: 1000 gives 200, 500 and 300.
  const share = (tenths: number) => Math.floor((tenths * Duration[band]) / 10);
  return { gap: Interval[band], rise: share(2), stand: share(5), fall: share(3) };
}

// the answers in between say nothing of the day's score, which the list of its gifts shows
onMessage(MsgHead.DseKillMouseOpt, (_id, answer, previous) => {
  // A refused answer keeps the earlier score as well, whatever its type.
  const isScore = answer.type === KillMouse.State || answer.type === KillMouse.End;
  if (previous && (answer.res || !isScore)) answer.dayscore = previous.dayscore;
});

/** Whack-a-mole. The server deals the turns and pays for the score. */
@registered("game.ui.town.TownHamsterUI")
export class TownHamsterUI extends skinned(FullPanel, "ui_landmice") {
  /**
   * Made on the first load and used again on later ones.
   */
  private holes: Hole[] = [];
  /**
   * One set of effects for all holes, which is enough because only one mole is out at a time.
   */
  private blows!: Record<"hammer" | "glow" | "stars", EffectPlayer>;
  /**
   * True while turns are played. Hits, lost lives and the next turn all check it, so clearing it
   * stops the game even if a tween is still running.
   */
  private isStart = false;
  private isCounting = false;
  /**
   * Set when the player gives up with points: the answer to the End report then closes the panel
   * instead of resetting it.
   */
  private isLeaving = false;
  private turn: Turn | null = null;
  private lifeNum = LIVES;
  private totalPoints = 0;
  /** Hits without a life lost between them. */
  private combo = 0;
  /** The turns still to come. */
  private configArr: number[] = [];
  /**
   * Turns taken from the list, the empty ones included.
   */
  private totalKickNum = 0;
  private kickMouseNum = 0;
  private boxNum = 0;
  /**
   * Set by showCombo alone, so a streak counts from two hits on.
   */
  private maxComboNum = 0;

  constructor() {
    super();
    this.resGroupArr = ["ui_landmice", "patrol_hole", ...DragonBones.getLoadResGroup(HAMMER)];
  }

  override OnLoad(): void {
    super.OnLoad();
    if (!this.holes.length) {
      this.holes = Array.from({ length: HOLES }, () => this.field.addChild(new Hole()));
      // The clip is as high as SUNK; change the two together.
      for (const { sight } of this.holes) sight.clip = { x: 0, y: 0, width: 200, height: 176 };
    }
    const [{ hammer }] = this.holes;
    this.blows = {
      glow: new EffectPlayer(this, hammer, HAMMER),
      stars: new EffectPlayer(this, hammer, HAMMER),
      hammer: new EffectPlayer(this, hammer, HAMMER),
    };
    // a finger that only touches hits already
    for (const hole of this.holes) this.listenTo(hole, UIEvent.TouchBegin, () => this.hit(hole));
    this.onTap(this.startBtn, () => send(MsgHead.DceKillMouseOpt, { type: KillMouse.Start }));
    this.onTap(this.rankBtn, () => openPanel("game.ui.town.TownHamsterRank"));
    this.onTap(this.explain, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [HELP] }));
    this.onTap(this.rewardBtn, () => openPanel("game.ui.town.TownHamsterReward"));
    this.listen(MsgHead.DseKillMouseOpt, this.answered);
    this.reset();
    // Stays off until an answer tells how many games are left.
    this.startBtn.enabled = false;
    askEachDay(this, this.ask);
  }

  /** The question would end a running game, whose end tells the same. */
  private ask(): void {
    if (!this.isStart && !this.isCounting) send(MsgHead.DceKillMouseOpt, { type: KillMouse.State });
  }

  private reset(): void {
    this.isStart = this.isCounting = this.isLeaving = false;
    // Without a turn, no touch can hit anything before the next mole.
    this.turn = null;
    this.lifeNum = LIVES;
    this.totalPoints = this.combo = 0;
    this.totalKickNum = this.kickMouseNum = this.boxNum = this.maxComboNum = 0;
    this.currentpoint.text = "0";
    for (const { mouse } of this.holes) mouse.y = SUNK;
    for (const effect of Object.values(this.blows)) effect.visible = false;
    for (const part of [this.comboGroup, this.pluspoints, this.costlives, this.foundBox, this.countGroup])
      part.visible = false;
    this.drawLives();
    this.alarm.alpha = 0;
    this.state = "ready";
  }

  private answered(answer: DseKillMouseOpt): void {
    const { type, res, times, historyscore, dayscore } = answer;
    if (res) {
      floatError(res, MsgHead.DseKillMouseOpt, type);
      // An error leaves a running game alone. Otherwise the reset also clears isLeaving, so a
      // refused End report keeps the panel open.
      if (!this.isStart && !this.isCounting) this.reset();
      return;
    }
    // it says nothing but that it was heard
    if (type === KillMouse.LifeLost) return;
    this.remainTimes.text = `${text("town.leftMiceTimes")}${times}`;
    if (type === KillMouse.Start) this.start(answer.mouseinfo);
    if (type !== KillMouse.State && type !== KillMouse.End) return;
    this.bestpoint.text = String(historyscore);
    this.totalpoint.text = String(dayscore);
    this.startBtn.enabled = times > 0;
    if (type === KillMouse.End) {
      const rewards = Drop.getDropDataList(answer.awardlist);
      // Takes totalPoints before the reset below sets it to zero.
      const data: TownRewardsData = [RewardKind.Moles, rewards, [historyscore, this.totalPoints]];
      openPanel("game.ui.town.TownRewards", { data });
    }
    if (this.isLeaving) this.Release();
    else this.reset();
  }

  private start(turns: readonly number[]): void {
    // A copy, because startMice shifts entries off the list while the answer should stay whole.
    this.configArr = [...turns];
    this.state = "playing";
    this.isCounting = true;
    countIn(this, "assets/ui/landmice/landmice_countdown_", () => {
      this.isCounting = false;
      this.isStart = true;
      this.startMice();
    });
  }

  /** The next mole, or the end after the last one. */
  private startMice(): void {
    const level = patrolLevel();
    // The tween of the last turn still calls this after its gap when the game has ended meanwhile.
    if (!this.isStart || !level) return;
    let kind: number | undefined;
    // Empty entries are passed over without a pause but still counted: two of them and then a mole
    // raise totalKickNum by 3.
    do {
      kind = this.configArr.shift();
      if (kind !== undefined) this.totalKickNum++;
    } while (kind === Mouse.Nothing);
    if (kind === undefined) {
      this.isStart = false;
      this.report(KillMouse.End);
      return;
    }
    const row = Game.ConfigData.getValue(CfgHead.landmice, kind);
    if (!row) {
      reportException(`startMice.configNum is null -> ${kind}`);
      this.giveUp();
      return;
    }
    // The current turn has already left the list, hence the 1 added.
    this.turnsLeft.text = text("town.miceLeft", this.configArr.filter((next) => next !== Mouse.Nothing).length + 1);
    const hole = this.holes[Math.floor(Math.random() * HOLES)];
    const turn: Turn = { hole, row, isDizz: false };
    const { gap, rise, stand, fall } = paceOf(this.totalPoints, level);
    this.turn = turn;
    hole.mouse.source = `assets/ui/landmice/${row.Normalpic}.png`;
    // A hit doesn't shorten this sequence: the dizzy mole stays its full time, and the next turn
    // starts only after the gap.
    this.tween<Image>(hole.mouse, { override: true })
      .set({ y: SUNK })
      .to({ y: RAISED }, rise, Ease.backOut)
      .wait(stand)
      .to({ y: SUNK }, fall)
      .call(() => this.sink(turn))
      .wait(gap)
      .call(() => this.startMice());
  }

  /**
   * Receives the same turn object that hit changes, so isDizz tells here whether the mole was
   * struck in time.
   */
  private sink({ hole, isDizz, row }: Turn): void {
    this.turn = null;
    this.blows.glow.visible = this.blows.stars.visible = false;
    const isHarmless = row.id === Mouse.Firecracker || row.id === Mouse.Box;
    if (!isDizz && !isHarmless) this.loseLife(hole);
  }

  private hit(hole: Hole): void {
    const { turn } = this;
    // Only the hole of the current turn counts, and only the first touch on it.
    if (!this.isStart || turn?.hole !== hole || turn.isDizz) return;
    const { id, Points, Dizzypic } = turn.row;
    turn.isDizz = true;
    hole.mouse.source = `assets/ui/landmice/${Dizzypic}.png`;
    this.strike(hole);
    // The combo grows before the points are counted, so this hit already earns its bonus. A
    // firecracker sets it back to 0 through loseLife.
    if (id === Mouse.Mole || id === Mouse.GoldenMole) {
      this.combo++;
      this.kickMouseNum++;
    } else if (id === Mouse.Box) {
      this.boxNum++;
      this.popUp(this.foundBox, hole, 100);
    } else if (id === Mouse.Firecracker) this.loseLife(hole);
    if (Points >= LEAST_POINTS) this.score(Points, hole);
  }

  private strike({ hammer }: Hole): void {
    townSound("strike");
    const { glow, stars, hammer: club } = this.blows;
    for (const effect of [glow, stars, club]) {
      hammer.addChild(effect);
      effect.visible = true;
    }
    glow.playOnce("glow");
    stars.playLoop("xuanyun");
    club.playOnce("chuizi", () => {
      club.visible = false;
    });
  }

  private score(points: number, hole: Hole): void {
    const bonuses = patrolBase()?.Combopoint ?? [];
    // The bonus table is read by combo length, and its last entry holds for longer ones. With
    // bonuses 0, 5 and 10, a combo of 2 adds 5 and a combo of 7 adds 10; an empty table adds 0.
    const bonus = this.combo ? (bonuses[Math.min(this.combo, bonuses.length) - 1] ?? 0) : 0;
    this.totalPoints += points + bonus;
    this.currentpoint.text = String(this.totalPoints);
    if (!this.combo) return;
    this.pluspoints.text = `+${points + bonus}`;
    this.popUp(this.pluspoints, hole);
    if (this.combo > 1) this.showCombo();
  }

  private showCombo(): void {
    this.maxComboNum = Math.max(this.maxComboNum, this.combo);
    this.comboCount.text = String(this.combo);
    this.comboGroup.visible = true;
    // The override lets a new hit restart the display instead of running against the old fade-out.
    this.tween<Group>(this.comboGroup, { override: true })
      .set({ x: 720 })
      .to({ x: 480 }, 100)
      .wait(1000)
      .set({ visible: false });
  }

  /** Shows a part above a hole for a moment. */
  private popUp(part: Label | Image, { x, y, width }: Hole, height = 10): void {
    part.visible = true;
    // The hole's position is relative to the field, so the field's own offset is added.
    part.x = this.field.x + x + width / 2 - 40;
    part.y = this.field.y + y - height;
    this.tween<Label | Image>(part, { override: true })
      .to({ y: part.y - 50 }, 500, Ease.quadOut)
      .set({ visible: false });
  }

  private loseLife(hole: Hole): void {
    // After the end, a mole that is still sinking must not cost a life or send a second End
    // report.
    if (!this.isStart) return;
    townSound("missed");
    this.lifeNum--;
    this.combo = 0;
    this.drawLives();
    this.popUp(this.costlives, hole);
    this.tween<Image>(this.alarm, { override: true }).to({ alpha: 1 }, 60).to({ alpha: 0 }, 400);
    // Of four lives, the fourth loss clears isStart and sends End; the three before send LifeLost.
    this.isStart = this.lifeNum > 0;
    this.report(this.isStart ? KillMouse.LifeLost : KillMouse.End);
  }

  private drawLives(): void {
    for (const [i, life] of [this.life1, this.life2, this.life3, this.life4].entries()) {
      life.alpha = i < this.lifeNum ? 1 : 0.25;
    }
  }

  private report(type: KillMouse): void {
    // The totals of the whole game so far, not the change since the last report.
    const info = {
      times: this.totalKickNum,
      mousenum: this.kickMouseNum,
      boxnum: this.boxNum,
      keep: this.maxComboNum,
      score: this.totalPoints,
    };
    send(MsgHead.DceKillMouseOpt, { type, info });
  }

  /** A running game asks before it is given up. */
  override onTouchBtnClose(): void {
    // its answer may still be on the way
    const isBeginning = Game.SocketC.underWay.has(MsgHead.DceKillMouseOpt.name, { type: KillMouse.Start });
    if (this.isStart || this.isCounting || isBeginning)
      confirm({ text: text("town.miceExit"), yes: () => this.giveUp() });
    else super.onTouchBtnClose();
  }

  /** What has been won so far is paid first. */
  private giveUp(): void {
    // During the countdown or without points there is nothing to pay, so the panel closes at once.
    // Otherwise it waits for the answer to the End report.
    if (!this.isStart || !this.totalPoints) {
      this.Release();
      return;
    }
    this.isStart = false;
    this.isLeaving = true;
    this.report(KillMouse.End);
  }
}
