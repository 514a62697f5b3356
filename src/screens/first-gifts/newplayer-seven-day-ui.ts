/*
 * Shows the seven daily gifts, lets the player take those that wait and follows the server's
 * answers. The last accepted answer becomes one array of states, index 0 for day 1, which both
 * drawing and claiming read. Opening draws from the stored answer if it came today and was no
 * refusal, and asks otherwise; midnight asks again. A claim goes out with its day number, and its
 * answer redraws the cells before the reward is shown.
 */
import { registered, skinned } from "#engine";
import { Config, Dates, DragonBones } from "#framework";
import { CfgHead, type DseNewplayerSevendayOpt, MsgHead } from "#protocol";
import { GiftState } from "#protocol/requests/common";
import { NewplayerSevenday } from "#protocol/requests/welfare";
import { Drop } from "#rules";
import { Game, onMessage, refused, send, text } from "#runtime";
import { Dialog, guideClosed, guideOpened, sendGuided, showGained, TipManager } from "#uikit";
import { lightDays } from "../day-lights";
import { atMidnight } from "../each-day";

const LOOKS = { 1: "later", 2: "today", 3: "taken" } as Record<number, string>;

/** What was told yesterday doesn't know of today's gift. */
let toldAt = 0;
onMessage(MsgHead.DseNewplayerSevendayOpt, () => {
  toldAt = Dates.GetServerTime();
});

/** What the town gives a newcomer: one gift for each of the first seven days. */
@registered("game.ui.activity.NewplayerSevenDayUI")
export class NewplayerSevenDayUI extends skinned(Dialog, "ui_newplayer_sevendays") {
  private days: number[] = [];

  override OnLoad(): void {
    super.OnLoad();
    if (Config.IsAudit) {
      this.Release();
      return;
    }
    for (const [place, cell] of this.cells.entries()) this.onTap(cell, () => this.claim(place + 1));
    // With no gift waiting indexOf gives -1, so the day becomes 0, which claim() turns away.
    this.onTap(this.btnClaim, () => this.claim(this.days.indexOf(GiftState.Waiting) + 1));
    // Stays off until draw() has seen a waiting gift.
    this.btnClaim.enabled = false;
    this.giveLife();
    this.listen(MsgHead.DseNewplayerSevendayOpt, this.answered);
    atMidnight(this, this.ask);
    const known = Game.GameData.getValue(MsgHead.DseNewplayerSevendayOpt);
    if (known && !known.res && Dates.GetServerOffDay(toldAt) === 0) this.draw(known);
    else this.ask();
    guideOpened(this);
    this.own(() => guideClosed(this));
  }

  private ask(): void {
    send(MsgHead.DceNewplayerSevendayOpt, { optype: NewplayerSevenday.State });
  }

  private get cells() {
    return [this.item1, this.item2, this.item3, this.item4, this.item5, this.item6, this.item7];
  }

  private giveLife(): void {
    const host = new DragonBones();
    this.spiritGroup.addChild(host);
    this.own(() => host.Release());
    // A hit plays once, and its end brings the standby back.
    host.addLoopCompleteEvent(() => host.play("standby", 0));
    host.Load("a31600yuanlaiguang", 1, () => host.play("standby", 0));
    this.onTap(host, () => host.play("hit", 1));
  }

  private answered(answer: DseNewplayerSevendayOpt): void {
    if (refused(answer.res)) return;
    this.draw(answer);
    if (answer.optype !== NewplayerSevenday.State) showGained(answer.reward);
  }

  private draw({ tasklist }: DseNewplayerSevendayOpt): void {
    this.days = tasklist.map(({ state }) => state);
    for (const [place, cell] of this.cells.entries()) {
      const gift = Game.ConfigData.getValue(CfgHead.newplayer_sevenday_data, place + 1)?.giftId ?? 0;
      const state = this.days[place];
      cell.state = LOOKS[state];
      cell.dayText.text = text("activity.dijitian", place + 1);
      cell.dayItem.SetData(Drop.getGiftDropItem(gift)[0]);
      // the tap on a waiting gift is for taking it, not for reading about it
      cell.dayItem.touchEnabled = cell.dayItem.touchChildren = state !== GiftState.Waiting && cell !== this.item7;
    }
    const due = this.cells.filter((_cell, place) => this.days[place] === GiftState.Waiting);
    lightDays(this, this.itemGroup, "ui_effect_itemframe", due);
    this.introduceCompanion();
    // The earliest waiting day goes first: with days 2 and 4 waiting the button offers day 2. 0
    // means that none waits.
    const next = this.days.indexOf(GiftState.Waiting) + 1;
    const isDone = this.days.every((state) => state === GiftState.Taken);
    this.btnClaim.enabled = next > 0;
    this.btnClaim.label = next ? text("firstGifts.claim", next) : text(`firstGifts.${isDone ? "done" : "later"}`);
    // The last day whose state has reached Waiting. With days 1 to 3 taken, waiting, waiting this
    // is 3, yet the banner shows day 2 because that gift is still there; once it is taken, the
    // banner shows day 3.
    const today = this.days.findLastIndex((state) => state >= GiftState.Waiting) + 1;
    this.banner.text = text(`firstGifts.day${today === 1 ? 1 : this.days[1] === GiftState.Waiting ? 2 : 3}`);
  }

  /** The last day brings the companion of the second one closer: until then a tap tells who that is. */
  private introduceCompanion(): void {
    // Every draw comes through here, so the tip of the draw before has to go first; from the
    // seventh day on none is put back.
    TipManager.UnRegisterTips(this.item7);
    if (this.days[6] >= GiftState.Waiting) return;
    const { giftId = 0 } = Game.ConfigData.getValue(CfgHead.newplayer_sevenday_data, 2) ?? {};
    const [companion] = Drop.getGiftDropItem(giftId);
    TipManager.RegisterTips(this.item7, companion, TipManager.Type.DROP_TYPE_SPIRIT, TipManager.Position.BOTTOM_RIGHT);
  }

  /** For days that are over the server has its own answer. */
  private claim(day: number): void {
    // Negated on purpose: a day outside the list gives undefined, and comparing that yields false,
    // so day 0 and days not yet told stop here as well.
    if (!(this.days[day - 1] >= GiftState.Waiting)) return;
    sendGuided(this, MsgHead.DceNewplayerSevendayOpt, { optype: NewplayerSevenday.Claim, param: day });
  }
}
