/*
 * Presents the spirit now in town, with its skill and three daily gifts. `visitNow` matches the
 * event windows pushed by the server with the table of visitors, and the fixed parts are then
 * filled from tables. How the gifts stand comes from the server: `ask` and `claim` send the same
 * message with different `optype`, and `answered` turns each accepted reply into a state for each
 * day.
 */
import { registered, skinned } from "#engine";
import { Console } from "#framework";
import { CfgHead, type DseLimitSummonOpt, MsgHead } from "#protocol";
import { GiftState } from "#protocol/requests/common";
import { EventOpt } from "#protocol/requests/events";
import { Activity, ActivityRegistry, Drop, Skill, Spirits } from "#rules";
import { Game, openPanel, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, fillCells, SpiritsMC, showGained, TopCommonId } from "#uikit";
import { askEachDay } from "../each-day";
import { endWithEvent } from "../end-with-event";

/** The summon panel's card of the limited pool. */
const LIMITED_CARD = 3;
/** From this grade on a spirit's skill is worth telling. */
const RARE = 3;

type DayState = "waiting" | "later" | "claim" | "claimed" | "lost";

/** A rare spirit is in town for three days, and each of them has a gift. */
@registered("game.ui.activity.LimitedSummonUI")
export class LimitedSummonUI extends skinned(FullPanel, "ui_summon_limit") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    const visit = visitNow();
    // Runs before the check below, so it also has to work without a visitor; the group is then
    // looked up with id 0.
    endWithEvent(this, ActivityRegistry.getGroupId(visit?.window.id ?? 0));
    this.shine.play();
    // Without a visitor the buttons stay unbound, nothing is listened to and no request goes out.
    if (!visit) {
      Console.log("error id");
      return;
    }
    const { spirit, window } = visit;
    this.lasttime.text = Activity.getActivityTimeStr(window.startTime, window.endTime);
    this.introduce(spirit);
    this.showGifts();
    this.onTap(this.gosummon, () => openPanel("game.ui.summon.SummonEntrance", { panelType: [LIMITED_CARD] }));
    this.onTap(this.lookTip, () =>
      openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", { data: [spirit] }),
    );
    // All three buttons send the same request, which names no day.
    for (const day of this.days) this.onTap(day.btnGet, this.claim);
    this.listen(MsgHead.DseLimitSummonOpt, this.answered);
    this.onReturn(this.ask);
    askEachDay(this, this.ask);
  }

  private get days() {
    return [this.day1, this.day2, this.day3];
  }

  private ask(): void {
    send(MsgHead.DceLimitSummonOpt, { optype: EventOpt.State });
  }

  private introduce(id: number): void {
    const { data, model, jobCharactersImg, evaluateImg, curQuality, spiritScale, offsetSpiritPoint } =
      Spirits.getSpiritConfigData(id);
    // An unknown spirit leaves the portrait and texts as the skin has them; the gifts are still
    // shown.
    if (!data) return;
    const figure = new SpiritsMC();
    figure.init();
    figure.refreshData(model.SpiritsModel);
    figure.scale.set(spiritScale);
    figure.position.copyFrom(offsetSpiritPoint);
    this.groupSpirits.addChild(figure);
    // The figure is created here and not by the skin, so its clean-up is handed over explicitly:
    // `Release` first, then `destroy`.
    this.own(() => {
      figure.Release();
      figure.destroy();
    });
    this.labelName.runs = Spirits.getSpiritCompoundName(data.Name_l, 0, curQuality);
    this.spiritJob.source = jobCharactersImg;
    this.spirits_evaluateImg0.source = evaluateImg;
    this.specialSpirit.visible = data.Grade >= RARE;
    const skill = Skill.getSkillConfigData(data.FurySkill);
    this.spiritDes.text = data.Describe_l;
    this.skillimg.source = skill.iconImg;
    this.skillName.runs = skill.skillName_lStr;
    this.skillDes.runs = skill.skillMark_lStr;
  }

  private showGifts(): void {
    for (const [place, day] of this.days.entries()) {
      // The table is keyed by day from 1, while places count from 0. A missing row falls back to
      // gift 0.
      const { gift } = Game.ConfigData.getValue(CfgHead.limit_summon_day, place + 1) ?? {};
      day.dayText.text = text("activity.summonDay", place + 1);
      fillCells([day.gift0, day.gift1], Drop.getGiftDropItem(gift ?? 0));
    }
  }

  private answered({ res, optype, state, index, droplist }: DseLimitSummonOpt): void {
    if (refused(res)) return;
    if (optype === EventOpt.Claim) {
      // A claim's answer without a `droplist` ends here and leaves the days as they were.
      if (!droplist) return;
      showGained(droplist);
    }
    // With `index` 2 and the states 1, 2, 0 the days become lost, claim and later.
    for (const [place, day] of this.days.entries()) day.state = dayState(place + 1, index, state[place]);
  }

  private claim(): void {
    send(MsgHead.DceLimitSummonOpt, { optype: EventOpt.Claim });
  }
}

/** Who is in town, and from when to when. */
function visitNow() {
  // Before the first push the list is empty and nobody is in town. If several windows match, the
  // first visitor in table order wins.
  const windows = Game.GameData.getValue(MsgHead.DsePushTblOpt)?.datalist ?? [];
  for (const { clientId, spiritId } of Game.ConfigData.getTableArray(CfgHead.limit_summon_spirit)) {
    const window = windows.find(({ id }) => id === clientId);
    if (window) return { spirit: spiritId, window };
  }
  return undefined;
}

/**
 * Taken is checked first, so a gift claimed on day 1 still shows as claimed on day 3 and not as
 * lost. The waiting state counts for today only: a past day is lost whatever else the server says.
 */
function dayState(day: number, today: number, state: number): DayState {
  if (state === GiftState.Taken) return "claimed";
  if (day < today) return "lost";
  if (day > today) return "later";
  return state === GiftState.Waiting ? "claim" : "waiting";
}
