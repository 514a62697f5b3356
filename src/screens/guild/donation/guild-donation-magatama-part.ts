/*
 * Offers the money options and shows how often each may still be given today. Loading fills in the
 * fixed prices and gains, starts listening and then asks for the state; answers that aren't
 * refused refresh the counts, the dimming and the records. A tap goes through `give`, which
 * remembers the option's icon so that `answered` can let the reward fly from there.
 */
import { type Node, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseGuildDonate, MsgHead } from "#protocol";
import { Donation } from "#protocol/requests/guild";
import { Drop, Guild } from "#rules";
import { Game, GlobalSystem, Purse, refused, text } from "#runtime";
import { TabPage } from "#uikit";
import { askEachDay } from "../../each-day";
import { showLamp } from "../lamp";
import { orLeave } from "../membership";
import { ask, celebrate, type DonationRow, donate, gains, givenIn, left, SPENT, showRecords } from "./donation";

/** Money for the lamp, at three prices. */
@registered("game.ui.guild.GuildDonationMagatamaPart")
export class GuildDonationMagatamaPart extends skinned(TabPage, "ui_guild_donation_magatama_part") {
  /**
   * Set only once a donation has really gone out, so a tap while another one waits doesn't move
   * the start of the flight.
   */
  private curCompItem: Node | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.curCompItem = undefined;
    showLamp(this.donationImg, Guild.getMyGuild()?.data.level ?? 1);
    this.emptyTxt.visible = false;
    for (const { row, button, reputation, currency, price, item } of this.options()) {
      [reputation.text, currency.text] = gains(row);
      price.text = String(row.Count);
      item.SetData(Drop.getDropItem(row.type, row.Item, row.Count));
      // until the server has told what may be given
      button.alpha = SPENT;
      this.onTap(button, () => this.give(row));
    }
    this.listen(MsgHead.DseGuildDonate, this.answered);
    askEachDay(this, () => ask(orLeave(this)));
  }

  /**
   * Pairs the table's rows with the places of the skin by their order. There are three places, so
   * the table may not hold more than three rows: the destructuring would throw on a fourth.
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

  private async give({ id, Count }: DonationRow): Promise<void> {
    // the first option costs copper, which the server counts
    if (id !== 1 && !(await GlobalSystem.CostCheck(Purse.Cash, Count))) return;
    if (donate(Donation.Money, id)) this.curCompItem = this.options().find(({ row }) => row.id === id)?.item;
  }

  private answered(answer: DseGuildDonate): void {
    const { res, id, moneydonatelist, guildmoneytimes, guildmoneytotal, moneyrecords } = answer;
    if (refused(res, MsgHead.DseGuildDonate, id)) return;
    this.totalNumTxt.text = left(guildmoneytimes, guildmoneytotal);
    for (const { row, button, count } of this.options()) {
      // An option that the answer doesn't list counts as not given yet. With a limit of 3 and one
      // donation made, the text is "2/3" and the button stays bright.
      const times = moneydonatelist.find((one) => one.id === row.id)?.times ?? 0;
      count.text = left(times, row.number);
      button.alpha = times < row.number ? 1 : SPENT;
    }
    // The name's placeholder is handed through as itself, because `showRecords` puts the escaped
    // name there later.
    showRecords(this, moneyrecords, (tblid) => {
      const row = Game.ConfigData.getValue(CfgHead.guild_donation_magatama, tblid);
      const given = `${row?.Count}${Game.ConfigData.getValue(CfgHead.drop_type, row?.type ?? 0)?.Name_l}`;
      return text("guild.donationMagatamaMsg", "{0}", given, row?.contribution, row?.currency);
    });
    const given = givenIn(answer, Donation.Money);
    // The row may be one of materials if the tab was changed after the tap. `curCompItem` is then
    // unset on this fresh page, and the celebration goes without a flying icon.
    if (given) celebrate(given, this.curCompItem, this.donationImg);
  }
}
