/*
 * Lets a player give money or materials to the guild's lamp, on two tab pages inside one panel. A
 * page asks for the state as it loads, and a tap sends a donation; both come back as the same
 * message, told apart by `type`. The pages redraw their numbers and records from it and celebrate
 * a donation, while the panel reads the same answers for its red dots. A tap leaves the icon of
 * its option in `curCompItem`, where the later answer picks it up as the start of the flight.
 */
import { type Group, type Image, Label, type Node, registered, type Scroller } from "#engine";
import { audio, HTMLParser, Strings, skinned } from "#framework";
import { CfgHead, type DonationRecord, type DseGuildDonate, MsgHead, type TableRow } from "#protocol";
import { GuildDonate, GuildWay } from "#protocol/requests/guild";
import { Drop, DropType, Guild, Prop, User } from "#rules";
import { floatError, floatText, Game, GlobalSystem, send, text } from "#runtime";
import { CommonTop, DropItemIcon, FloatAward, FullPanel, TabPage, TopCommonId } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { flare, showLamp } from "./lamp";
import { askForGuild, askIn, closeWithGuild } from "./membership";

const DONATION_FEATURE = 7;
const MONEY = 1;
const MATERIAL = 2;
const CASH = 1;
const EFFECT = 2;
const [ENOUGH, TOO_FEW] = ["#5a4033", "#ff0000"];
/** Spirits need these to grow. */
const specialItemIdArray = [1025, 1026, 1027, 1028];

type Row = TableRow<"guild_donation_magatama"> | TableRow<"guild_donation_material">;

const ask = () => send(MsgHead.DceGuildDonate, { type: GuildDonate.State });
const donate = (donatetype: number, id: number) =>
  send(MsgHead.DceGuildDonate, { type: GuildDonate.Donate, donatetype, id });
/**
 * What remains comes first: one used of three gives "2/3".
 */
const left = (used: number, all: number) => `${all - used}/${all}`;
/**
 * The order matters: the pages take contribution and currency by position, and `celebrate` uses
 * the first.
 */
const gains = ({ contribution, currency }: Row) => [
  text("guild.contribution") + contribution,
  text("guild.currency") + currency,
];

/** Who gave what, the latest at the end. */
function showRecords(
  group: Group,
  scroller: Scroller,
  records: DonationRecord[],
  describe: (id: number) => string,
): void {
  group.removeChildren();
  for (const { name, tblid } of records) {
    const line = group.addChild(new Label());
    Object.assign(line, { size: 22, color: ENOUGH });
    // The name is escaped so that markup in it shows as plain text. It goes in through a function
    // because `replace` would read signs such as `$&` in a plain string as patterns.
    line.runs = HTMLParser.parse(describe(tblid).replace("{0}", () => Strings.escapeText(name)));
  }
  // The new lines have to be laid out first, or `maxScrollV` would still tell the height of the
  // old list and the view would stop short of the latest record.
  group.validateNow();
  scroller.scrollV = scroller.maxScrollV;
}

/** What a donation brought, and what flies into the lamp. */
function celebrate(row: Row, from: Node | undefined, lamp: Image): void {
  floatText(text("common.reward_content", `${gains(row)[0]},${text("guild.currency1")}${row.currency}`));
  // An icon that has left the stage, for instance after a change of tab, has no useful position on
  // the screen. Only the flight is left out then; the text, the lamp's flare and the sound still
  // come.
  if (from?.stage) {
    const icon = new DropItemIcon();
    icon.data = Drop.getDropItem(row.type, row.Item, row.Count);
    const start = from.localToGlobal(0, 0);
    // Aims at the middle of the lamp: for a picture of 100 by 80 that is its local point (50, 40),
    // turned into stage coordinates like the start.
    const end = lamp.localToGlobal(lamp.width / 2, lamp.height / 2);
    FloatAward.Ins.play(icon, start.x, start.y, end.x, end.y);
  }
  flare(lamp);
  audio.play(EFFECT, "fight_treatment.mp3");
}

@registered("game.ui.guild.GuildDonationMagatamaPart")
export class GuildDonationMagatamaPart extends skinned(TabPage, "ui_guild_donation_magatama_part") {
  /**
   * Start of the next flight. It is kept here because the answer brings only an id and no place on
   * the screen.
   */
  private curCompItem: Node | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.curCompItem = undefined;
    showLamp(this.donationImg, Guild.getMyGuild()?.data.level ?? 1);
    // Only the taps are set up here; prices, gains and counts are written when the answer arrives.
    for (const { row, button } of this.options()) this.onTap(button, () => this.give(row));
    this.listen(MsgHead.DseGuildDonate, this.answered);
    ask();
  }

  /**
   * Joins the table's rows to the skin's places by index, so the order of the table decides which
   * option stands where. A fourth row would have no place and make the destructuring throw.
   */
  private options() {
    const places = [
      [this.btnBgImg_1, this.curNumTxt_1, this.reputationTxt_1, this.currencyTxt_1, this.useNumTxt_1, this.itemComp_0],
      [this.btnBgImg_2, this.curNumTxt_2, this.reputationTxt_2, this.currencyTxt_2, this.useNumTxt_2, this.itemComp_1],
      [this.btnBgImg_3, this.curNumTxt_3, this.reputationTxt_3, this.currencyTxt_3, this.useNumTxt_3, this.itemComp_2],
    ] as const;
    return Game.ConfigData.getTableArray(CfgHead.guild_donation_magatama).map((row, i) => {
      const [button, count, reputation, currency, price, item] = places[i];
      return { row, button, count, reputation, currency, price, item };
    });
  }

  private async give({ id, Count }: Row): Promise<void> {
    // the first option costs copper, which the server counts
    if (id !== 1 && !(await GlobalSystem.CostCheck(CASH, Count))) return;
    donate(MONEY, id);
    // `options` builds new objects on each call, but they hold the same parts of the skin, so
    // looking the id up again finds the icon that was tapped.
    this.curCompItem = this.options().find(({ row }) => row.id === id)?.item;
  }

  private answered(answer: DseGuildDonate): void {
    const { res, type, id, moneydonatelist, guildmoneytimes, guildmoneytotal, moneyrecords } = answer;
    // A refused state question leaves nothing to show, so the page closes. A refused donation only
    // reports its error, and the numbers already on the page stay.
    if (res) {
      floatError(res, MsgHead.DseGuildDonate, id);
      if (type === GuildDonate.State) this.Release();
      return;
    }
    this.totalNumTxt.text = left(guildmoneytimes, guildmoneytotal);
    for (const { row, count, reputation, currency, price, item } of this.options()) {
      // An option missing from the list has not been given today and counts as 0.
      const times = moneydonatelist.find((one) => one.id === row.id)?.times ?? 0;
      count.text = left(times, row.number);
      [reputation.text, currency.text] = gains(row);
      price.text = String(row.Count);
      item.SetData(Drop.getDropItem(row.type, row.Item, row.Count));
    }
    // The first argument puts the placeholder back into the text, and `showRecords` then sets the
    // escaped name in its place. The amount and the name of the currency are joined without a
    // space.
    showRecords(this.itemGroup, this.itemScroller, moneyrecords, (tblid) => {
      const row = Game.ConfigData.getValue(CfgHead.guild_donation_magatama, tblid);
      const given = `${row?.Count}${Game.ConfigData.getValue(CfgHead.drop_type, row?.type ?? 0)?.Name_l}`;
      return text("guild.donationMagatamaMsg", "{0}", given, row?.contribution, row?.currency);
    });
    const given = type === GuildDonate.Donate && Game.ConfigData.getValue(CfgHead.guild_donation_magatama, id);
    if (given) celebrate(given, this.curCompItem, this.donationImg);
  }
}

@registered("game.ui.guild.GuildDonationMaterialPart")
export class GuildDonationMaterialPart extends skinned(TabPage, "ui_guild_donation_material_part") {
  private curCompItem: Node | undefined;
  /**
   * Ids of the asked materials by place, replaced with each good answer. While it is empty, `give`
   * finds no row and returns.
   */
  private wanted: number[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.curCompItem = undefined;
    this.wanted = [];
    showLamp(this.donationImg, Guild.getMyGuild()?.data.level ?? 1);
    // The handler keeps the place and not the row, since the material at a place can change with a
    // later answer.
    for (const [place, { button }] of this.places().entries()) this.onTap(button, () => this.give(place));
    this.listen(MsgHead.DseGuildDonate, this.answered);
    ask();
  }

  /**
   * `as const` keeps each line a tuple, so that the destructuring below gives every part its own
   * type instead of a union of them all.
   */
  private places() {
    return [
      [this.btnBgImg_0, this.reputationTxt_0, this.currencyTxt_0, this.ownCountsTxt_0, this.itemComp_0] as const,
      [this.btnBgImg_1, this.reputationTxt_1, this.currencyTxt_1, this.ownCountsTxt_1, this.itemComp_1] as const,
      [this.btnBgImg_2, this.reputationTxt_2, this.currencyTxt_2, this.ownCountsTxt_2, this.itemComp_2] as const,
    ].map(([button, reputation, currency, owned, item]) => ({ button, reputation, currency, owned, item }));
  }

  private give(place: number): void {
    const row = Game.ConfigData.getValue(CfgHead.guild_donation_material, this.wanted[place]);
    if (!row) return;
    // Runs at once or after a yes. The row was fixed at the tap, so a newer list of wishes can't
    // swap the material under an open question.
    const submit = () => {
      this.requestOnce(MsgHead.DseGuildDonate, () => donate(MATERIAL, row.id));
      this.curCompItem = this.places()[place].item;
    };
    if (specialItemIdArray.includes(row.Item)) askIn(this, { text: text("guild.donationSpecialItem"), yes: submit });
    else submit();
  }

  private answered(answer: DseGuildDonate): void {
    const { res, type, id, materialdonatelist, materialtimes, materialmax, materialrecords } = answer;
    if (res) {
      floatError(res, MsgHead.DseGuildDonate, id);
      if (type === GuildDonate.State) this.Release();
      return;
    }
    const rowOf = (tblid: number) => Game.ConfigData.getValue(CfgHead.guild_donation_material, tblid);
    const given = type === GuildDonate.Donate && rowOf(id);
    if (given) celebrate(given, this.curCompItem, this.donationImg);
    this.todayCountTxt.text = left(materialtimes, materialmax);
    this.totalCountTxt.text = left(answer.guildmaterialtimes, answer.guildmaterialtotal);
    // Comes before the loop, which finds the row of a place through it.
    this.wanted = materialdonatelist.map((one) => one.id);
    for (const [place, { reputation, currency, owned, item }] of this.places().entries()) {
      const row = rowOf(this.wanted[place]);
      // With fewer than three materials in the list, the places left over keep what they showed
      // before.
      if (!row) continue;
      [reputation.text, currency.text] = gains(row);
      item.SetData(Drop.getDropItem(DropType.Item, row.Item, row.Count));
      const count = Prop.getPropItemCount(row.Item);
      owned.text = text("guild.own") + count;
      // Red means less than one donation needs: 9 of 10 is red, 10 of 10 is not.
      owned.color = count < row.Count ? TOO_FEW : ENOUGH;
    }
    showRecords(this.itemGroup, this.itemScroller, materialrecords, (tblid) => {
      const row = rowOf(tblid);
      const name = Game.ConfigData.getValue(CfgHead.item, row?.Item ?? 0)?.Name_l;
      return text("guild.donationMagatamaMsg", "{0}", `${row?.Count}${name}`, row?.contribution, row?.currency);
    });
  }
}

/** Oil for the lamp: money or materials, and what the guild gives in return. */
@registered("game.ui.guild.GuildDonationMain")
export class GuildDonationMain extends skinned(FullPanel, "ui_guild_donation_main") {
  override Load(): void {
    // While the gate says no, the base `Load` is not called and the panel doesn't open.
    if (GetEnterDetailByID(DONATION_FEATURE)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    closeWithGuild(this);
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.GuildDonation);
    // Comes before `tabPages`, because the pages ask for the state as they load and the dots
    // depend on that answer.
    this.listen(MsgHead.DseGuildDonate, this.light);
    this.listen(MsgHead.DseGuildEdit, ({ res }) => {
      if (res === 0) this.Release();
      floatError(res, MsgHead.DseGuildEdit);
    });
    // Handed over to run later, not now: the guild's figures are asked for again when the panel
    // gives up what it owns, as donations may have changed them.
    this.own(() => askForGuild(GuildWay.Info), "guild");
    const pages = [GuildDonationMagatamaPart, GuildDonationMaterialPart];
    this.tabPages([this.tab_0, this.tab_1], this.partGroup, pages, this.wantedTab);
  }

  /** Red dots: for money only while the first option is untouched, for materials until anybody in the guild has given. */
  private light({
    res,
    type,
    moneydonatelist,
    materialdonatelist,
    materialtimes,
    guildmaterialtimes,
  }: DseGuildDonate): void {
    if (res) return;
    const isInfo = type === GuildDonate.State;
    // The money dot is judged on state answers alone; an answer to a donation leaves it as it is.
    if (isInfo) {
      const affords = (id: number) => {
        const row = Game.ConfigData.getValue(CfgHead.guild_donation_magatama, id);
        return !!row && User.getValueByDropType(row.type, row.Item) >= row.Count;
      };
      // Looks for the first option that was used or can be paid. If the first was used, `times` is
      // not 0 and the dot goes dark, even if the second is affordable. If the first is unused but
      // too dear, an affordable second one decides.
      const first = moneydonatelist.find(({ id, times }) => times !== 0 || affords(id));
      this.redpoint_magatama.visible = first?.times === 0;
    }
    // One donation of materials by the player or by anybody else in the guild is enough to put
    // this dot out.
    const isDone = materialtimes > 0 || guildmaterialtimes > 0;
    this.redpoint_material.visible =
      !isDone &&
      isInfo &&
      materialdonatelist.some(({ id }) => {
        const row = Game.ConfigData.getValue(CfgHead.guild_donation_material, id);
        return !!row && Prop.getPropItemCount(row.Item) > row.Count;
      });
  }
}
