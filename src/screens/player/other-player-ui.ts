/*
 * Shows another player's card and the actions that fit the relation to that player. Opening sends
 * a query; its answer fills the card, sets the buttons for mail, fight and blocking, and requests
 * the friend list, whose answer then decides between asking and parting. The stored player is the
 * gate for all of this: until a matching answer has come, or when the player is on another server,
 * the buttons stay hidden.
 */
import { registered } from "#engine";
import { Scenes, Strings, skinned } from "#framework";
import { CfgHead, type DseBlackListOpt, type DseFriendOpt, type DseQueryUserInfo, MsgHead } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { FriendOpt } from "#protocol/requests/friends";
import { Chat, User } from "#rules";
import { confirm, floatError, floatText, Game, openPanel, send, text } from "#runtime";
import { CommonTop, FullPanel, showHuntBadge } from "#uikit";

const BLACK_LISTED = 1;

/**
 * Gives undefined for a missing row, which the callers turn into null to clear the picture.
 */
const modelOf = (row: { datumModel: string } | undefined) => row && `assets/icon/datum_model/${row.datumModel}.png`;

/** Another player's card. Set `userId` before it opens. */
@registered("game.ui.user.OtherPlayerUI")
export class OtherPlayerUI extends skinned(FullPanel, "ui_datum_player") {
  userId = "";
  /** The friend panels tell themselves that a request has gone out. */
  isFromFriend = false;
  /**
   * Null from loading until an accepted answer about userId.
   */
  private player: DseQueryUserInfo | null = null;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.info, CommonTop.TopCommonId.OTHER_INFO);
    // The panel can be opened again for somebody else, so the last player has to go before
    // showActions reads this field.
    this.player = null;
    this.card.visible = false;
    this.showActions();

    this.listen(MsgHead.DseQueryUserInfo, this.queried);
    this.listen(MsgHead.DseFriendOpt, this.friendsChanged);
    this.listen(MsgHead.DseBlackListOpt, this.blackListChanged);
    this.onTap(this.getFriend, this.askFriend);
    this.onTap(this.cutFriend, () =>
      this.ask("chat.cutFriendTip", (uid) => send(MsgHead.DceFriendOpt, { type: FriendOpt.Part, uid })),
    );
    this.onTap(this.inBlack, () => this.ask("chat.blockPlayerTip", (uid) => Chat.Instance.AddToBlackContacts(uid)));
    this.onTap(this.outBlack, () =>
      this.ask("chat.outBlockPlayerTip", (uid) => Chat.Instance.RemoveFromBlackContacts(uid)),
    );
    this.onTap(this.sendMail, () => openPanel("game.ui.mail.MailNewMailPanel", { data: this.player }));
    this.onTap(this.doFight, () => Scenes.openBattle(FightType.Duel, this.userId));
    this.onTap(this.guild, this.openGuild);
    send(MsgHead.DceQueryUserInfo, { uid: this.userId });
  }

  private queried(player: DseQueryUserInfo): void {
    // After an error the card stays hidden and no friend list is requested.
    if (player.res) floatError(player.res);
    // the card may have closed and opened again since an earlier question
    else if (player.uid === this.userId) {
      // Stored first, because showActions reads it; the friend list is requested last, because its
      // answer is ignored while there is no player.
      this.player = player;
      this.fill(player);
      this.showActions();
      send(MsgHead.DceFriendOpt, { type: FriendOpt.List });
    }
  }

  private fill(player: DseQueryUserInfo): void {
    const { name, level, vipLevel, power, head, headframe, guildname, usedsuitid, soldierguardianid } = player;
    showHuntBadge(this, this.huntbuff, player.param);
    this.nameTxt.text = name;
    this.levelTxt.text = String(level);
    this.vipGroup.visible = vipLevel > 0;
    this.vipTxt.text = String(vipLevel);
    this.powerTxt.text = String(power);
    this.userhead.SetHead(head);
    this.userhead.SetHeadFrame(headframe);
    // Underlined just when there is a guild name, as a sign that it can be tapped.
    this.guild.runs = [{ text: guildname || text("guild.noGuild"), underline: !!guildname }];

    const suit = User.getRoleDataConfig(usedsuitid).config;
    this.suitName.text = suit?.suitName_l ?? "";
    this.suitModel.source = modelOf(suit) ?? null;
    const guardian = Game.ConfigData.getValue(CfgHead.guardian_data, soldierguardianid);
    // Without a guardian row the group is hidden, and its name and picture are cleared as well.
    this.guardian.visible = !!guardian;
    this.guardianName.text = guardian?.Name_l ?? "";
    this.guardianModel.source = modelOf(guardian) ?? null;
    this.card.visible = true;
    this.meet.play();
  }

  /** Only players of the same server can do something together. The friend list is still on its way. */
  private showActions(): void {
    const isNear = this.player?.issameserver ?? false;
    this.sendMail.visible = this.doFight.visible = isNear;
    // Both stay hidden until a friend list arrives, so that neither is offered on a guess.
    this.getFriend.visible = this.cutFriend.visible = false;
    // The black list can be asked at once, so these buttons need not wait for a reply.
    this.showBlackListed(Chat.Instance.CheckInsideBlackContacts(this.userId));
  }

  /**
   * Shows at most one of the two buttons, and neither for a player of another server.
   */
  private showBlackListed(isListed: boolean): void {
    const isNear = this.player?.issameserver ?? false;
    this.inBlack.visible = isNear && !isListed;
    this.outBlack.visible = isNear && isListed;
  }

  /** Only a list of friends tells who is one. */
  private friendsChanged({ res, type, friend_list }: DseFriendOpt): void {
    if (res || !this.player?.issameserver) return;
    // The reply to a parting does not settle the buttons; the list requested here does, by coming
    // back through this method.
    if (type === FriendOpt.Part) send(MsgHead.DceFriendOpt, { type: FriendOpt.List });
    if (type !== FriendOpt.List) return;
    // A player missing from the list, or an empty list, brings back the button for asking.
    const isFriend = friend_list.some(({ uid }) => uid === this.userId);
    this.getFriend.visible = !isFriend;
    this.cutFriend.visible = isFriend;
  }

  private blackListChanged({ res, type }: DseBlackListOpt): void {
    if (res) floatError(res);
    else this.showBlackListed(type === BLACK_LISTED);
  }

  private askFriend(): void {
    send(MsgHead.DceFriendOpt, { type: FriendOpt.Apply, uid: this.userId });
    // The request is sent either way; the flag just keeps the message from appearing twice.
    if (!this.isFromFriend) floatText(text("friend.sendInvitation"));
  }

  private ask(question: string, yes: (uid: string) => void): void {
    // Without an accepted answer there is no uid, and no question is asked.
    const { uid, name } = this.player ?? {};
    // The name is escaped because the player chose it and it could contain markup. The uid is the
    // one held when the question was asked, even if the panel changes before the answer.
    if (uid) confirm({ text: text(question, Strings.escapeText(name ?? "")), yes: () => yes(uid) });
  }

  private openGuild(): void {
    const { guildid, issameserver } = this.player ?? {};
    // The id is a string, so "0" would pass a plain truth test; Number turns it into 0 and nothing
    // opens.
    if (issameserver && Number(guildid)) openPanel("game.ui.guild.GetGuildBaseInfo", { data: guildid });
  }

  override OnRelease(): void {
    // The flag holds for one opening, so whoever opens the card from a friend panel has to set it
    // again.
    this.isFromFriend = false;
    super.OnRelease();
  }
}
