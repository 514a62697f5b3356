/*
 * Shows what the current star row gives, what the next one would give and what it costs, and sends
 * the request to raise the star. refreshData reads both table rows and the highest level reached;
 * refreshItemDataGroup then works out the price from them and decides whether the button is ready.
 * Item and user messages repeat only that second step, because they change what is owned and not
 * the star. The replacement check box feeds both the price and the kind of request that is sent.
 */
import { type Component, registered, UIEvent } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { HTMLParser, Strings, skinned } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { SpiritDevelop } from "#protocol/requests/spirits";
import { Drop, type DropDescriptor, DropType, Prop, type SpiritData, Spirits } from "#rules";
import { getCount } from "#rules/bag";
import { floatText, Game, openPanel, text } from "#runtime";
import { countUp, ItemGrid, levelGuide, playSound, SpiritsManager, toggle } from "#uikit";
import { countRuns } from "./count-runs";
import { GrowthPart } from "./growth-part";
import { type StarCost, starPrice } from "./star-cost";

const STARS = 5;
/** Backgrounds come in three colours. */
const GROUNDS = 3;

type CostCell = Component & SkinParts["growth_cost"];

/** Stars make a spirit stronger, one step at a time. */
@registered("game.ui.spiritsSystem.SpiritStarPart")
export class SpiritStarPart extends skinned(GrowthPart, "ui_spirits_star") {
  /**
   * Rows for the present star and the one after it. The next row is undefined at the last star,
   * which hides the costs and shows the maximum text.
   */
  spirit_star_data?: TableRow<"spirit_star_data">;
  next_spirit_star_data?: TableRow<"spirit_star_data">;
  /** A reform starts the levels anew, but what was reached before still counts. */
  curMaxLevel = 0;
  /**
   * Whether the costs are covered under the present check box setting, as of the last price
   * calculation.
   */
  isReplaceFull = false;

  override init(): void {
    super.init();
    this.checkBox.selected = false;
    for (const cell of this.cells) {
      this.onTap(cell, () => {
        // cell.data is filled by showCost, so the tap opens the sources of whatever cost the cell
        // shows at that time.
        const { type, id, count }: DropDescriptor = cell.data;
        openPanel("game.ui.equip.GetResourceMain", { data: [type, id, count] });
      });
    }
    this.onTap(this.btnUpstar, this.raise);
    this.listenTo(this.checkBox, UIEvent.Change, this.changeReplacing);
    this.listen(MsgHead.DseItemChange, this.refreshItemDataGroup);
    this.listen(MsgHead.DseUserInfo, this.refreshItemDataGroup);
  }

  private get cells(): CostCell[] {
    return [this.itemComp_0, this.itemComp_1, this.itemComp_2];
  }

  override refreshData(spirit: SpiritData): void {
    // Another spirit starts without replacements, while a refresh of the same one keeps the
    // player's choice. The comparison needs the previous spirit, so it comes before the call to
    // super.
    if (spirit.data.tid !== this.curSpirit?.data.tid) this.checkBox.selected = false;
    super.refreshData(spirit);
    const { data, config } = spirit;
    this.nameTxt_0.runs = Spirits.getSpiritCompoundName(config.data.Name_l, data.star, config.curQuality);
    // Kept before it is overwritten: the bonus texts count up from the old row to the new one.
    const before = this.spirit_star_data;
    this.spirit_star_data = Game.ConfigData.getValue(CfgHead.spirit_star_data, data.star);
    const next = Game.ConfigData.getValue(CfgHead.spirit_star_data, data.star + 1);
    this.next_spirit_star_data = next;
    this.showBonuses(spirit, before);
    this.showStars(data.star);

    // Reform rows start at 0, so a spirit reformed once reads row 0. If that row has Level 100 and
    // the spirit now stands at level 20, curMaxLevel is 100 and a star needing level 80 is not
    // held back.
    const reached = data.reformed ? Game.ConfigData.getValue(CfgHead.spirits_reform, data.reformed - 1)?.Level : 0;
    this.curMaxLevel = Math.max(data.level, reached ?? 0);
    this.waitLevelTxt.text = next ? text("spirit.waitLevelTxt", next.needLevel) : "";
    this.waitLevelTxt.visible = !!next && this.curMaxLevel < next.needLevel;
    this.maxLevelTxt.visible = !next;
    this.itemGroup.visible = !!next;
    this.refreshItemDataGroup();
  }

  /** What the stars give beside the levels. */
  private showBonuses({ config }: SpiritData, before?: TableRow<"spirit_star_data">): void {
    const { AttackPlus, DefensePlus, BloodPlus } = config.talent;
    const { spirit_star_data: now, next_spirit_star_data: next } = this;
    const values = [
      [AttackPlus, this.spirits_property_affTxt0, this.addAffTxt0, this.jiantou1],
      [DefensePlus, this.spirits_property_defTxt0, this.addDefTxt0, this.jiantou2],
      [BloodPlus, this.spirits_property_hpTxt0, this.addHpTxt0, this.jiantou3],
    ] as const;
    for (const [place, [plus, nowTxt, nextTxt, arrow]] of values.entries()) {
      // The talent's plus is in ten-thousandths and the result is rounded down: a buffNumber of
      // 101 with a plus of 2500 gives 101 * 1.25 = 126.25, shown as 126. The place in the list
      // must match the order of buffNumber: attack, defence, health.
      const bonus = (row: TableRow<"spirit_star_data">) => Math.floor(row.buffNumber[place] * (1 + plus / 10000));
      arrow.visible = nextTxt.visible = !!next;
      if (next) nextTxt.text = `+${bonus(next)}`;
      if (!now) nowTxt.text = text("friend.zanwu");
      else countUp(this, nowTxt, bonus(before ?? now), bonus(now), { sign: "+" });
    }
  }

  /** Five at a time: each round has a colour of its own. */
  private showStars(star: number): void {
    // Star 7 gives round 1 with 2 lit: two images of star2, then three of starbg2. Star 5 still
    // belongs to round 0 with all five lit, and star 0 is held at round 0 with none lit.
    // Backgrounds repeat after three rounds while the lit colours go on, so star 16 uses star4
    // with starbg1.
    const round = Math.max(0, Math.ceil(star / STARS) - 1);
    const lit = star - round * STARS;
    for (let i = 0; i < STARS; i++) {
      const name = i < lit ? `star${round + 1}` : `starbg${(round % GROUNDS) + 1}`;
      this[`starShow_${i}` as "starShow_0"].source = `assets/ui/spirits_star/ui_spirits_star_${name}.png`;
    }
  }

  private refreshItemDataGroup(): void {
    const next = this.next_spirit_star_data;
    if (!next) return;
    // The replacement item is found through the second cost: its row must list that cost's id in
    // replace. If no row does, the pool counts as 0 and the replacement group is hidden.
    const stand = Game.ConfigData.getTableArray(CfgHead.spirit_star_item).find(({ replace }) =>
      replace.includes(next.costId[1]),
    );
    const replacement = stand && Prop.getDropData(DropType.Item, stand.id);
    const pool = replacement?.count ?? 0;
    const isReplacing = this.checkBox.selected;
    const { costs, shortfall, isCovered } = starPrice(next, getCount, pool, isReplacing);
    this.isReplaceFull = isCovered;
    for (const [place, cell] of this.cells.entries()) {
      // A row can have fewer costs than there are cells; the spare cells are switched off and not
      // filled.
      toggle(cell, !!costs[place]);
      if (cell.visible) this.showCost(cell, place, costs[place], isReplacing ? replacement : undefined);
    }
    this.replaceGroup.visible = !!replacement;
    if (replacement) {
      const name = Strings.getColorHtmlStr(replacement.name ?? "", replacement.nameColor ?? 0);
      this.checkTxt.runs = HTMLParser.parse(text("spirit.upStarReplaceDsc", name));
      this.itemType.source = replacement.icon ?? null;
      this.checkNunTxt.runs = countRuns(pool, shortfall);
    }
    // Ready needs both the costs and the level. The level tested is the highest one reached, so a
    // reform does not take readiness away.
    const isReady = isCovered && this.curMaxLevel >= next.needLevel;
    this.redpoint.visible = isReady;
    this.btnUpstar.grey = !isReady;
  }

  private showCost(cell: CostCell, place: number, cost: StarCost, replacement?: DropDescriptor): void {
    // The cast relies on the caller: refreshItemDataGroup has already returned if there is no next
    // row.
    const { costType, costId, costNumber } = this.next_spirit_star_data as TableRow<"spirit_star_data">;
    const drop = Drop.getDropItem(costType[place], costId[place], costNumber[place]);
    cell.name = "common_item";
    cell.data = drop;
    cell.touchChildren = false;
    // The grid gets a count of 0 because owned and needed amounts are written in countTxt.
    ItemGrid.refreshData(cell.cell, { ...drop, count: 0 }, false);
    cell.countTxt.runs = countRuns(cost.owned, cost.needed);
    cell.replaced.visible = !!replacement && cost.replaced > 0;
    cell.costType.source = replacement?.icon ?? null;
    cell.costNum.text = String(cost.replaced);
  }

  private changeReplacing(): void {
    // Comes first, since isReplaceFull still holds the result for the previous setting of the box.
    this.refreshItemDataGroup();
    if (this.checkBox.selected && !this.isReplaceFull) floatText(text("spirit.replaceNotFull"));
  }

  private raise(): void {
    const { tid } = this.curSpirit?.data ?? {};
    if (!tid) return;
    const action = this.checkBox.selected ? SpiritDevelop.StarWithReplacements : SpiritDevelop.Star;
    SpiritsManager.SendDceSpiritDevelop(tid, action);
    levelGuide()?.setCover(false);
  }

  playStarUp(): void {
    this.shine();
    this.curSpiritMC?.showSpiritsAtk();
    playSound("fight_anger.mp3");
  }

  override Release(): void {
    super.Release();
    // With the old rows gone, the next refresh has no earlier bonus to count up from, and an item
    // message finds no next row and does nothing.
    this.spirit_star_data = this.next_spirit_star_data = undefined;
  }
}
