import { type Group, type Image, Label, type Node, type Scroller } from "#engine";
import { audio, HTMLParser, Strings } from "#framework";
import { CfgHead, type DonationRecord, type DseGuildDonate, MsgHead, type TableRow } from "#protocol";
import { Donation, GuildDonate } from "#protocol/requests/guild";
import { Drop } from "#rules";
import { floatText, Game, send, text } from "#runtime";
import { DropItemIcon, FloatAward } from "#uikit";
import { flare } from "../lamp";

// What giving money and giving materials have in common.

const EFFECT = 2;
/** How well an option is seen that can't be given again today. */
export const SPENT = 0.7;
export const INK = "#5a4033";

export type DonationRow = TableRow<"guild_donation_magatama"> | TableRow<"guild_donation_material">;

export const ask = (told: (answer: DseGuildDonate) => void) =>
  send(MsgHead.DceGuildDonate, { type: GuildDonate.State }, told);

/** False while the last donation waits for its answer. */
export const donate = (donatetype: Donation, id: number) =>
  send(MsgHead.DceGuildDonate, { type: GuildDonate.Donate, donatetype, id });

/** What an answer says was given, to a page of one kind: the other one may have been open at the tap. */
export function givenIn({ type, donatetype, id }: DseGuildDonate, kind: Donation): DonationRow | undefined {
  if (type !== GuildDonate.Donate) return undefined;
  return (donatetype || kind) === Donation.Money
    ? Game.ConfigData.getValue(CfgHead.guild_donation_magatama, id)
    : Game.ConfigData.getValue(CfgHead.guild_donation_material, id);
}

export const left = (used: number, all: number) => `${all - used}/${all}`;
export const gains = ({ contribution, currency }: DonationRow) => [
  text("guild.contribution") + contribution,
  text("guild.currency") + currency,
];

interface Records {
  itemGroup: Group;
  itemScroller: Scroller;
  emptyTxt: Label;
}

/** Who gave what, the latest at the end. */
export function showRecords(
  { itemGroup: group, itemScroller: scroller, emptyTxt }: Records,
  records: DonationRecord[],
  describe: (id: number) => string,
): void {
  group.removeChildren();
  emptyTxt.visible = !records.length;
  for (const { name, tblid } of records) {
    const line = group.addChild(new Label());
    Object.assign(line, { size: 22, color: INK });
    line.runs = HTMLParser.parse(describe(tblid).replace("{0}", () => Strings.escapeText(name)));
  }
  group.validateNow();
  scroller.scrollV = scroller.maxScrollV;
}

/** What a donation brought, and what flies into the lamp. */
export function celebrate(row: DonationRow, from: Node | undefined, lamp: Image): void {
  floatText(text("common.reward_content", `${gains(row)[0]},${text("guild.currency1")}${row.currency}`));
  if (from?.stage) {
    const icon = new DropItemIcon();
    icon.data = Drop.getDropItem(row.type, row.Item, row.Count);
    const start = from.localToGlobal(0, 0);
    const end = lamp.localToGlobal(lamp.width / 2, lamp.height / 2);
    FloatAward.Ins.play(icon, start.x, start.y, end.x, end.y);
  }
  flare(lamp);
  audio.play(EFFECT, "fight_treatment.mp3");
}
