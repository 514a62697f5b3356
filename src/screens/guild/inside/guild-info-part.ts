/*
 * Shows the state of the player's guild around its lamp and opens the panels for what members do
 * there. Loading ties the buttons, starts listening and then asks for the guild; the answer fills
 * in the texts, the progress and the lamp, and hands the members to the circle. Chat lines go the
 * same way, to the guest who said them. The last known contribution is kept between answers, to
 * notice when it has grown.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DseChatMsg, type DseGuildData, type GuildMemberData, MsgHead } from "#protocol";
import { GuildWay } from "#protocol/requests/guild";
import { Gate, Option } from "#protocol/requests/options";
import { Chat, ChatMsgType, Guild, option, User } from "#rules";
import { openPanel, text } from "#runtime";
import { Button, TabPage } from "#uikit";
import { GetEnterDetailByID } from "../../feature-gate";
import { flare, showLamp } from "../lamp";
import { askForGuild, showFlag } from "../membership";
import { LampCircle } from "./lamp-circle";

const GUILD_SHOP = 4;
const CHAT_TAB = 2;

/** The hall of the guild: the lamp that everybody feeds, and the ways to all that members do together. */
@registered("game.ui.guild.inside.GuildInfoPart")
export class GuildInfoPart extends skinned(TabPage, "ui_guild_info_part") {
  private circle!: LampCircle;
  /**
   * Infinity means that no answer has come yet: no number is greater, so the first one can't make
   * the lamp flare.
   */
  private contribute = Number.POSITIVE_INFINITY;

  override OnLoad(): void {
    super.OnLoad();
    this.rankBtn.visible = false;
    this.progressImg.percentWidth = 0;
    const ways = {
      giftBtn: "game.ui.guild.GuildGiftMain",
      donationBtn: "game.ui.guild.GuildDonationMain",
      lamp: "game.ui.guild.GuildDonationMain",
      helpBtn: "game.ui.guild.GuildHelpMain",
    } as const;
    for (const [part, panel] of Object.entries(ways)) {
      this.onTap(this[part as keyof typeof ways], () => openPanel(panel));
    }
    // Looked up at the tap and not at loading, since the guild may not be known yet when the page
    // opens.
    const ownId = () => Guild.getMyGuild()?.data.id;
    this.onTap(this.foreignBtn, () => openPanel("game.ui.guild.GuildForeignMain", { data: [ownId()] }));
    this.onTap(this.testBtn, () => openPanel("game.ui.guild.GetGuildBaseInfo", { data: ownId() }));
    this.onTap(this.storeBtn, () => {
      if (GetEnterDetailByID(Gate.GuildShop)) openPanel("game.ui.shop.ShopPanelUI", { panelType: [GUILD_SHOP] });
    });
    this.onTap(this.big_world, () => {
      if (GetEnterDetailByID(Gate.GuildMap)) Button.gotoPanel("game.scene.World");
    });
    this.listen(MsgHead.DseGuildData, this.heard);
    this.listenTo(Chat.Instance, Chat.UPDATE_CHAT_MESSAGE, this.listenIn);
    this.circle = new LampCircle(this.people, this.meet);
    // The guests are destroyed together with the page through this hook.
    this.own(() => this.circle.clear(), "guests");
    this.contribute = Number.POSITIVE_INFINITY;
    // Asked last, when the circle and the listeners that the answer needs are in place.
    askForGuild(GuildWay.Info);
  }

  private heard({ way }: DseGuildData): void {
    const guild = Guild.getMyGuild();
    // Answers to other questions about the guild arrive here as well and are left alone.
    if (way !== GuildWay.Info || !guild) return;
    const { data, gulidLevel, expMax, flagBgIdx, flagIconIdx } = guild;
    const { name, id, chairname, memberlist, level, notify, contribute } = data;
    showFlag(this.flagComp, flagBgIdx, flagIconIdx);
    this.guildNameTxt.text = `${name}(ID:${id})`;
    this.leaderNameTxt.text = chairname;
    this.memberTxt.text = `${memberlist.length}/${gulidLevel?.number}`;
    this.levelTxt.text = level + text("guild.level");
    this.declarationTxt.text = notify;
    // With 30 of 120 the share is 0.25, which gives a bar of 25 percent and a light of 0.5. More
    // than the maximum counts as full, and so does a level that has no maximum, which also avoids
    // dividing by zero.
    const share = expMax ? Math.min(1, contribute / expMax) : 1;
    this.progressImg.percentWidth = 100 * share;
    this.expTxt.text = expMax ? `${contribute}/${expMax}` : "max";
    this.light.alpha = 0.35 + 0.6 * share;
    showLamp(this.lamp, level);
    // Has to follow showLamp, because the flare starts from the scale that is set there and
    // returns to it.
    if (contribute > this.contribute) flare(this.lamp);
    this.contribute = contribute;
    this.rankBtn.visible = User.User().info.level >= option(Option.GuildRankingLevel);
    this.circle.gather(memberlist);
  }

  /** A member's card; the player himself talks to all. */
  private meet(member: GuildMemberData): void {
    if (member.uid === User.User().info.uid) openPanel("game.ui.chat.ChatMain", { panelType: [CHAT_TAB] });
    else openPanel("game.ui.guild.GuildManagerMain", { data: [member] });
  }

  private listenIn({ chattype, broadcastid, uid, content }: DseChatMsg): void {
    // Lines of other channels and broadcasts are nobody's speech at the lamp. An emote is spoken
    // by its meaning, and a speaker who isn't standing there is passed over.
    if (chattype !== ChatMsgType.ChatMsgGuild || broadcastid) return;
    this.circle.hear(uid, Chat.Instance.GetEmote(content)?.Meaning_l ?? content);
  }
}
