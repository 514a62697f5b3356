/*
 * Draws the month's calendar of gifts and shows the gift of a day once it is signed. The page
 * itself sends the request and redraws on new data. The showing is done by two listeners at module
 * level, which work whether or not the page is open. They share hasSigned: the granted answer sets
 * it, and whichever message finds both the flag and a state clears it again.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { DailyActivityOpt, DaySigned } from "#protocol/requests/welfare";
import { Drop } from "#rules";
import { Game, onMessage, text } from "#runtime";
import { afterFight, EffectPlayer, showGained, TabPage } from "#uikit";
import { claim, welfare } from "./daily-activity";

interface Day {
  place: number;
  state: "later" | "today" | "done";
  row: TableRow<"month_sign_data">;
}

class DayCell extends skinned(ItemRenderer<Day>, "ui_welfare_monthsign_item") {
  override dataChanged(): void {
    const { place, state, row } = this.data;
    this.state = state;
    this.dayText.text = state === "today" ? text("fuliCenter.today") : text("activity.dijitian", place + 1);
    this.rewardItem.SetData(Drop.getDropItem(row.type, row.Item_id, row.Item_num));
    // its tap signs in, wherever it lands
    this.rewardItem.touchEnabled = this.rewardItem.touchChildren = state !== "today";
    this.vipGroup.visible = row.vipLevel > 0;
    this.vipDouble.text = text("fuliCenter.VIPshuangbei", row.vipLevel);
  }
}

function daysOfMonth() {
  // getMonth counts January as 0 and the table counts it as 1, so in August 7 + 1 = 8 is looked
  // for.
  const month = Dates.GetServerDate().getMonth() + 1;
  return Game.ConfigData.getTableArray(CfgHead.month_sign_data).filter((row) => row.month === month);
}

/**
 * True from a granted sign-in until its gift is handed to showGained, so one grant shows one gift
 * however often the data comes.
 */
let hasSigned = false;

/** The day's gift is shown as soon as the new state, which says how often it counts, has come too. */
function showSigned(): void {
  const { monthsignindex, monthsignstate } = welfare();
  // Data that comes without a grant before it ends here. So does a grant while the state is still
  // 0; the flag then stays up for the next data.
  if (!hasSigned || !monthsignstate) return;
  hasSigned = false;
  // The index has counted the new day by now: after the first sign-in it is 1, and the gift is
  // that of row 0.
  const day = daysOfMonth()[monthsignindex - 1];
  const times = monthsignstate === DaySigned.Twice ? 2 : 1;
  if (day) afterFight(() => showGained([Drop.getDropItem(day.type, day.Item_id, day.Item_num * times)]));
}
onMessage(MsgHead.DseDailyActivityOpt, (_id, { res, type }) => {
  if (res || type !== DailyActivityOpt.SignIn) return;
  hasSigned = true;
  showSigned();
});
onMessage(MsgHead.DseDailyActivityData, showSigned);

/** A calendar of gifts, one for each day on which the player comes. */
@registered("game.ui.fuLiCenter.EveryDayQianDaoPanel")
export class EveryDayQianDaoPanel extends skinned(TabPage, "ui_welfare_monthsign") {
  private effect: EffectPlayer | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.effect = undefined;
    this.listRows(this.monthReward, DayCell, {}, ({ state }) => {
      if (state === "today") claim(DailyActivityOpt.SignIn);
    });
    this.drawOn(this.draw, MsgHead.DseDailyActivityData);
  }

  private draw(): void {
    const { monthsignindex, monthsignstate } = welfare();
    this.signDays.text = text("fuliCenter.signDays", monthsignindex);
    // With index 3 and state 0, places 0 to 2 are done, 3 is today's and the rest come later. Once
    // that day is signed the state is set, so no place is today's.
    this.monthReward.items = daysOfMonth().map((row, place): Day => {
      const isToday = place === monthsignindex && !monthsignstate;
      return { place, state: place < monthsignindex ? "done" : isToday ? "today" : "later", row };
    });
    // The glow belongs to a row, so the rows are searched a moment after the items were set. The
    // old effect goes first, even when no cell is today's, or it would go on shining on a day
    // already signed.
    this.after(50, () => {
      this.effect?.Release();
      this.effect = undefined;
      const cell = (this.monthReward.rows as DayCell[]).find(({ data }) => data.state === "today");
      if (!cell) return;
      this.effect = new EffectPlayer(this, cell.glow, "ui_effect_monthsign");
      this.effect.playLoop("01");
    });
  }
}
