/*
 * Shows the hub of the event: a lamp for each day, three pages, and a track of boxes. Choosing a
 * lamp or a tab sets `day` or `tab`, then `chooseTab` hands the day to the page, which asks the
 * server itself. The answer comes back to `draw`, which derives lamps, dots and track from the
 * stored message. `draw` has to run before a single lamp is changed, as it fills `lamps`.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { Spirits } from "#rules";
import { floatText, Game, openPanel, text } from "#runtime";
import { CommonTop, drawTrack, FullPanel, showGained, TopCommonId } from "#uikit";
import { atMidnight } from "../each-day";
import { endWithEvent } from "../end-with-event";
import { boxes, cycle, DAYS, nameOf, sevenDays, today } from "./days";
import { SevenDaysFuLiPanel } from "./seven-days-fu-li-panel";
import { SevenDaysGiftPanel } from "./seven-days-gift-panel";
import { SevenDaysMuBiao } from "./seven-days-mu-biao";
import { SevenDaysSizePanel } from "./seven-days-size-panel";

/**
 * In the order of the tab buttons, since `chooseTab` uses the button's index.
 */
const PAGES = [SevenDaysFuLiPanel, SevenDaysMuBiao, SevenDaysSizePanel];
const HELP = 18;

/**
 * What one lamp shows. `isComplete` and `isDue` come from server lists read by place, so day 1 is
 * entry 0.
 */
interface Day {
  name: string;
  isReached: boolean;
  isComplete: boolean;
  isDue: boolean;
}

class DayLamp extends skinned(ItemRenderer<Day>, "seven_day_lamp") {
  override dataChanged(): void {
    const { name, isReached, isComplete, isDue } = this.data;
    this.dayText.text = name;
    this.lamp.source = `assets/ui/welfare/${isReached ? "lamp_on" : "lamp"}.png`;
    this.doneMark.visible = isComplete;
    this.dayDot.visible = isDue;
  }
}

/** The first seven days: a lantern for each, with things to do, goals, and gifts for how much has been done. */
@registered("game.ui.sevenDays.SevenDaysMainUI")
export class SevenDaysMainUI extends skinned(FullPanel, "ui_sevendays_main") {
  /**
   * The chosen day, from 1, which need not be today.
   */
  private day = 1;
  private tab = 0;
  private lamps: Day[] = [];

  /**
   * The event is checked before anything is loaded; when it is off, the player gets a message and
   * no panel.
   */
  override Load(): void {
    if (sevenDays()) super.Load();
    else floatText(text("activity.demonDisruptClosed"));
  }

  override OnLoad(): void {
    super.OnLoad();
    // Set before `draw` and the first page, which both read it. On an eighth day it stays at 7,
    // the last lamp there is.
    this.day = Math.min(today(), DAYS.length);
    this.drawTips();
    // `indexOf` compares by identity, so the list must hold the very objects that are in `lamps`.
    this.listRows(this.days, DayLamp, {}, (lamp) => this.chooseDay(DAYS[this.lamps.indexOf(lamp)]));
    this.onTap(this.giftBtn, () => openPanel("game.ui.sevenDays.SevenDaysGiftPanel", { panelType: [this.day] }));
    this.onTap(this.help, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [HELP] }));
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.SEVEN_DAYS);
    endWithEvent(this, EventGroup.SevenDays);
    this.drawOn(this.draw, MsgHead.DseSevenDayGoals);
    // whatever is looked at by then
    this.listen(MsgHead.DseSevenDayGoals, ({ res, droplist }) => showGained(res ? null : droplist));
    this.tabButtons([this.label_0, this.label_1, this.label_2], this.chooseTab);
    atMidnight(this, this.beginDay);
    // The gift panel is a panel of its own and would otherwise outlive the hub.
    this.own(() => Game.Module.Get(SevenDaysGiftPanel).Release());
  }

  /**
   * A new day changes which lamps are reached and what the page's rows may say, so the page is
   * shown again and asks anew. The chosen day stays as it was.
   */
  private beginDay(): void {
    this.drawTips();
    this.draw();
    this.chooseTab(this.tab);
  }

  /** A goal has moved, and the page knows whether that completed one of the chosen day. */
  onDseUpdateSevenDayGoalsInfo(isDone: boolean): void {
    // Holds until the next `draw`, which reads the dots from the server's list again.
    this.mubiaoDot.visible = this.lamps[this.day - 1].isDue = isDone;
    this.drawLamps();
  }

  private drawLamps(): void {
    // Copies the array but keeps its `Day` objects, which the tap handler looks up.
    this.days.items = [...this.lamps];
    this.days.selectedIndex = this.day - 1;
  }

  private drawTips(): void {
    const days = Game.ConfigData.getTableArray(CfgHead.sevendays_tips).filter(({ Circle }) => Circle === cycle());
    // The cycle's rows are read by place, today's at `today() - 1`. A day past the last row has no
    // tips, and the label stays blank.
    const { Tips = [] } = days[today() - 1] ?? {};
    this.tips.text = Tips[Math.floor(Math.random() * Tips.length)] ?? "";
  }

  private chooseTab(tab: number): void {
    this.tab = tab;
    const page = this.pageOf(PAGES[tab]);
    // The page needs its day before it is shown, because it asks for that day when it loads.
    page.SetValues({ panelType: [this.day] });
    this.showPage(page, this.content);
  }

  private chooseDay(day: number): void {
    this.day = day;
    this.draw();
    this.chooseTab(this.tab);
  }

  private draw(): void {
    const {
      activeness = 0,
      complete = [],
      reddotdaylist = [],
    } = Game.GameData.getValue(MsgHead.DseSevenDayGoals) ?? {};
    this.lamps = DAYS.map((day, place) => {
      const { mission = false, goal = false } = reddotdaylist[place] ?? {};
      const name = text("activity.dijitian", nameOf(day));
      return { name, isReached: day <= today(), isComplete: !!complete[place], isDue: mission || goal };
    });
    this.drawLamps();
    const due = reddotdaylist[this.day - 1];
    this.fuliDot.visible = !!due?.mission;
    this.mubiaoDot.visible = !!due?.goal;
    this.discountDot.visible = !!due?.shop;
    this.trackText.text = String(activeness);
    const gifts = boxes();
    drawTrack(this.track_bar, [this.box1, this.box2, this.box3, this.box4, this.box5], activeness, gifts);
    // The last box that is ready, counted from 1: taken, ready, waiting gives 2. With none ready,
    // -1 becomes 0 and no name is shown.
    const waiting = gifts.findLastIndex(({ isReady }) => isReady) + 1;
    this.giftname.text = waiting ? text(`activity.lihe${waiting}`) : "";
    this.giftname.color = Spirits.getSpiritNameColor(waiting || 1);
  }
}
