import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseSevenDayGoals, MsgHead } from "#protocol";
import { SevenDayGoals } from "#protocol/requests/welfare";
import { floatText, Game, openPanel, text } from "#runtime";
import { CommonTop, FullPanel, giftTrack, showGained, TopCommonId } from "#uikit";
import { ask, cycle, sevenDays, today } from "./days";
import { SevenDaysFuLiPanel } from "./seven-days-fu-li-panel";
import { SevenDaysMuBiao } from "./seven-days-mu-biao";
import { SevenDaysSizePanel } from "./seven-days-size-panel";

const DAYS = [1, 2, 3, 4, 5, 6, 7];
const PAGES = [SevenDaysFuLiPanel, SevenDaysMuBiao, SevenDaysSizePanel];
const HELP = 18;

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
  private day = 1;
  private tab = 0;
  private lamps: Day[] = [];
  private news: DseSevenDayGoals | undefined;
  private drawTrack!: ReturnType<typeof giftTrack>;

  override Load(): void {
    if (sevenDays()) super.Load();
    else floatText(text("activity.demonDisruptClosed"));
  }

  override OnLoad(): void {
    super.OnLoad();
    this.day = Math.min(today(), DAYS.length);
    this.news = undefined;
    this.drawTips();
    this.listRows(this.days, DayLamp, {}, (lamp) => this.chooseDay(DAYS[this.lamps.indexOf(lamp)]));
    this.listen(MsgHead.DseSevenDayGoals, this.answered);
    const boxes = [this.box1, this.box2, this.box3, this.box4, this.box5];
    this.drawTrack = giftTrack(this, this.track_bar, boxes, ({ id }) =>
      this.requestOnce(MsgHead.DseSevenDayGoals, () => ask(SevenDayGoals.OpenBox, this.day, id)),
    );
    this.onTap(this.help, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [HELP] }));
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.FULIZHONGXIN);
    this.draw();
    this.tabButtons([this.label_0, this.label_1, this.label_2], this.chooseTab);
  }

  private drawTips(): void {
    const days = Game.ConfigData.getTableArray(CfgHead.sevendays_tips).filter(({ Circle }) => Circle === cycle());
    const { Tips = [] } = days[today() - 1] ?? {};
    this.tips.text = Tips[Math.floor(Math.random() * Tips.length)] ?? "";
  }

  private chooseTab(tab: number): void {
    this.tab = tab;
    const page = this.pageOf(PAGES[tab]);
    page.SetValues({ panelType: [this.day] });
    this.showPage(page, this.content);
  }

  private chooseDay(day: number): void {
    if (day === this.day) return;
    this.day = day;
    this.draw();
    this.chooseTab(this.tab);
  }

  private answered(answer: DseSevenDayGoals): void {
    if (answer.res) return;
    this.news = answer;
    if (answer.type === SevenDayGoals.OpenBox) showGained(answer.droplist);
    this.draw();
  }

  private draw(): void {
    const { activeness = 0, awardgroup = [], complete = [], reddotdaylist = [] } = this.news ?? {};
    this.lamps = DAYS.map((day, place) => {
      const { mission = false, goal = false } = reddotdaylist[place] ?? {};
      const name = text("activity.dijitian", DAYS.length * (cycle() - 1) + day);
      return { name, isReached: day <= today(), isComplete: !!complete[place], isDue: mission || goal };
    });
    this.days.items = this.lamps;
    this.days.selectedIndex = this.day - 1;
    const due = reddotdaylist[this.day - 1];
    this.fuliDot.visible = !!due?.mission;
    this.mubiaoDot.visible = !!due?.goal;
    this.discountDot.visible = !!due?.shop;
    this.trackText.text = String(activeness);
    const rows = Game.ConfigData.getTableArray(CfgHead.sevendays_points).filter(({ circle }) => circle === cycle());
    this.drawTrack(
      activeness,
      rows.map(({ id, points, Gift }) => ({ id, goal: points, gift: Gift, isTaken: awardgroup.includes(id) })),
    );
  }
}
