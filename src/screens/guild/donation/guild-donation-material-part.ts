/*
 * Offers the three materials that the guild asks for at present. Which ones they are comes with
 * the answer, so `answered` first stores their ids in `wanted`, and the taps and the bag's counts
 * look their rows up through it by place. Changes in the bag only run `countOwned`, while an
 * answer refreshes the whole page. `give` may put a question in between before it sends anything.
 */
import { type Node, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseGuildDonate, MsgHead } from "#protocol";
import { Donation } from "#protocol/requests/guild";
import { Drop, DropType, Guild, Prop } from "#rules";
import { Game, refused, text } from "#runtime";
import { TabPage } from "#uikit";
import { askEachDay } from "../../each-day";
import { askIn } from "../../questions";
import { showLamp } from "../lamp";
import { orLeave } from "../membership";
import { ask, celebrate, donate, gains, givenIn, INK, left, SPENT, showRecords } from "./donation";

const TOO_FEW = "#ff0000";
/** Spirits need these to grow. */
const specialItemIdArray = [1025, 1026, 1027, 1028];

/**
 * Places without a material lead here with an undefined id, so callers must be ready to get no
 * row.
 */
const rowOf = (tblid: number) => Game.ConfigData.getValue(CfgHead.guild_donation_material, tblid);

/** What the guild can use today. */
@registered("game.ui.guild.GuildDonationMaterialPart")
export class GuildDonationMaterialPart extends skinned(TabPage, "ui_guild_donation_material_part") {
  private curCompItem: Node | undefined;
  /**
   * Ids of the materials by place, in the order of the answer. It is empty until the first answer,
   * and until then taps and counts find no row and do nothing.
   */
  private wanted: number[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.curCompItem = undefined;
    this.wanted = [];
    this.emptyTxt.visible = false;
    showLamp(this.donationImg, Guild.getMyGuild()?.data.level ?? 1);
    for (const [place, { button }] of this.places().entries()) {
      button.alpha = SPENT;
      this.onTap(button, () => this.give(place));
    }
    this.listen(MsgHead.DseGuildDonate, this.answered);
    this.listen(MsgHead.DseItemChange, this.countOwned);
    askEachDay(this, () => ask(orLeave(this)));
  }

  private places() {
    return [
      [this.btnBgImg_0, this.reputationTxt_0, this.currencyTxt_0, this.ownCountsTxt_0, this.itemComp_0] as const,
      [this.btnBgImg_1, this.reputationTxt_1, this.currencyTxt_1, this.ownCountsTxt_1, this.itemComp_1] as const,
      [this.btnBgImg_2, this.reputationTxt_2, this.currencyTxt_2, this.ownCountsTxt_2, this.itemComp_2] as const,
    ].map(([button, reputation, currency, owned, item]) => ({ button, reputation, currency, owned, item }));
  }

  /** The bag's news come before the answer or after it. */
  private countOwned(): void {
    for (const [place, { owned }] of this.places().entries()) {
      const row = rowOf(this.wanted[place]);
      if (!row) continue;
      const count = Prop.getPropItemCount(row.Item);
      owned.text = text("guild.own") + count;
      // Exactly enough is enough: with a need of 10, a count of 10 keeps the normal colour and 9
      // turns red.
      owned.color = count < row.Count ? TOO_FEW : INK;
    }
  }

  private give(place: number): void {
    const row = rowOf(this.wanted[place]);
    if (!row) return;
    // Keeps the row of the tap. If a new answer changes `wanted` while the question is open, a yes
    // still gives the material that was asked about.
    const submit = () => {
      if (donate(Donation.Material, row.id)) this.curCompItem = this.places()[place].item;
    };
    if (specialItemIdArray.includes(row.Item)) askIn(this, { text: text("guild.donationSpecialItem"), yes: submit });
    else submit();
  }

  private answered(answer: DseGuildDonate): void {
    const { res, id, materialdonatelist, materialtimes, materialmax, materialrecords } = answer;
    if (refused(res, MsgHead.DseGuildDonate, id)) return;
    const given = givenIn(answer, Donation.Material);
    // An answer that names no kind is read as one of materials; an answer to a mere state question
    // yields nothing to celebrate.
    if (given) celebrate(given, this.curCompItem, this.donationImg);
    this.todayCountTxt.text = left(materialtimes, materialmax);
    this.totalCountTxt.text = left(answer.guildmaterialtimes, answer.guildmaterialtotal);
    // Must be replaced before the loop and before `countOwned`, which both find their rows through
    // it.
    this.wanted = materialdonatelist.map((one) => one.id);
    for (const [place, { button, reputation, currency, item }] of this.places().entries()) {
      const row = rowOf(this.wanted[place]);
      if (!row) continue;
      [reputation.text, currency.text] = gains(row);
      item.SetData(Drop.getDropItem(DropType.Item, row.Item, row.Count));
      // One limit holds for the three places together: at 2 of 2 they all dim, whichever material
      // was given.
      button.alpha = materialtimes < materialmax ? 1 : SPENT;
    }
    this.countOwned();
    showRecords(this, materialrecords, (tblid) => {
      const row = rowOf(tblid);
      const name = Game.ConfigData.getValue(CfgHead.item, row?.Item ?? 0)?.Name_l;
      return text("guild.donationMagatamaMsg", "{0}", `${row?.Count}${name}`, row?.contribution, row?.currency);
    });
  }
}
