import { type Component, Ease, Group, type Image, ItemRenderer, registered } from "#engine";
import { audio, Dates, DragonBones, skinned } from "#framework";
import { CfgHead, type DseMonopolyData, MsgHead, type RankPlayer } from "#protocol";
import { DiceBoard, Square } from "#protocol/requests/games";
import { Activity, ActivityRegistry, Drop, type DropDescriptor, Prop, User } from "#rules";
import { floatError, floatText, Game, openPanel, send, text } from "#runtime";
import { BagManager, CommonTop, EffectPlayer, FullPanel, showGained, TopCommonId } from "#uikit";
import { shower } from "../shower";
import { Suspense } from "../suspense";
import { facing, SQUARES, squaresAhead } from "./board-way";

const GROUP = 39;
const DIE = 1141;
const PIECE = "ui_boss_bailang_qingren";
const RATTLE_MS = 420;
const [HOP_MS, HURRIED_MS] = [230, 90];
const ICON_Y = 4;
const BOBBING: number[] = [Square.Reward, Square.Treasure, Square.Double];

type Land = Component & { eventicon: Image };

const sound = (name: string) => audio.play(audio.AudioEnum.effect, `${name}.mp3`);

interface Slot {
  rank: number;
  points: number;
  player: RankPlayer | undefined;
}

class SlotRow extends skinned(ItemRenderer<Slot>, "ui_monopoly_rankitem") {
  override dataChanged(): void {
    const { rank, points, player } = this.data;
    this.ranknumber.text = String(rank);
    this.username.text = player?.name ?? text("monopoly.rank_1", rank, points);
    this.userpoints.text = player ? String(player.param) : "";
  }
}

@registered("game.ui.activity.MonopolyUI")
export class MonopolyUI extends skinned(FullPanel, "ui_monopoly_main") {
  curPositionId = -1;
  /** What waits to be taken once or more often. */
  private offer: DropDescriptor[] = [];
  private times = 1;
  private grid: number[] = [];
  private readonly throwing = new Suspense<DseMonopolyData>((answer) => this.land(answer));
  private readonly walker = new Group();
  private readonly figure = new Group();
  private piece!: EffectPlayer;
  private isHurried = false;
  private canOperation = true;

  constructor() {
    super();
    this.resGroupArr = ["ui_monopoly_main", ...DragonBones.getLoadResGroup(PIECE)];
    this.walker.addChild(this.figure);
    this.walker.scaleX = this.walker.scaleY = 0.62;
  }

  private landAt(square: number): Land {
    return (this as unknown as Record<string, Land>)[`land${square}`];
  }

  override OnLoad(): void {
    super.OnLoad();
    const { state, start, end } = ActivityRegistry.getActivityData(1, GROUP);
    if (state !== 1) {
      floatText(text("activity.demonDisruptClosed"));
      this.Release();
      return;
    }
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.DEFAULT);
    this.curPositionId = -1;
    this.time.text = Activity.getActivityTimeStr(start, end);
    this.gridGroup.addChild(this.walker);
    this.rankGroup.renderer = SlotRow;
    this.piece = new EffectPlayer(this, this.figure, PIECE);
    this.onTap(this.throwBtn, this.roll);
    this.onTap(this.cover, () => {
      this.isHurried = true;
    });
    this.listen(MsgHead.DseMonopolyData, this.answered);
    this.listen(MsgHead.DseMainScreenReady, () => this.ask());
    this.shine.play();
    this.ask();
  }

  private ask(): void {
    send(MsgHead.DceMonopolyData, { type: DiceBoard.State });
  }

  private operate(can: boolean): void {
    this.canOperation = this.throwBtn.enabled = this.btnClose.enabled = this.rewardbutton.enabled = can;
    this.cover.visible = !can;
    CommonTop.hold(this.compUserInfo, !can);
  }

  private dice(): { count: number; label: string } {
    const { freenum = 0, usefreenum = 0 } = Game.GameData.getValue(MsgHead.DseMonopolyData) ?? {};
    const free = freenum - usefreenum;
    if (free > 0) return { count: free, label: text("monopoly.dice_Label_1") };
    return { count: Prop.getPropItemCount(DIE), label: text("monopoly.dice_Label_2") };
  }

  private roll(): void {
    if (!this.canOperation) return;
    if (this.dice().count <= 0) {
      floatText(text("monopoly.recharge_1"));
      return;
    }
    if (Dates.GetServerTime() > ActivityRegistry.getActivityData(1, GROUP).end) {
      floatText(text("activity.activityEnd"));
      this.Release();
      return;
    }
    this.operate(false);
    this.isHurried = false;
    this.throwing.begin();
    send(MsgHead.DceMonopolyData, { type: DiceBoard.Throw });
    this.die.shake();
    this.after(RATTLE_MS, () => this.throwing.ready());
  }

  private answered(answer: DseMonopolyData): void {
    const { res, type } = answer;
    if (res) {
      floatError(res);
      if (type === DiceBoard.Throw) this.die.putBack();
      this.operate(true);
      if (type === DiceBoard.Choose) this.ask();
      return;
    }
    if (type === DiceBoard.Throw) {
      this.throwing.answered(answer);
      return;
    }
    this.drawCounts(answer);
    if (type === DiceBoard.State) {
      this.operate(true);
      this.stand(answer.curstep - 1);
      this.drawGrid(answer.gridlist);
      if (answer.hasdouble) this.offerMore();
    } else if (type === DiceBoard.Choose) {
      BagManager.OpenMultipleRewards(this.offer.map((drop) => ({ ...drop, count: drop.count * this.times })));
    }
  }

  private offerMore(): void {
    this.offer = Drop.getDropDataList(Game.GameData.getValue(MsgHead.DseMonopolyData)?.droplist);
    const data = (times: number) => {
      this.times = times;
    };
    if (this.offer.length) openPanel("game.ui.activity.MonopolyDoubleEventUI", { data });
  }

  private drawCounts({ score, ranklist }: DseMonopolyData): void {
    const { count, label } = this.dice();
    this.remaintimes.text = label + count;
    this.remaintimes.color = count > 0 ? "#a9f0a4" : "#ff8a7a";
    this.points.text = String(score);
    this.drawRanks(ranklist?.ranklist ?? []);
  }

  /** Each slot goes to the first of the players left who has enough for it. */
  private drawRanks(players: readonly RankPlayer[]): void {
    const rest = [...players];
    const slots = Game.ConfigData.getTableArray(CfgHead.monopoly_reward_data).map(({ NeedPoint }, i): Slot => {
      const place = rest.findIndex(({ param }) => param >= NeedPoint);
      return { rank: i + 1, points: NeedPoint, player: place < 0 ? undefined : rest.splice(place, 1)[0] };
    });
    const own = slots.find(({ player }) => player?.uid === User.User().info.uid);
    this.rank.text = own ? String(own.rank) : text("rank.noNameOnList");
    this.rankGroup.items = slots;
  }

  private drawGrid(kinds: readonly number[]): void {
    this.grid = [...kinds];
    for (let i = 0; i < SQUARES; i++) {
      const { eventicon } = this.landAt(i);
      const kind = kinds[i] ?? 0;
      eventicon.source = kind > 0 ? `assets/ui/monopoly/monopoly_icon${kind}.png` : null;
      Object.assign(eventicon, { y: ICON_Y - 40, alpha: 0 });
      this.tween(eventicon, { override: true })
        .wait(i * 22)
        .to({ y: ICON_Y, alpha: 1 }, 160, Ease.backOut)
        .call(() => BOBBING.includes(kind) && this.bob(eventicon, i));
    }
  }

  private bob(icon: Land["eventicon"], place: number): void {
    this.tween(icon, { override: true, loop: true })
      .wait((place % 4) * 150)
      .to({ y: ICON_Y - 9 }, 700, Ease.sineInOut)
      .to({ y: ICON_Y }, 700, Ease.sineInOut);
  }

  private stand(square: number): void {
    this.curPositionId = square;
    const { x, y } = this.landAt(square);
    Object.assign(this.walker, { x: x + 46, y: y + 46 });
    this.face("wait");
  }

  private face(what: "wait" | "run"): void {
    const next = this.landAt(this.curPositionId < SQUARES - 1 ? this.curPositionId + 1 : 1);
    this.piece.playLoop(`${what}_${facing(this.landAt(this.curPositionId), next)}`);
  }

  private land(answer: DseMonopolyData): void {
    const steps = answer.movelist[0]?.slatenum ?? 0;
    this.die.fall(steps, () => {
      this.drawCounts(answer);
      this.walk(answer, steps);
    });
  }

  /** The aim lights up first: on the way there is something to look forward to. */
  private walk(answer: DseMonopolyData, steps: number): void {
    const way = squaresAhead(this.curPositionId, steps);
    const aim = this.landAt(way.at(-1) ?? 0);
    if (aim !== this.land0) aim.state = "aim";
    this.face("run");
    this.hop(way, () => {
      if (aim !== this.land0) aim.state = "plain";
      this.arrive(answer);
    });
  }

  private hop([square, ...rest]: number[], ended: () => void): void {
    if (square === undefined) {
      ended();
      return;
    }
    const { x, y } = this.landAt(square);
    const ms = this.isHurried ? HURRIED_MS : HOP_MS;
    this.tween(this.figure, { override: true })
      .to({ y: -46, scaleX: 0.95, scaleY: 1.06 }, ms * 0.5, Ease.quadOut)
      .to({ y: 0 }, ms * 0.4, Ease.quadIn)
      .to({ scaleX: 1.1, scaleY: 0.88 }, ms * 0.1);
    this.tween(this.walker, { override: true })
      .to({ x: x + 46, y: y + 46 }, ms * 0.9)
      .call(() => {
        sound("town_count");
        this.press(this.landAt(square));
        this.curPositionId = square;
      })
      .wait(ms * 0.1)
      .call(() => this.hop(rest, ended));
  }

  /** A stone gives way under the foot. */
  private press(stone: Land): void {
    const { y } = stone;
    this.tween(stone)
      .to({ y: y + 9 }, 50, Ease.quadOut)
      .to({ y }, 190, Ease.backOut);
  }

  private arrive(answer: DseMonopolyData): void {
    this.tween(this.figure, { override: true }).to({ scaleX: 1, scaleY: 1 }, 120, Ease.backOut);
    this.face("wait");
    const square = this.curPositionId;
    if (square === 0) {
      floatText(text("monopoly.clearance"));
      shower(this, this.prizes, "assets/icon/items/coin_bag.png", 18);
      this.ask();
      return;
    }
    const kind = this.grid[square];
    this.grid[square] = Square.Empty;
    if (kind === Square.OneStep || kind === Square.TwoSteps) {
      const steps = kind === Square.OneStep ? 1 : 2;
      floatText(text("monopoly.step_2", steps));
      this.take(square);
      this.after(350, () => this.walk(answer, steps));
      return;
    }
    if (kind === Square.Double) {
      this.take(square);
      this.operate(true);
      this.offerMore();
      return;
    }
    const drops = Drop.getDropDataList(answer.movelist.at(-1)?.droplist);
    if (kind > 0) this.take(square);
    this.after(kind > 0 ? 420 : 0, () => {
      this.operate(true);
      if (kind > 0) showGained(drops);
    });
  }

  /** What lay there jumps into the player's hands. */
  private take(square: number): void {
    const { eventicon } = this.landAt(square);
    sound("town_treasure");
    this.tween(eventicon, { override: true })
      .to({ y: ICON_Y - 90, scaleX: 1.3, scaleY: 1.3 }, 240, Ease.quadOut)
      .to({ alpha: 0 }, 140)
      .set({ source: null, scaleX: 1, scaleY: 1 } as Partial<typeof eventicon>);
  }
}
