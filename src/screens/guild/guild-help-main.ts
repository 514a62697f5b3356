/*
 * Lists the guild members' open requests for help and lets the player help one or all. The answers
 * reach one listener: a plain list is drawn at once, while an answer to helping first sends an
 * icon from a row to the friendship count and is drawn after a short rest. That order matters, as
 * the flight starts from a row of the old list.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseGuildHelp, type GuildHelp, MsgHead } from "#protocol";
import { GuildHelp as Help, MOST_HELPERS } from "#protocol/requests/guild";
import { Gate } from "#protocol/requests/options";
import { Currency, Drop, DropType, Study, User } from "#rules";
import { floatError, Game, openPanel } from "#runtime";
import { Dialog, DropItemIcon, FloatAward, showFirst, toggle } from "#uikit";
import { askEachDay } from "../each-day";
import { GetEnterDetailByID } from "../feature-gate";
import { askIfRefused } from "../reward-row";
import { GuildManager } from "./guild-manager";
import { closeWithGuild, orLeave } from "./membership";

const REST_MS = 500;
const FLIGHT_SPEED = 0.06;

const isOwn = ({ requestuid }: GuildHelp) => requestuid === User.User().info.uid;

class HelpRow extends skinned(ItemRenderer<GuildHelp>, "ui_guild_help_item") {
  override dataChanged(): void {
    const { requesthead, requestlevel, headframe, requestname, param, helptimes } = this.data;
    this.headComp.SetHeadData(requesthead, requestlevel, headframe);
    this.nameTxt.text = requestname;
    this.studyNameTxt.text = Study.getStudyConfigData(param)?.data.Name_l ?? "";
    showFirst(this.pips.children, helptimes);
    this.myBgImg.visible = this.lookBtn.visible = isOwn(this.data);
    this.askBtn.visible = !isOwn(this.data);
  }
}

/** Members whose research takes too long, and a hand for each of them. */
@registered("game.ui.guild.GuildHelpMain")
export class GuildHelpMain extends skinned(Dialog, "ui_guild_help_main") {
  override Load(): void {
    if (GetEnterDetailByID(Gate.GuildHelp)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    closeWithGuild(this);
    this.listRows(this.itemGroup, HelpRow, {
      askBtn: ({ helpid }) => this.help(Help.HelpOne, helpid),
      lookBtn: ({ param }) =>
        openPanel("game.ui.study.StudyInfo", { data: param }, (panel) => Object.assign(panel, { isCloseAuto: true })),
    });
    this.listen(MsgHead.DseGuildHelp, this.answered);
    this.onTap(this.quickBtn, () => this.help(Help.HelpAll));
    this.onTap(this.cancelBtn, this.Release);
    // Comes after the listener is in place, since it sets off the asking that the listener has to
    // answer.
    askEachDay(this, this.ask);
  }

  private ask(): void {
    GuildManager.DceGuildHelpSend(Help.List, null, orLeave(this));
  }

  /**
   * Serves both buttons; HelpAll goes without an id. After a refusal the list is asked for again,
   * as it may be out of date.
   */
  private help(type: Help, helpid?: string): void {
    GuildManager.DceGuildHelpSend(type, helpid, askIfRefused(this, this.ask));
  }

  private answered(answer: DseGuildHelp): void {
    const { res, type, helpid, helpdata } = answer;
    // the own call for help, and refusals that don't say what they refuse, are told wherever the player is
    if (!type || type === Help.Ask) return;
    // A successful list passes in silence; refusals and the outcome of helping are told.
    if (res || type !== Help.List) floatError(res, MsgHead.DseGuildHelp, type);
    if (res) return;
    // Own requests go first: with b own and a not, the result is 1 and b moves ahead. The others
    // keep their order. Sorting in place means the delayed draw sees it too.
    helpdata?.helplist.sort((a, b) => Number(isOwn(b)) - Number(isOwn(a)));
    if (type === Help.List) this.draw(answer);
    else {
      // For one request its own row is sought; for all, the first row that isn't the player's
      // stands for the lot.
      this.thank(type === Help.HelpOne ? (one) => one.helpid === helpid : (one) => !isOwn(one));
      this.after(REST_MS, () => this.draw(answer));
    }
  }

  private draw({ helpdata }: DseGuildHelp): void {
    // Another's request goes once it has enough helpers, but the player's own stays listed even
    // then. One marked ishelped is dropped in either case.
    const isOpen = (one: GuildHelp) => !one.ishelped && (isOwn(one) || one.helptimes < MOST_HELPERS);
    const requests = helpdata?.helplist.filter(isOpen) ?? [];
    this.itemGroup.items = requests;
    toggle(this.emptyTxt, !requests.length);
    // Own requests don't count, so a list with nothing else leaves the button off.
    this.quickBtn.enabled = requests.some((one) => !isOwn(one));
    const ceiling = Game.ConfigData.getValue(CfgHead.guild_help, 1)?.ceiling;
    this.friendShipTxt.text = `${helpdata?.todaygetfriend ?? 0}/${ceiling}`;
  }

  /**
   * Without a matching row nothing flies, and the redraw still follows.
   */
  private thank(isWanted: (request: GuildHelp) => boolean): void {
    const row = (this.itemGroup.rows as HelpRow[]).find(({ data }) => isWanted(data));
    if (!row) return;
    const icon = new DropItemIcon();
    icon.data = Drop.getDropItem(DropType.Currency, Currency.Friendship, 1);
    const [start, end] = [row.localToGlobal(100, 40), this.friendShipTxt.localToGlobal(0, 0)];
    FloatAward.Ins.play(icon, start.x, start.y, end.x, end.y, FLIGHT_SPEED);
  }
}
