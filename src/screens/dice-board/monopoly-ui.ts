/*
 * Runs the board: it asks for the state, sends a throw, and plays the answer out as a falling die,
 * a walk and an arrival. `throwing` spans all of this, and other answers that come meanwhile are
 * not drawn. A reward that may be multiplied is kept in `offer`; as long as it waits, a tap on the
 * throw button opens the choice instead of throwing. Passing into square 0 ends the lap, and the
 * whole state is asked for again.
 */
import { Ease, ItemRenderer, registered } from "#engine";
import { DragonBones, ObjectState, skinned } from "#framework";
import { CfgHead, type DseMonopolyData, MsgHead, type RankPlayer } from "#protocol";
import { ItemId } from "#protocol/requests/bag";
import { EventGroup } from "#protocol/requests/events";
import { DiceBoard, SQUARES, Square } from "#protocol/requests/games";
import { Activity, ActivityRegistry, Drop, type DropDescriptor, Prop, User } from "#rules";
import { floatError, floatText, Game, keepWhen, keepWhenRefused, openPanel, send, text } from "#runtime";
import { CommonTop, FullPanel, playSound, showGained, TopCommonId } from "#uikit";
import { closedWithEvent, endWithEvent } from "../end-with-event";
import { shower } from "../shower";
import { Suspense } from "../suspense";
import { BoardPiece, type Land, PIECE } from "./board-piece";
import { squaresAhead } from "./board-way";

const RATTLE_MS = 420;
const ICON_Y = 4;
/**
 * Typed as plain numbers, so that `includes` takes whatever kind a square has.
 */
const BOBBING: number[] = [Square.Reward, Square.Treasure, Square.Double];

// `dice` counts the free throws from the stored answer, so a refusal must not wipe these fields
// out of it.
keepWhenRefused(MsgHead.DseMonopolyData, "score", "freenum", "usefreenum");
// the answer to a choice may say no more than that it counts
keepWhen(MsgHead.DseMonopolyData, ({ type }) => type === DiceBoard.Choose, "score", "freenum", "usefreenum");

/**
 * Without a player the slot is still free, and its row shows the points it takes instead of a
 * name.
 */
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
  private piece!: BoardPiece;
  /** What waits to be taken once or more often. */
  private offer: DropDescriptor[] = [];
  /**
   * The kind of each square by its number. `arrive` empties the squares one by one, and the next
   * state fills them again.
   */
  private grid: number[] = [];
  /**
   * `rest` undoes what `roll` began: the die comes down and the controls open again.
   */
  private readonly throwing = new Suspense(this, MsgHead.DceMonopolyData, {
    land: (answer) => this.land(answer),
    rest: () => {
      this.die.putBack();
      this.operate(true);
    },
    // what may still be had more often waits for the choice
    gained: ({ hasdouble, movelist }) => (hasdouble ? null : movelist.at(-1)?.droplist),
  });
  /** The server didn't take the choice: the offer comes back with the next throw, so that nobody is locked in. */
  private isRefused = false;

  constructor() {
    super();
    this.resGroupArr = ["ui_monopoly_main", ...DragonBones.getLoadResGroup(PIECE)];
  }

  /** Where the player's piece stands, from 0. */
  get curPositionId(): number {
    // `OnLoad` makes the piece only after it has checked the event, so before that, or if the
    // check closes the panel, this is -1.
    return this.piece?.square ?? -1;
  }

  private landAt(square: number): Land {
    // The skin names its squares land0, land1 and so on. The cast hides a wrong number from the
    // compiler: it would give undefined.
    return (this as unknown as Record<string, Land>)[`land${square}`];
  }

  override OnLoad(): void {
    super.OnLoad();
    const { state, start, end } = ActivityRegistry.getActivityData(1, EventGroup.DiceBoard);
    if (state !== 1) {
      floatText(text("activity.demonDisruptClosed"));
      this.Release();
      return;
    }
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.DICE_BOARD);
    this.offer = [];
    this.isRefused = false;
    this.time.text = Activity.getActivityTimeStr(start, end);
    this.piece = this.gridGroup.addChild(new BoardPiece(this, (square) => this.landAt(square)));
    this.own(() => this.die.putBack());
    this.rankGroup.renderer = SlotRow;
    this.onTap(this.throwBtn, this.roll);
    this.onTap(this.rewardbutton, () => openPanel("game.ui.activity.MonopolyRewardUI"));
    // The cover lies over the board only from `roll` until `operate(true)`. A tap on it hurries
    // this walk, and the next roll takes the hurry back.
    this.onTap(this.cover, () => {
      this.piece.isHurried = true;
    });
    this.listen(MsgHead.DseMonopolyData, this.answered);
    // dice may come after the answer that brings them
    this.listen(MsgHead.DseItemChange, this.drawDice);
    // The panel stays past the end of the event while a throw is under way or an offer waits to be
    // taken.
    endWithEvent(this, EventGroup.DiceBoard, () => this.throwing.isOn || this.offer.length > 0);
    this.shine.play();
    this.onReturn(this.askDeeds);
    this.askDeeds();
    this.ask();
  }

  /** They bring dice. */
  private askDeeds(): void {
    // The answer also reaches `answered`, which does no more with it than draw the counts.
    send(MsgHead.DceMonopolyData, { type: DiceBoard.Tasks });
  }

  /** Nobody throws until the board is there, but one may leave. */
  private ask(): void {
    this.operate(true);
    // This must follow `operate(true)`, which would open the button again for a piece that already
    // stands somewhere.
    this.throwBtn.enabled = false;
    send(MsgHead.DceMonopolyData, { type: DiceBoard.State });
  }

  private operate(can: boolean): void {
    this.btnClose.enabled = this.rewardbutton.enabled = can;
    this.throwBtn.enabled = can && this.piece.square >= 0;
    this.cover.visible = !can;
    CommonTop.hold(this.compUserInfo, !can);
  }

  private dice(): { count: number; label: string } {
    const { freenum = 0, usefreenum = 0 } = Game.GameData.getValue(MsgHead.DseMonopolyData) ?? {};
    // Free throws go first: 3 with 1 used leave 2, and once all 3 are used the dice in the bag
    // count.
    const free = freenum - usefreenum;
    if (free > 0) return { count: free, label: text("monopoly.dice_Label_1") };
    return { count: Prop.getPropItemCount(ItemId.BoardDie), label: text("monopoly.dice_Label_2") };
  }

  private roll(): void {
    if (closedWithEvent(this, EventGroup.DiceBoard)) return;
    if (this.offer.length) {
      this.showOffer();
      return;
    }
    if (this.dice().count <= 0) {
      floatText(text("monopoly.recharge_1"));
      return;
    }
    // The controls are locked only after `begin` has agreed; if it declines, die and board stay as
    // they are.
    if (!this.throwing.begin({ type: DiceBoard.Throw }, RATTLE_MS)) return;
    this.operate(false);
    this.piece.isHurried = false;
    this.die.shake();
  }

  private answered(answer: DseMonopolyData): void {
    const { res, type } = answer;
    // An error is told even during a throw, while everything below is passed over then.
    if (res) floatError(res);
    // what is told meanwhile would tell the end
    if (this.throwing.isOn) return;
    if (res || type === DiceBoard.State) this.operate(true);
    if (res) return;
    this.drawCounts(answer);
    if (type === DiceBoard.State) {
      // `curstep` counts from 1 and squares from 0, so 5 puts the piece on land4. The button is
      // opened after that because `operate` above may have run before the piece had a square.
      this.piece.stand(answer.curstep - 1);
      this.throwBtn.enabled = true;
      this.drawGrid(answer.gridlist);
      this.offer = [];
      if (answer.hasdouble) this.offerMore(answer);
    }
  }

  private offerMore({ hasdouble, droplist, movelist }: DseMonopolyData): void {
    const waiting = Drop.getDropDataList(hasdouble ? droplist : null);
    // The waiting drops come first; if there are none, those of the last move are offered.
    this.offer = waiting.length ? waiting : Drop.getDropDataList(movelist.at(-1)?.droplist);
    // After a refusal `choose` asks for the state, which leads back here. The window stays shut
    // this once, and the next tap on the throw button opens it.
    if (!this.isRefused) this.showOffer();
    this.isRefused = false;
  }

  private showOffer(): void {
    // `choose` empties `this.offer` before its answer is there, so the gain is counted from this
    // reference: a drop of 50 taken 3 times shows 150.
    const { offer } = this;
    const isOpen = Game.Module.GetModule("game.ui.activity.MonopolyDoubleEventUI").onStage;
    const choose = (param: number, times: number) => {
      this.offer = [];
      this.throwBtn.enabled = false;
      send(MsgHead.DceMonopolyData, { type: DiceBoard.Choose, param }, ({ res }) => {
        if (!res) showGained(offer.map((drop) => ({ ...drop, count: drop.count * times })));
        // The gain is shown even if the panel has closed meanwhile, but what follows touches the
        // panel itself.
        if (this.State !== ObjectState.Ready) return;
        this.isRefused = !!res;
        if (res) this.ask();
        else this.operate(true);
      });
    };
    if (offer.length && !isOpen) openPanel("game.ui.activity.MonopolyDoubleEventUI", { data: { offer, choose } });
  }

  private drawDice(): void {
    const { count, label } = this.dice();
    this.remaintimes.text = label + count;
    this.remaintimes.color = count > 0 ? "#a9f0a4" : "#ff8a7a";
  }

  private drawCounts({ score, ranklist }: DseMonopolyData): void {
    this.drawDice();
    this.points.text = String(score);
    // An answer without a list leaves the ranks as they were drawn.
    if (ranklist) this.drawRanks(ranklist.ranklist);
  }

  /** Each slot goes to the first of the players left who has enough for it. */
  private drawRanks(players: readonly RankPlayer[]): void {
    // Players are taken out as they get a slot, hence the copy. If the slots need 300, 100 and 50
    // and two players have 250 and 120, slot 1 stays free, slot 2 goes to 250 and slot 3 to 120.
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
    // Copied because `arrive` writes into it, and the list belongs to the answer.
    this.grid = [...kinds];
    for (let i = 0; i < SQUARES; i++) {
      const { eventicon } = this.landAt(i);
      const kind = kinds[i] ?? 0;
      eventicon.source = kind > 0 ? `assets/ui/monopoly/monopoly_icon${kind}.png` : null;
      // Each icon starts unseen 40 above its place and drops in 22 ms after the one before.
      // Bobbing waits for the end of that, as its tween overrides this one.
      Object.assign(eventicon, { y: ICON_Y - 40, alpha: 0 });
      this.tween(eventicon, { override: true })
        .wait(i * 22)
        .to({ y: ICON_Y, alpha: 1 }, 160, Ease.backOut)
        .call(() => BOBBING.includes(kind) && this.bob(eventicon, i));
    }
  }

  private bob(icon: Land["eventicon"], place: number): void {
    // Neighbours wait 0, 150, 300 or 450 ms, so that they don't bob in step.
    this.tween(icon, { override: true, loop: true })
      .wait((place % 4) * 150)
      .to({ y: ICON_Y - 9 }, 700, Ease.sineInOut)
      .to({ y: ICON_Y }, 700, Ease.sineInOut);
  }

  private land(answer: DseMonopolyData): void {
    const steps = answer.movelist[0]?.slatenum ?? 0;
    this.die.fall(steps, () => {
      // The counts change only once the die lies still, or they would give the result away.
      this.drawCounts(answer);
      this.walk(answer, steps);
    });
  }

  /** The aim lights up first: on the way there is something to look forward to. */
  private walk(answer: DseMonopolyData, steps: number): void {
    const way = squaresAhead(this.piece.square, steps);
    // An empty way falls back to land0, which is never lit as an aim.
    const aim = this.landAt(way.at(-1) ?? 0);
    if (aim !== this.land0) aim.state = "aim";
    this.piece.walk(way, () => {
      if (aim !== this.land0) aim.state = "plain";
      this.arrive(answer);
    });
  }

  private arrive(answer: DseMonopolyData): void {
    const square = this.piece.square;
    if (square === 0) {
      floatText(text("monopoly.clearance"));
      shower(this, this.prizes, "assets/icon/items/coin_bag.png", 18);
      // The throw has to be over before the state is asked for, since `answered` ignores what
      // comes while it is on.
      this.throwing.end();
      this.ask();
      return;
    }
    const kind = this.grid[square];
    this.grid[square] = Square.Empty;
    if (kind === Square.OneStep || kind === Square.TwoSteps) {
      const steps = kind === Square.OneStep ? 1 : 2;
      floatText(text("monopoly.step_2", steps));
      this.take(square);
      // The walk goes on with the same answer, and `arrive` runs again for the square it reaches.
      // The throw stays on until a square ends it.
      this.after(350, () => this.walk(answer, steps));
      return;
    }
    if (kind === Square.Double) {
      this.take(square);
      this.throwing.end(() => this.offerMore(answer));
      return;
    }
    const drops = Drop.getDropDataList(answer.movelist.at(-1)?.droplist);
    if (kind > 0) this.take(square);
    // `take` needs 240 + 140 = 380 ms, so at 420 the icon is gone before the gain appears. An
    // empty square ends the throw without a gain.
    this.after(kind > 0 ? 420 : 0, () => this.throwing.end(() => kind > 0 && showGained(drops)));
  }

  /** What lay there jumps into the player's hands. */
  private take(square: number): void {
    const { eventicon } = this.landAt(square);
    playSound("town_treasure.mp3");
    // Overriding stops the bobbing. At the end picture and scale are reset, while the icon stays
    // raised and transparent until `drawGrid` places it anew.
    this.tween(eventicon, { override: true })
      .to({ y: ICON_Y - 90, scaleX: 1.3, scaleY: 1.3 }, 240, Ease.quadOut)
      .to({ alpha: 0 }, 140)
      .set({ source: null, scaleX: 1, scaleY: 1 } as Partial<typeof eventicon>);
  }
}
