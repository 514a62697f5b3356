/*
 * Shows the player's own data and a carousel of suits as two views of one panel. tabViewStatus
 * decides which view is drawn: changeView sets it, refreshTabView fills the matching group, and
 * showButtons picks the buttons. Server news and carousel changes come in through listeners that
 * OnLoad registers before it asks for the suit list. Putting on a suit is a request whose answer
 * leads back to the profile.
 */
import { registered, UIEvent } from "#engine";
import { HTMLParser, skinned } from "#framework";
import { MsgHead } from "#protocol";
import { SetRole } from "#protocol/requests/player";
import { Guild, User } from "#rules";
import { floatError, Game, send, text } from "#runtime";
import { CommonTop, FullPanel, showHuntBadge } from "#uikit";
import "./suit-carousel";
import { UserChangeHead } from "./user-change-head";

/**
 * The view that is open; wantedTab is compared with these values when the panel loads.
 */
enum View {
  Profile = 0,
  Suits = 1,
}

/** The player's profile, and the suits to choose from. */
@registered("game.ui.user.UserMain")
export class UserMain extends skinned(FullPanel, "ui_user_main") {
  private tabViewStatus = View.Profile;

  constructor() {
    super();
    this.SetValues({ fadeInEffect: null });
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, CommonTop.TopCommonId.USERROLE);
    showHuntBadge(this, this.huntbuff);
    this.suitChange.play();
    // The looping animation and the carousel are handed to the panel here, so they end with it and
    // not by a call in goBack.
    this.own(() => {
      this.suitChange.stop();
      this.carousel.Release();
    });
    for (const particle of [this.particle1, this.particle2]) particle.start();
    // Whatever wantedTab holds besides Suits, even nothing, opens the profile.
    this.tabViewStatus = this.wantedTab === View.Suits ? View.Suits : View.Profile;
    // Both groups stay hidden until the first answer reaches refreshTabView, so no empty fields
    // are seen.
    this.userGroup.visible = this.skinGroup.visible = false;
    this.showButtons();

    // Either message redraws the whole open view, since suits and user info both bear on what is
    // worn and owned.
    this.listen(MsgHead.DseSuitList, this.refreshTabView);
    this.listen(MsgHead.DseUserInfo, this.refreshTabView);
    this.listenTo(this.carousel, UIEvent.Change, this.refreshSkin);
    this.onTap(this.leftBtn, () => this.carousel.shift(-1));
    this.onTap(this.rightBtn, () => this.carousel.shift(1));
    this.onTap(this.skinBtn, () => this.changeView(View.Suits));
    this.onTap(this.infoBtn, () => this.changeView(View.Profile));
    this.onTap(this.changeBtn, this.wear);
    this.onTap(this.closeBtn, this.goBack);
    this.onTap(this.userhead, () => Game.Module.Get(UserChangeHead).Load());
    send(MsgHead.DceSuitList);
  }

  private changeView(view: View): void {
    this.tabViewStatus = view;
    // A small bounce: down to 290, back past the resting place to 270, then to rest at 275. The
    // override drops a bounce still running when the player switches quickly.
    this.tween(this.changeGroup, { override: true }).to({ y: 290 }, 166).to({ y: 270 }, 122).to({ y: 275 }, 70);
    this.refreshTabView();
  }

  private goBack(): void {
    // From the suits the close button leads to the profile first; a second tap there releases the
    // panel. This holds also when the panel was opened on the suits.
    if (this.tabViewStatus === View.Suits) this.changeView(View.Profile);
    else this.Release();
  }

  /** The profile always shows the suit that the player wears. */
  private refreshTabView(): void {
    const isProfile = this.tabViewStatus === View.Profile;
    const worn = User.User().info.usedsuitid;
    // Among the suits, the one in view is kept, so a server message does not throw the player back
    // to the worn one. With no suit in view yet, the worn one is shown.
    this.carousel.show(isProfile ? worn : (this.carousel.suit?.id ?? worn), !isProfile);
    if (isProfile) this.refreshUser();
    else this.refreshSkin();
    this.showButtons();
    this.userGroup.visible = isProfile;
    this.skinGroup.visible = !isProfile;
    const group = isProfile ? this.userGroup : this.skinGroup;
    // The group is put back to its start before the tween, so that each redraw slides from 80 to
    // 119 and fades in from nothing.
    Object.assign(group, { y: 80, alpha: 0 });
    this.tween(group, { override: true }).to({ y: 119, alpha: 1 }, 200);
  }

  private refreshUser(): void {
    const { info, levelData } = User.User();
    this.userhead.SetHead(info.head);
    this.userhead.SetHeadFrame(info.headframe);
    this.nameTxt.text = info.name;
    this.levelTxt.text = String(info.level);
    this.vipTxt.text = String(info.vipLevel);
    this.powerTxt.text = String(info.power);
    this.guildNameTxt.text = Guild.getMyGuild()?.data.name || text("guild.noGuild");
    // Where the level has no expMax, -1 takes its place, and zero or less counts as the highest
    // level: "MAX" and a full bar. With exp 50 and expMax 200 the text is "50/200" and the bar 25
    // percent; more exp than expMax stays at 100.
    const { expMax = -1 } = levelData;
    this.expTxt.text = `${info.exp}/${expMax > 0 ? expMax : "MAX"}`;
    this.expImg.percentWidth = expMax > 0 ? Math.min(100, (100 * info.exp) / expMax) : 100;
  }

  private refreshSkin(): void {
    const { suit } = this.carousel;
    // The carousel may have no suit before the list arrives; the texts then stay as they are.
    if (!suit) return;
    const isWorn = suit.id === User.User().info.usedsuitid;
    this.skinNameTxt.text = suit.config?.suitName_l ?? "";
    this.dseTxt.runs = HTMLParser.parse(suit.config?.showLabel_l ?? "");
    this.lableTxt.text = text(suit.active ? "user.activate" : "user.notActivated");
    // An owned suit tells whether it is worn or merely owned; one not owned shows the configured
    // words of getLabel_l instead.
    if (suit.active) this.getLabel.text = text(isWorn ? "user.curSkin" : "user.owned");
    else this.getLabel.text = suit.config?.getLabel_l ?? "";
    this.showButtons();
  }

  private showButtons(): void {
    const isSuits = this.tabViewStatus === View.Suits;
    const { suit } = this.carousel;
    // Needs a suit that is active and not the one worn. With suit 3 worn, an active suit 5 gives
    // changeBtn; suit 3 itself, or an inactive suit 7, gives infoBtn. The two are never visible
    // together.
    const canWear = !!suit?.active && suit.id !== User.User().info.usedsuitid;
    this.skinBtn.visible = !isSuits;
    this.changeBtn.visible = isSuits && canWear;
    this.infoBtn.visible = isSuits && !canWear;
    for (const arrow of [this.leftBtn, this.rightBtn]) arrow.visible = isSuits;
    for (const shine of [this.light, this.particle1, this.particle2]) shine.visible = isSuits && !!suit?.active;
  }

  private wear(): void {
    send(MsgHead.DceSetRole, { type: SetRole.Suit, param: this.carousel.suit?.id }, ({ res }) => {
      floatError(res, MsgHead.DseSetRole, SetRole.Suit);
      // the player may have gone back before the answer
      if (this.tabViewStatus === View.Suits) this.changeView(View.Profile);
    });
  }
}
