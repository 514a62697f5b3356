/*
 * Shows a holiday as four tabs that are all fed by one server message. `askState` requests it;
 * `answered` sets the red dots and, unless the reply merely confirms an opened tab, lets `draw`
 * rebuild the lists. Claims and purchases leave through `ask` and return by the same path. The
 * current `part` decides which page is visible and whether the server is told that it was opened.
 * A subclass swaps the wordings and leaves the flow alone.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseIntegrationOpt, type IntegrationUnit, MsgHead, type TableHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { Holiday, HolidayPart } from "#protocol/requests/festivals";
import { ActivityRegistry, Prop } from "#rules";
import { floatError, Game, keepWhenRefused, openPanel, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { askEachDay } from "../each-day";
import { endWithEvent } from "../end-with-event";
import { goTo } from "../go-to";
import { inOrder, type Reward, RewardRow, showPeriod, TASK_STATES } from "../reward-row";
import { ExchangeRow, SaleRow } from "./holiday-rows";

const CASH_TAB = 3;
/** The tokens that the holiday brings and its exchange takes. */
const TOKENS = [1124, 1125];
/**
 * The event with this id gets the "snow" look, others get "lamps".
 */
const SNOW = 370002;
/** What can be claimed comes first, what is done with last; other states aren't shown. */
const ORDER = [1, 0, 2];

// A refusal may bring nothing but `res` and `optype`, and `answered` draws after it all the same.
// Without the kept fields the lists would lose their rows.
keepWhenRefused(
  MsgHead.DseIntegrationOpt,
  "rechargelist",
  "tasklist",
  "discountlist",
  "exchangelist",
  "totalrecharge",
  "discountreddot",
  "exchangereddot",
);

const pink = (value: number) => `<font color='#f85e9f'>${value}</font>`;

/** A holiday in four parts: recharging, tasks, a sale, and tokens to exchange. */
@registered("game.ui.activity.WuYiactivityPanel")
export class WuYiactivityPanel extends skinned(FullPanel, "ui_integration_main") {
  /**
   * Parts count from 1 in the order of the tabs, so the page of a part is `parts[part - 1]`.
   */
  private part = HolidayPart.Recharge;

  /**
   * The subclass replaces this object as a whole; a wording added here is needed there too.
   */
  protected words = {
    tier: (goal: number) => `累计充值：${goal}灵玉`,
    recharged: (sum: number, goal: number) => `已充值：${pink(sum)}/${goal}灵玉`,
    done: (count: number, goal: number) => `${pink(count)}/${goal}次`,
  };

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.Holiday);
    this.state = ActivityRegistry.getActivityData(1, EventGroup.Holiday).id === SNOW ? "snow" : "lamps";
    this.shine.play();
    // Hidden before the listener is registered, since hiding them later could wipe out what an
    // answer has just shown.
    for (const dot of [this.recharge2, this.challenge1, this.discount2, this.exchange2]) dot.visible = false;
    showPeriod(this, this.time0, EventGroup.Holiday);
    this.listRows(this.recharges, RewardRow, { btnClaim: this.actOnTier });
    this.listRows(this.tasks, RewardRow, { btnClaim: this.actOnTask });
    this.listRows(this.sales, SaleRow, { buygroup: ({ row }) => this.ask(Holiday.Buy, HolidayPart.Sale, row.id) });
    this.listRows(this.exchanges, ExchangeRow, {
      buy: ({ row }) => this.ask(Holiday.Buy, HolidayPart.Exchange, row.id),
    });
    // Tabs count from 0: the sale is tab 2 and part 3.
    this.tabButtons([this.recharge, this.challenge, this.discount1, this.exchange1], (tab) => this.show(tab + 1));
    this.drawOn(this.countTokens, MsgHead.DseItemChange);
    this.listen(MsgHead.DseIntegrationOpt, this.answered);
    this.onReturn(this.askState);
    askEachDay(this, this.askState);
  }

  private askState(): void {
    send(MsgHead.DceIntegrationOpt, { optype: Holiday.State });
  }

  private countTokens(): void {
    [this.currency1.text, this.currency2.text] = TOKENS.map((item) => String(Prop.getPropItemCount(item)));
  }

  private get parts() {
    return [this.cumulative, this.challenge2, this.discount, this.exchange];
  }

  private show(part: HolidayPart): void {
    this.part = part;
    for (const [place, page] of this.parts.entries()) {
      page.visible = place + 1 === part;
      page.scrollV = 0;
    }
    this.tellOpened();
  }

  /** The server then puts out the red dot of the sale or the exchange. */
  private tellOpened(): void {
    // Relies on the sale and the exchange having the highest numbers, 3 and 4.
    if (this.part < HolidayPart.Sale) return;
    send(MsgHead.DceIntegrationOpt, { optype: Holiday.Opened, acttype: this.part });
  }

  private answered(news: DseIntegrationOpt): void {
    const { res, optype, reward, discountreddot, exchangereddot } = news;
    this.discount2.visible = discountreddot;
    this.exchange2.visible = exchangereddot;
    if (res) floatError(res);
    // Has to come before `tellOpened`, otherwise each confirmation would send the next request
    // without end.
    if (optype === Holiday.Opened) return;
    this.draw(news);
    // a refusal that names no request may be that of the news itself
    if (!optype) return;
    if (!res && optype !== Holiday.State) showGained(reward);
    // After a purchase, even a refused one, the page keeps its scroll position; after a claim or
    // fresh state it returns to the top.
    if (optype !== Holiday.Buy) this.parts[this.part - 1].scrollV = 0;
    this.tellOpened();
  }

  /**
   * All tiers share `totalrecharge`, so with 100 recharged the tier of 300 shows 100/300. A task
   * has its own count in `unit.param`.
   */
  private draw({ rechargelist, tasklist, discountlist, exchangelist, totalrecharge }: DseIntegrationOpt): void {
    const tiers = withRows(rechargelist, CfgHead.integration_recharge).map(
      ({ unit, row }): Reward => ({
        id: unit.id,
        state: TASK_STATES[unit.state],
        task: this.words.tier(row.recharge),
        progress: this.words.recharged(totalrecharge, row.recharge),
        gift: row.rechargegift,
      }),
    );
    // A task in state 0 shows "go" only if its row has a jump. Without one there is nowhere to
    // lead, and it shows "waiting".
    const tasks = withRows(tasklist, CfgHead.integration_challenge).map(
      ({ unit, row }): Reward => ({
        id: unit.id,
        state: unit.state || row.jump ? TASK_STATES[unit.state] : "waiting",
        task: row.remarks_l,
        progress: this.words.done(unit.param, row.times),
        gift: row.reawardid,
      }),
    );
    this.recharges.items = inOrder(tiers, "claim", "go", "claimed");
    // The filter leaves "go" and "waiting" tasks mixed in the server's order instead of grouping
    // them by state.
    this.tasks.items = [...inOrder(tasks, "claim"), ...tasks.filter(isOpen), ...inOrder(tasks, "claimed")];
    this.sales.items = withRows(discountlist, CfgHead.integration_sale);
    this.exchanges.items = withRows(exchangelist, CfgHead.integration_exchange);
    // These two dots are derived from the rows; those of the sale and the exchange come as flags
    // in the message.
    const isDue = ({ state }: Reward) => state === "claim";
    this.recharge2.visible = tiers.some(isDue);
    this.challenge1.visible = tasks.some(isDue);
  }

  private actOnTier({ id, state }: Reward): void {
    if (state === "claim") this.ask(Holiday.Claim, HolidayPart.Recharge, id);
    else openPanel("game.ui.recharge.RechargePanelUI", { panelType: [CASH_TAB] });
  }

  private actOnTask({ id, state }: Reward): void {
    if (state === "claim") {
      this.ask(Holiday.Claim, HolidayPart.Tasks, id);
      return;
    }
    // The panel closes first, so it is off the stage when the target opens.
    this.Release();
    goTo(Game.ConfigData.getValue(CfgHead.integration_challenge, id)?.jump);
  }

  /**
   * Shared by claims and purchases. `param` is the id of the tier, task, sale or exchange, and one
   * piece is taken at a time.
   */
  private ask(optype: Holiday, acttype: HolidayPart, param: number): void {
    send(MsgHead.DceIntegrationOpt, { optype, acttype, param, count: 1 });
  }
}

/** The same holiday in other words. */
@registered("game.ui.activity.ChunJieActivityPanelUI")
export class ChunJieActivityPanelUI extends WuYiactivityPanel {
  protected override words = {
    tier: (goal: number) => text("activity.chunjie_1", goal),
    recharged: (sum: number, goal: number) => text("activity.chunjie_2", sum, goal),
    // A count that meets the goal, such as 5/5, changes colour, while 3/5 stays pink.
    done: (count: number, goal: number) =>
      `${count === goal ? `<font color='#4E3117'>${count}</font>` : pink(count)}/${goal}${text("activity.chunjie_3")}`,
  };
}

const isOpen = ({ state }: Reward) => state === "go" || state === "waiting";

/**
 * Sorts by state and joins each unit with its table row. Task 2 in state 0 and task 1 in state 1
 * come out as 1, 2; within one state the server's order remains. A unit whose id has no row is
 * dropped, so callers can rely on `row`.
 */
function withRows<N extends string>(units: readonly IntegrationUnit[], table: TableHead<N>) {
  return ORDER.flatMap((wanted) => units.filter(({ state }) => state === wanted)).flatMap((unit) => {
    const row = Game.ConfigData.getValue(table, unit.id);
    return row ? [{ unit, row }] : [];
  });
}
