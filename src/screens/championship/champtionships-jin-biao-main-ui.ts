/*
 * Draws the player's group, its clock and its rows from `Championship.season`, which an answer
 * with group data fills before `draw` runs. Loading asks for the state, and `answered` sorts the
 * replies into errors, challenges and group data. A challenge asks for fresh data and plays its
 * duel meanwhile, so the rows may change behind the animation. After that the clock leads: at the
 * closing hour it draws again, and shortly after midnight it asks again.
 */
import { registered } from "#engine";
import { type Component, Dates, ModalType, skinned } from "#framework";
import { CfgHead, type ChamptionShipsPlayer, type DseChamptionShipsOpt, MsgHead } from "#protocol";
import { ChampionshipOpt, SEASON_DAYS } from "#protocol/requests/championship";
import { Championship, User } from "#rules";
import { floatError, Game, openPanel, send, text } from "#runtime";
import { CommonTop, countDown, FullPanel, TopCommonId, toggle } from "#uikit";
import { backToHub } from "../challenge-hub";
import { playDuel } from "./duel";
import { BandRow, MemberRow } from "./group-rows";

/** So long after midnight everybody has a new group. */
const MARGIN = 2;

/** The championship: the group of the day, and how far its contest has come. */
@registered("game.ui.champtionships.ChamptionshipsJinBiaoMainUI")
export class ChamptionshipsJinBiaoMainUI extends skinned(FullPanel, "ui_champtionships_main") {
  /**
   * Rows are made once and filled anew by each `draw`, so their tap handlers and their places in
   * the scroller last.
   */
  private readonly members: MemberRow[] = [];
  private readonly bands: BandRow[] = [];
  private endDuel: (() => void) | undefined;

  constructor() {
    super();
    this.SetValues({ modalType: ModalType.Block });
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.JINBIAOSAI_MAIN);
    this.shine.play();
    // Before the first answer nothing is known, so none of the three notices shows until `draw`
    // chooses one.
    for (const part of [this.countdown, this.prepare, this.over, this.duelStage]) part.visible = false;
    this.onTap(this.yulanButton, () => openPanel("game.ui.champtionships.ChamptionshipsDuanWeiYuLan"));
    this.onTap(this.battlefield_report, () => openPanel("game.ui.champtionships.ChamptionBattleBaoUI"));
    this.onTap(this.pronounce, () => openPanel("game.ui.rank.RankPanel", { panelType: [5] }));
    this.onTap(this.exchange, () => openPanel("game.ui.shop.ShopPanelUI", { panelType: [6] }));
    this.onTap(this.help, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [16] }));
    this.onTap(this.interim_award, () => openPanel("game.ui.champtionships.ChamptionRewardUI"));
    this.onTap(this.duelStage, () => this.endDuel?.());
    // Listening starts before asking, so that the answer finds its handler.
    this.listen(MsgHead.DseChamptionShipsOpt, this.answered);
    this.ask();
  }

  override OnRelease(): void {
    super.OnRelease();
    backToHub();
  }

  private ask(): void {
    send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.State });
  }

  private answered(answer: DseChamptionShipsOpt): void {
    const { type, res, uid, champtionships } = answer;
    // The same message answers other options too. Those numbered above `Challenge` are passed over
    // here, together with their errors.
    if (type > ChampionshipOpt.Challenge) return;
    if (res) floatError(res);
    else if (type === ChampionshipOpt.Challenge) {
      send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.Refresh });
      this.showDuel(uid, answer);
    } else if (champtionships?.groupinfo) {
      const { groupinfo, starttime } = champtionships;
      const { playerlist: ranklist, grade: curtGrade } = groupinfo;
      // The whole answer is kept as well: the clock can call `draw` without a new message, and
      // `runOf` then still needs the attack list.
      Object.assign(Championship.season, { ranklist, curtGrade, startTime: starttime, upJinBiaoMsg: answer });
      this.draw();
      this.tellNews(answer);
    }
  }

  // ---- the group

  private draw(): void {
    const { ranklist, curtGrade, startDay: day, upJinBiaoMsg } = Championship.season;
    const now = Math.round(Dates.GetServerTime());
    const grade = Championship.gradeRow();
    this.grading.source = Championship.gradePicture(grade?.picture_1);
    this.level.source = Championship.gradePicture(grade?.picture_2);
    this.gradeName.text = grade?.level_name_l ?? "";
    this.schedule.text = text("jinbiaosai.saijiTime", day);
    const wins = grade?.directGradeUp ?? 0;
    this.KillNumber.text = text("jinbiaosai.lianxuJB", wins);
    const run = runOf(upJinBiaoMsg);
    this.runLamps.items = Array.from({ length: wins }, (_, lamp) => lamp);
    // With three wins needed and a run of two, lamps 0 and 1 are lit and lamp 2 isn't.
    for (const [lamp, row] of this.runLamps.rows.entries()) row.state = lamp < run ? "selected" : "up";

    const isSeasonOver = day > SEASON_DAYS;
    // `today` gives seconds like `now`, and takes the date in the device's time zone. Hour 24
    // rolls over to the coming midnight.
    const end = today(endHour());
    const isOver = isSeasonOver || now >= end;
    // A grade above the number of the day has to wait, such as grade 3 on day 2. The end of the
    // day or season goes before waiting, so just one of the three notices is visible.
    const isWaiting = !isOver && curtGrade > day;
    toggle(this.over, isOver);
    toggle(this.prepare, isWaiting);
    toggle(this.countdown, !isOver && !isWaiting);
    this.overText.text = text(isSeasonOver ? "jinbiaosai.seasonOver" : "jinbiaosai.dayOver");
    // a new day brings a new group, and sometimes a new season
    if (isOver) countDown(this.time, today(24) + MARGIN, () => this.ask());
    else countDown(this.time, end, () => this.draw());
    const own = ranklist.find(({ uid }) => uid === User.User().info.uid);
    toggle(this.ownPlate, !!own);
    this.ownPlace.text = own ? text("jinbiaosai.ownPlace", own.rank) : "";
    this.drawMembers(ranklist, !isOver);
  }

  private drawMembers(list: readonly ChamptionShipsPlayer[], mayFight: boolean): void {
    const { groupNum = 0 } = Game.ConfigData.getValue(CfgHead.champtionships_base, 1) ?? {};
    // The pool only grows. If `groupNum` shrinks, the surplus rows stay in it and `slice` leaves
    // them out.
    while (this.members.length < groupNum) {
      const row = new MemberRow();
      this.members.push(row);
      row.ask = (uid) => send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.Challenge, uid });
    }
    const rows: Component[] = this.members.slice(0, groupNum);
    // Places beyond the end of the list get undefined, which the row shows as vacant.
    for (const [place, row] of this.members.slice(0, groupNum).entries()) row.show(place, list[place], mayFight);
    // over the places 1, 7 and 13
    const { rankGifts = [] } = Championship.gradeRow() ?? {};
    for (const [band, gift] of rankGifts.entries()) {
      this.bands[band] ??= new BandRow();
      this.bands[band].show(band, gift);
      // Each band is its own row and six members. Band 1 goes in at index 7, over place 7, and
      // band 2 at 14, over place 13. The order must ascend, since each index counts the bands
      // already put in.
      rows.splice(7 * band, 0, this.bands[band]);
    }
    // the rows stay where they are: somebody may be touching one
    if (this.sliding.children.length === rows.length) return;
    this.sliding.removeChildren();
    this.sliding.addChild(...rows);
  }

  // ---- the fight

  private showDuel(rival: string, answer: DseChamptionShipsOpt): void {
    // The player comes first and the rival second, as `playDuel` picks the side by index. Whoever
    // isn't in the list becomes undefined, and that side stays unfilled.
    const players = [User.User().info.uid, rival].map((id) =>
      Championship.season.ranklist.find(({ uid }) => uid === id),
    );
    this.duelStage.visible = true;
    this.endDuel = playDuel(this, this.duel, players, () => {
      this.duelStage.visible = false;
      openPanel("game.ui.champtionships.ChamptionshipsBattleEnd", { data: [answer] });
    });
  }

  /** The news panel goes on with the other kinds by itself. */
  private tellNews({ champtionships }: DseChamptionShipsOpt): void {
    const { lastgroupinfo, defendinfo, gradeuplist } = champtionships ?? {};
    // One kind is opened at most, and the order of the tests decides, not the number: the last
    // group, then defences, then promotions. Empty lists count as no news.
    const kind = lastgroupinfo?.playerlist.length
      ? 1
      : defendinfo?.defendrecords.length
        ? 3
        : gradeuplist?.length
          ? 2
          : 0;
    if (kind) openPanel("game.ui.champtionships.ChamptionNewMessageUI", { panelType: [kind] });
  }
}

/** The wins in a row with which the group's fights end. */
function runOf(answer: DseChamptionShipsOpt | null): number {
  // Counts back from the end of the list. For win, loss, win, win the last loss is at index 1, so
  // 4 - 1 - 1 = 2. Without a loss the index is -1 and the whole length counts; an empty list gives
  // 0.
  const records = answer?.champtionships?.groupinfo?.attacklist ?? [];
  return records.length - 1 - records.findLastIndex(({ iswin }) => !iswin);
}

/** From this hour on nobody is challenged, whatever the tables say. */
const LAST_HOUR = 23;
/**
 * The table can bring the end forward but not put it off: 22 stays 22, while 24 or a missing row
 * gives 23.
 */
const endHour = () =>
  Math.min(LAST_HOUR, Game.ConfigData.getValue(CfgHead.champtionships_base, 1)?.countRank[0] ?? LAST_HOUR);

/** An hour of the player's day, in seconds. */
const today = (hour: number) => new Date(Dates.GetServerTime() * 1000).setHours(hour, 0, 0, 0) / 1000;
