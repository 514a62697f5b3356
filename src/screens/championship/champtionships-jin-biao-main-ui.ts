import { registered } from "#engine";
import { Component, Dates, ModalType, State, skinned } from "#framework";
import { CfgHead, type ChamptionShipsPlayer, type DseChamptionShipsOpt, MsgHead } from "#protocol";
import { ChampionshipOpt } from "#protocol/requests/championship";
import { Championship, Drop, User } from "#rules";
import { floatError, Game, openPanel, send, text } from "#runtime";
import { CommonTop, countDown, FullPanel, openCard, showPrizes, TopCommonId, toggle } from "#uikit";
import { playDuel } from "./duel";

const SEASON_DAYS = 25;
const DAY = 86400;

/** The championship: the group of the day, and how far its contest has come. */
@registered("game.ui.champtionships.ChamptionshipsJinBiaoMainUI")
export class ChamptionshipsJinBiaoMainUI extends skinned(FullPanel, "ui_champtionships_main") {
  private readonly members: MemberRow[] = [];
  private stopDuel: (() => void) | undefined;

  constructor() {
    super();
    this.SetValues({ modalType: ModalType.Block });
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.JINBIAOSAI_MAIN);
    this.shine.play();
    for (const part of [this.countdown, this.prepare, this.over, this.duelStage]) part.visible = false;
    this.onTap(this.yulanButton, () => openPanel("game.ui.champtionships.ChamptionshipsDuanWeiYuLan"));
    this.onTap(this.battlefield_report, () => openPanel("game.ui.champtionships.ChamptionBattleBaoUI"));
    this.onTap(this.pronounce, () => openPanel("game.ui.rank.RankPanel", { panelType: [5] }));
    this.onTap(this.exchange, () => openPanel("game.ui.shop.ShopPanelUI", { panelType: [6] }));
    this.onTap(this.help, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [16] }));
    this.onTap(this.interim_award, () => openPanel("game.ui.champtionships.ChamptionRewardUI"));
    this.listen(MsgHead.DseChamptionShipsOpt, this.answered);
    send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.State });
  }

  private answered(answer: DseChamptionShipsOpt): void {
    const { type, res, uid, champtionships } = answer;
    if (type > ChampionshipOpt.Challenge) return;
    if (res) floatError(res);
    else if (type === ChampionshipOpt.Challenge) {
      send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.Refresh });
      this.showDuel(uid, answer);
    } else if (champtionships?.groupinfo) {
      const { groupinfo, starttime } = champtionships;
      const { playerlist: ranklist, grade: curtGrade } = groupinfo;
      Object.assign(State.JinBiaoSai, { ranklist, curtGrade, startTime: starttime, upJinBiaoMsg: answer });
      this.draw();
      this.tellNews(answer);
    }
  }

  // ---- the group

  private draw(): void {
    const { ranklist, curtGrade, startTime, upJinBiaoMsg } = State.JinBiaoSai;
    const now = Math.round(Dates.GetServerTime());
    const day = Math.ceil((now - Number(startTime)) / DAY);
    State.JinBiaoSai.startDay = day;
    const grade = Championship.gradeRow();
    this.grading.source = Championship.gradePicture(grade?.picture_1);
    this.level.source = Championship.gradePicture(grade?.picture_2);
    this.gradeName.text = grade?.level_name_l ?? "";
    this.schedule.text = text("jinbiaosai.saijiTime", Math.min(day, SEASON_DAYS));
    const wins = grade?.directGradeUp ?? 0;
    const run = runOf(upJinBiaoMsg);
    this.KillNumber.text =
      run > 0 && run < wins ? text("jinbiaosai.runLeft", wins - run) : text("jinbiaosai.lianxuJB", wins);
    this.runLamps.items = Array.from({ length: wins }, (_, lamp) => lamp);
    for (const [lamp, row] of this.runLamps.rows.entries()) row.state = lamp < run ? "selected" : "up";

    const end = endOfDay();
    const isOver = now >= end || day > SEASON_DAYS;
    const isWaiting = !isOver && curtGrade > day;
    toggle(this.over, isOver);
    toggle(this.prepare, isWaiting);
    toggle(this.countdown, !isOver && !isWaiting);
    if (!isOver) countDown(this.time, end, () => this.draw());
    const own = (ranklist as ChamptionShipsPlayer[]).find(({ uid }) => uid === User.User().info.uid);
    this.ownPlace.text = own ? text("jinbiaosai.ownPlace", own.rank) : "";
    this.drawMembers(ranklist as ChamptionShipsPlayer[], !isOver && !isWaiting);
  }

  private drawMembers(list: readonly ChamptionShipsPlayer[], mayFight: boolean): void {
    const { groupNum = 0 } = Game.ConfigData.getValue(CfgHead.champtionships_base, 1) ?? {};
    const { rankGifts = [], rankInterval = [] } = Championship.gradeRow() ?? {};
    while (this.members.length < groupNum) {
      const row = new MemberRow();
      this.members.push(row);
      row.ask = (uid) =>
        this.requestOnce(MsgHead.DseChamptionShipsOpt, () =>
          send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.Challenge, uid }),
        );
    }
    this.sliding.removeChildren();
    for (const [place, row] of this.members.slice(0, groupNum).entries()) {
      const band = place === 0 ? 0 : rankInterval.indexOf(place) + 1 || -1;
      if (rankGifts[band]) this.sliding.addChild(new BandRow()).show(band, rankGifts[band]);
      this.sliding.addChild(row).show(place, list[place], mayFight);
    }
  }

  // ---- the fight

  private showDuel(rival: string, answer: DseChamptionShipsOpt): void {
    const list = State.JinBiaoSai.ranklist as ChamptionShipsPlayer[];
    const [own, other] = [User.User().info.uid, rival].map((id) => list.find(({ uid }) => uid === id));
    this.stopDuel?.();
    this.duelStage.visible = true;
    this.stopDuel = playDuel(this, this.duel, own, other, () => {
      this.duelStage.visible = false;
      openPanel("game.ui.champtionships.ChamptionshipsBattleEnd", { data: [answer] });
    });
  }

  /** The news panel goes on with the other kinds by itself. */
  private tellNews({ champtionships }: DseChamptionShipsOpt): void {
    const { lastgroupinfo, defendinfo, gradeuplist } = champtionships ?? {};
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
  const records = answer?.champtionships?.groupinfo?.attacklist ?? [];
  return records.length - 1 - records.findLastIndex(({ iswin }) => !iswin);
}

/** When today's contest ends, in seconds. */
function endOfDay(): number {
  const [hour] = Game.ConfigData.getValue(CfgHead.champtionships_base, 1)?.countRank ?? [22];
  return new Date(Dates.GetServerTime() * 1000).setHours(hour, 0, 0, 0) / 1000;
}

/** A place of the group, and who stands there. */
class MemberRow extends skinned(Component, "ui_champtionships_item") {
  ask: (uid: string) => void = () => {};
  private member: ChamptionShipsPlayer | undefined;

  constructor() {
    super();
    this.onTap(this.challenge, () => this.member && this.ask(this.member.uid));
    this.onTap(this.userhead, () => this.member && openCard(this.member.uid));
  }

  show(place: number, member: ChamptionShipsPlayer | undefined, mayFight: boolean): void {
    this.member = member;
    const rank = member?.rank ?? place + 1;
    const isOwn = member?.uid === User.User().info.uid;
    this.state = isOwn ? "own" : member?.iswin ? "beaten" : "normal";
    this.rankMingCiImg.visible = rank <= 3;
    this.rankMingCiImg.source = rank <= 3 ? `assets/icon/rank/ui_rank_st_${rank}.png` : null;
    this.rankIdTxt.visible = rank > 3;
    this.rankIdTxt.text = String(rank);
    this.someone.visible = !!member;
    this.Looking_for.visible = !member;
    this.me.visible = isOwn;
    this.challenge.visible = !!member && mayFight && !isOwn && !member.iswin;
    if (!member) return;
    const { name, region, medal, isnew, head, level, headframe, power } = member;
    this.nametext.text = Championship.npcOf(member.uid)?.name_l ?? name;
    toggle(this.new, !!isnew);
    this.server.text = region + text("jinbiaosai.sever");
    this.power.text = String(power);
    this.medal.text = String(medal);
    this.userhead.SetHeadData(head, level, headframe);
    this.challenge.skinName = power <= User.User().info.power ? "btn_small" : "btn_small_secondary";
  }
}

/** What the places below it bring. */
class BandRow extends skinned(Component, "ui_champtionships_item1") {
  show(band: number, gift: number): void {
    this.jinsheng.visible = band === 0;
    this.jiangli.visible = band > 0;
    showPrizes(
      [
        [this.icon1, this.reward1],
        [this.icon2, this.reward2],
        [this.icon3, this.reward3],
      ],
      Drop.getGiftDropItem(gift),
    );
  }
}
