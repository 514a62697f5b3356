import { Ease, Group, registered, type Tween, UIEvent } from "#engine";
import { audio, Component, Dates, DragonBones, reportException, skinned } from "#framework";
import { CfgHead, type DseTownPatrolOpt, MsgHead, type TownPatrolOneMove } from "#protocol";
import { Gate } from "#protocol/requests/options";
import { LAP, TEN_DICE, TownEvent, TownPatrol } from "#protocol/requests/patrol";
import { User } from "#rules";
import { floatError, floatText, Game, openPanel, send, text } from "#runtime";
import { CommonTop, EffectPlayer, FullPanel, levelGuide, playMusic, showLevelGuide, TopCommonId } from "#uikit";
import { atMidnight } from "../each-day";
import { GetEnterDetailByID } from "../feature-gate";
import { Suspense } from "../suspense";
import { isKept, type PatrolInfo, patrolBase } from "./board";
import { showGift } from "./town-achieve-item";

/** The wheel: a lap goes round it more than once, and places get their events while they are out of sight. */
const CELLS = 42;
const ANGLE = 360 / CELLS;
const RADIUS = 650;
const CELL_SCALE = 0.84;
/** The runner stands so many places left of the top. */
const RUNNER_PLACE = 2;
const [BEHIND, AHEAD] = [6, 16];
const STEP_MS = 385;
/** They are played with the board's own messages. */
const GAMES: number[] = [TownEvent.Morra, TownEvent.Field];
const runners: Record<number, string> = { 1: "paobu", 2: "paobu1", 3: "paobu2" };

export type RoadCell = { state: "plain" | "start" | "event" | "now"; isLit: boolean; event: number };

/** How the place looks that lies so many steps before the runner. */
export function roadCell({ pos, slatelist }: Pick<PatrolInfo, "pos" | "slatelist">, steps: number): RoadCell {
  const place = pos + steps;
  const isLit = steps > 0;
  if (steps === 0) return { state: "now", isLit: true, event: TownEvent.None };
  if (place === 1 || place === LAP + 1) return { state: "start", isLit, event: TownEvent.None };
  const event = isLit ? (slatelist[place - 1] ?? TownEvent.None) : TownEvent.None;
  return { state: event ? "event" : "plain", isLit, event };
}

class Cell extends skinned(Component, "board_cell") {}

/** The walk through the town: dice, a road on a turning wheel, and what waits on it. */
@registered("game.ui.town.TownPanelUI")
export class TownPanelUI extends skinned(FullPanel, "ui_town") {
  /** Lap gifts when the board was last drawn. */
  circleTimes = 0;
  /** The cell under the runner. */
  private startPoint = 3;
  private readonly cells: Cell[] = [];
  private runner!: EffectPlayer;
  /** The answer to the throw that is shown. */
  patrolInfo: DseTownPatrolOpt | null = null;
  /** Where the server has the runner by now. */
  private info: PatrolInfo | undefined;
  private readonly throwing = new Suspense(this, MsgHead.DceTownPatrolOpt, {
    land: (answer) => this.showThrow(answer),
    rest: () => {
      this.enableBtn(true);
      this.draw();
    },
    gained: ({ type, optiondroplist, movelist }) =>
      type === TownPatrol.RollTen ? optiondroplist : movelist.at(-1)?.droplist,
  });
  /** The walk, or the gold at its end. A tap takes it to its end. */
  private motion: Tween | undefined;
  /** The game that the player was led to and hasn't finished: nobody tells of it again. */
  private game: TownPatrolOneMove | undefined;
  private stopWaiting: (() => void) | undefined;
  private isAsking = false;
  /** The moves still to walk, the current one first. */
  private continueMove: TownPatrolOneMove[] = [];

  constructor() {
    super();
    this.resGroupArr = ["ui_town", ...Object.values(runners).flatMap((name) => DragonBones.getLoadResGroup(name))];
  }

  get levelGuildGetChild() {
    return this.patrolBtn;
  }

  override Load(): void {
    if (GetEnterDetailByID(Gate.Town)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    playMusic("town.mp3");
    CommonTop.AddTo(this, this.town_top, TopCommonId.TOWN);
    this.patrolInfo = null;
    this.info = undefined;
    this.continueMove = [];
    if (!this.cells.length) this.layRoad();
    this.turnTo(0);
    this.moreStepsGroup.visible = this.getGoldGroup.visible = false;
    this.runner = new EffectPlayer(this, this.runnerGroup, runners[User.User().info.usedsuitid] ?? runners[1]);
    this.runner.playLoop("astop");
    this.btnChoose.selected = false;
    showGift([this.gift_0, this.gift_1, this.gift_2], patrolBase()?.GiftID ?? 0);
    this.enableBtn(true);
    // nothing to throw on yet
    this.patrolBtn.enabled = false;

    this.onTap(this, () => this.motion?.complete());
    this.onTap(this.patrolBtn, this.roll);
    this.onTap(this.achieveBtn, () => openPanel("game.ui.town.TownAchieveUI"));
    this.listenTo(this.btnChoose, UIEvent.Change, this.chooseTen);
    this.listen(MsgHead.DseTownPatrolOpt, this.answered);
    this.getSerInfo();
    atMidnight(this, this.getSerInfo);
    showLevelGuide(this);
  }

  private layRoad(): void {
    for (let i = 0; i < CELLS; i++) {
      const place = new Group();
      const cell = new Cell();
      Object.assign(cell, {
        x: -54 * CELL_SCALE,
        y: -RADIUS - 56 * CELL_SCALE,
        scaleX: CELL_SCALE,
        scaleY: CELL_SCALE,
      });
      place.angle = (i - RUNNER_PLACE) * ANGLE;
      place.addChild(cell);
      this.patrolGroup.addChild(place);
      this.cells.push(cell);
    }
  }

  private turnTo(steps: number): void {
    this.startPoint = (this.startPoint + steps) % CELLS;
    this.patrolGroup.angle = -this.startPoint * ANGLE;
  }

  getSerInfo(): void {
    this.isAsking = true;
    send(MsgHead.DceTownPatrolOpt, { type: TownPatrol.State });
  }

  /** True ends a throw, too: what it led to is there. */
  enableBtn(enabled: boolean): void {
    if (!this.isInit) return;
    if (enabled && this.throwing.isOn) this.throwing.end();
    else
      for (const button of [this.patrolBtn, this.achieveBtn, this.btnClose, this.btnChoose]) button.enabled = enabled;
  }

  private chooseTen(): void {
    const { vipLevel, level } = User.User().info;
    if (!this.btnChoose.selected || (vipLevel >= TEN_DICE.vip && level >= TEN_DICE.level)) return;
    this.btnChoose.selected = false;
    floatText(text("town.vipTips"));
  }

  private roll(): void {
    levelGuide()?.setCover(false);
    const { info } = this;
    if (!info) {
      reportException("TownPanelUI: a throw without patrolinfo");
      this.Release();
      return;
    }
    if (info.patrolspells < 1) {
      if (info.remainbuy > 0) openPanel("game.ui.town.TownPurchaseUI");
      else floatText(text("town.leftBuyTime"));
      return;
    }
    const type = this.btnChoose.selected && info.patrolspells > 1 ? TownPatrol.RollTen : TownPatrol.Roll;
    if (this.throwing.begin({ type }, 0)) this.enableBtn(false);
  }

  private showThrow(answer: DseTownPatrolOpt): void {
    this.patrolInfo = answer;
    // a new one leads past it
    this.game = undefined;
    openPanel("game.ui.town.TownDiceUI");
  }

  /** Hears the answers to all panels of the town. */
  private answered({ res, type, patrolinfo }: DseTownPatrolOpt): void {
    const { isAsking } = this;
    this.isAsking = false;
    if (patrolinfo) this.info = patrolinfo;
    if (res) {
      floatError(res, MsgHead.DseTownPatrolOpt, type);
      if (!isAsking) this.getSerInfo();
    } else this.awaitDie();
    // it ends nothing that is being played, and is drawn after it
    if (this.throwing.isOn || isKept()) return;
    this.patrolBtn.enabled = true;
    this.draw();
    if (type === TownPatrol.State && !res) this.comeBack();
  }

  /** The game that the road has led to is over, or the server doesn't know it any more. */
  endGame(): void {
    this.game = undefined;
  }

  /** Nobody tells when a die has come back. */
  private awaitDie(): void {
    const { patrolspells = 0, lastrecovertime, recoverinterval = 0 } = this.info ?? {};
    this.stopWaiting?.();
    if (!recoverinterval || patrolspells >= (patrolBase()?.PatrolTotal ?? 0)) return;
    const left = Number(lastrecovertime) + recoverinterval - Dates.GetServerTime();
    const seconds = left > 0 && left < recoverinterval ? left : recoverinterval;
    this.stopWaiting = this.after((seconds + 1) * 1000, this.getSerInfo);
  }

  /** Goes on with a game that was left. */
  private comeBack(): void {
    if (!this.game) return;
    this.continueMove = [this.game];
    this.meet(this.game);
  }

  /** Walks the next move: the first one of the throw, or one that an event has added. */
  moveForward(isContinuing = false): void {
    if (!isContinuing) this.continueMove = [...(this.patrolInfo?.movelist ?? [])];
    const [move] = this.continueMove;
    if (!move) {
      if (isContinuing) this.enableBtn(true);
      else {
        reportException(`TownPanelUI: a throw without moves, ${JSON.stringify(this.patrolInfo)}`);
        this.Release();
      }
      return;
    }
    this.moreStepsGroup.visible = false;
    this.runner.playLoop("arun");
    const walk = this.tween(this.patrolGroup);
    this.motion = walk;
    for (let step = 1; step <= move.slatenum; step++) {
      walk.to({ angle: -(this.startPoint + step) * ANGLE }, STEP_MS).call(() => this.dim(step - 1));
    }
    walk.call(() => this.arrive(move));
  }

  /** The road behind the runner is dark. */
  private dim(steps: number): void {
    this.drawCell(steps, { state: "plain", isLit: false, event: TownEvent.None });
  }

  private arrive(move: TownPatrolOneMove): void {
    this.turnTo(move.slatenum);
    // these steps are no longer to come
    this.continueMove[0] = { ...move, slatenum: 0 };
    this.drawCell(0, { state: "now", isLit: true, event: TownEvent.None });
    this.runner.playLoop("astop");
    this.goldCount.text = `+${move.getgold}`;
    this.getGoldGroup.visible = true;
    this.getGoldGroup.y = -10;
    if (this.continueMove.length < 2) {
      this.draw();
      if (this.info?.pos === 1) floatText(text("town.circle"));
    }
    this.motion = this.tween(this.getGoldGroup)
      .to({ y: -110 }, 500, Ease.circOut)
      .wait(150)
      .call(() => {
        this.getGoldGroup.visible = false;
        this.meet(move);
      });
  }

  private meet(move: TownPatrolOneMove): void {
    const moves = this.continueMove;
    this.continueMove = moves.slice(1);
    if (GAMES.includes(move.eventtype)) this.game = moves[0];
    const [next] = this.continueMove;
    if (next) {
      this.drawRoad();
      this.moreStepsGroup.visible = true;
      this.moreStepCounts.source = `assets/ui/town/town_count_${next.slatenum}.png`;
    }
    const talk = () => openPanel("game.ui.town.TownDialogueUI", { data: moves });
    if (!next) this.throwing.end(() => move.eventtype && talk());
    else if (move.eventtype) talk();
    else this.moveForward(true);
  }

  private draw(): void {
    if (!this.info) return;
    this.circleTimes = this.info.circlereward;
    this.drawCounts();
    this.drawRoad();
  }

  private drawCounts(): void {
    const { patrolspells = 0, pos = 1 } = this.info ?? {};
    this.diceCount.text = `${patrolspells}/${patrolBase()?.PatrolTotal}`;
    this.progress.text = `${pos - 1}/${LAP}`;
  }

  private drawRoad(): void {
    const { info } = this;
    if (!info) return;
    // the server is already where the last move ends
    const toWalk = this.continueMove.reduce((sum, { slatenum }) => sum + slatenum, 0);
    for (let steps = -BEHIND; steps <= AHEAD; steps++) {
      this.drawCell(steps, roadCell({ pos: info.pos - toWalk, slatelist: info.slatelist }, steps));
    }
  }

  private drawCell(steps: number, { state, isLit, event }: RoadCell): void {
    const cell = this.cells[(this.startPoint + steps + CELLS) % CELLS];
    cell.state = state;
    cell.alpha = isLit ? 1 : 0.55;
    const icon = Game.ConfigData.getValue(CfgHead.patrol_event, event)?.Icon;
    cell.cellIcon.source = icon ? `assets/ui/town/${icon}.png` : null;
    cell.cellText.text = state === "start" ? "起点" : "";
  }

  override OnRelease(): void {
    audio.removeSound("town.mp3");
    playMusic("main.mp3");
    super.OnRelease();
  }
}
