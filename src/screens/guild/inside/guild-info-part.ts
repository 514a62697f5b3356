import { Ease, registered } from "#engine";
import { Component, skinned } from "#framework";
import { CfgHead, type DseChatMsg, type DseGuildData, type GuildMemberData, MsgHead } from "#protocol";
import { GuildWay } from "#protocol/requests/guild";
import { ChatMsgType, Guild, User } from "#rules";
import { Game, openPanel, text } from "#runtime";
import { Button, TabPage } from "#uikit";
import { GetEnterDetailByID } from "../../feature-gate";
import { askForGuild, showFlag } from "../membership";

const SHOP_FEATURE = 8;
const WORLD_FEATURE = 13;
const GUILD_SHOP = 4;
const RANK_LEVEL = 57;
const LINE_MS = 5000;
const LONGEST_LINE = 11;

/** Where members stand around the lamp, those at the back first; the lamp hides nobody. */
const PLACES = [
  [92, 40],
  [476, 40],
  [8, 142],
  [560, 142],
  [156, 242],
  [416, 242],
  [286, 256],
];

/** A member at the lamp, who breathes and says what is said in the guild's chat. */
class Guest extends skinned(Component, "guild_guest") {
  constructor(
    readonly member: GuildMemberData,
    place: number,
  ) {
    super();
    [this.x, this.y] = PLACES[place];
    this.guest.source = `assets/stage/who_${member.head || 101}.png`;
    this.guestName.text = member.name;
    // what somebody at the side says stays on the screen
    this.speech.centerX = 70 * Math.sign(PLACES[PLACES.length - 1][0] - this.x);
    // they look at the light
    if (place % 2) this.guest.scaleX = -1;
    const breath = { scaleY: 1.025 };
    this.tween(this.guest, { loop: true })
      .wait(place * 170)
      .to(breath, 900, Ease.sineInOut)
      .to({ scaleY: 1 }, 900, Ease.sineInOut);
  }

  say(line: string): void {
    this.bubbleText.text = line.length > LONGEST_LINE ? `${line.slice(0, LONGEST_LINE)}…` : line;
    this.bubble.visible = true;
    this.after(LINE_MS, () => {
      this.bubble.visible = false;
    });
  }
}

/** The hall of the guild: the lamp that everybody feeds, and the ways to all that members do together. */
@registered("game.ui.guild.inside.GuildInfoPart")
export class GuildInfoPart extends skinned(TabPage, "ui_guild_info_part") {
  private guests: Guest[] = [];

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
    const ownId = () => Guild.getMyGuild()?.data.id;
    this.onTap(this.foreignBtn, () => openPanel("game.ui.guild.GuildForeignMain", { data: [ownId()] }));
    this.onTap(this.testBtn, () => openPanel("game.ui.guild.GetGuildBaseInfo", { data: ownId() }));
    this.onTap(this.storeBtn, () => {
      if (GetEnterDetailByID(SHOP_FEATURE)) openPanel("game.ui.shop.ShopPanelUI", { panelType: [GUILD_SHOP] });
    });
    this.onTap(this.big_world, () => {
      if (GetEnterDetailByID(WORLD_FEATURE)) Button.gotoPanel("game.scene.World");
    });
    this.listen(MsgHead.DseGuildData, this.heard);
    this.listen(MsgHead.DseChatMsg, this.listenIn);
    this.own(() => this.gather([]), "guests");
    askForGuild(GuildWay.Info);
  }

  private heard({ way }: DseGuildData): void {
    const guild = Guild.getMyGuild();
    if (way !== GuildWay.Info || !guild) return;
    const { data, gulidLevel, expMax, flagBgIdx, flagIconIdx } = guild;
    const { name, id, chairname, memberlist, level, notify, contribute } = data;
    showFlag(this.flagComp, flagBgIdx, flagIconIdx);
    this.guildNameTxt.text = `${name}(ID:${id})`;
    this.leaderNameTxt.text = chairname;
    this.memberTxt.text = `${memberlist.length}/${gulidLevel?.number}`;
    this.levelTxt.text = level + text("guild.level");
    this.declarationTxt.text = notify;
    const share = expMax ? Math.min(1, contribute / expMax) : 1;
    this.progressImg.percentWidth = 100 * share;
    this.expTxt.text = expMax ? `${contribute}/${expMax}` : "max";
    this.light.alpha = 0.35 + 0.6 * share;
    this.rankBtn.visible =
      User.User().info.level >= (Game.ConfigData.getValue(CfgHead.global_options, RANK_LEVEL)?.Num ?? 0);
    this.gather(memberlist);
  }

  /** Whoever is here stands at the lamp, the player at the front. */
  private gather(members: GuildMemberData[]): void {
    const { uid } = User.User().info;
    const here = members.filter((member) => member.lasttime === "0" && member.uid !== uid).slice(0, PLACES.length - 1);
    const own = members.filter((member) => member.uid === uid);
    const around = [...here, ...own];
    const known = this.guests.map(({ member }) => `${member.uid} ${member.head}`).join();
    if (known === around.map((member) => `${member.uid} ${member.head}`).join()) return;
    for (const guest of this.guests) guest.Release();
    this.guests = around.map((member, i) => {
      const guest = new Guest(member, member.uid === uid ? PLACES.length - 1 : i);
      this.onTap(guest, () => {
        if (member.uid !== uid) openPanel("game.ui.guild.GuildManagerMain", { data: [member] });
      });
      return guest;
    });
    this.people.addChild(...this.guests.sort((a, b) => a.y - b.y));
  }

  private listenIn({ chattype, uid, content }: DseChatMsg): void {
    if (chattype === ChatMsgType.ChatMsgGuild) this.guests.find(({ member }) => member.uid === uid)?.say(content);
  }
}
