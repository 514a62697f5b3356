/*
 * Shows a place of the group, taken or vacant, and the prize row over a band of places. Both are
 * made to be filled repeatedly, so `show` sets the visible parts anew each time.
 */
import { Component, skinned } from "#framework";
import type { ChamptionShipsPlayer } from "#protocol";
import { Championship, Drop, User } from "#rules";
import { text } from "#runtime";
import { medalOf, showPrizes, toggle } from "#uikit";
import { showMember } from "./member-face";

/** A place of the group, and who stands there. */
export class MemberRow extends skinned(Component, "ui_champtionships_item") {
  ask: (uid: string) => void = () => {};
  private member: ChamptionShipsPlayer | undefined;

  constructor() {
    super();
    // Added once; it reads `member` at the tap, so a refilled row asks for whoever stands there
    // now.
    this.onTap(this.challenge, () => this.member && this.ask(this.member.uid));
  }

  show(place: number, member: ChamptionShipsPlayer | undefined, mayFight: boolean): void {
    this.member = member;
    // A vacant place takes its rank from the index, so index 4 shows 5. Ranks up to 3 get a
    // picture, later ones the number.
    const rank = member?.rank ?? place + 1;
    const isOwn = member?.uid === User.User().info.uid;
    this.state = isOwn ? "own" : member?.iswin ? "beaten" : "normal";
    this.rankMingCiImg.visible = rank <= 3;
    this.rankMingCiImg.source = medalOf(rank);
    this.rankIdTxt.visible = rank > 3;
    this.rankIdTxt.text = String(rank);
    this.someone.visible = !!member;
    this.Looking_for.visible = !member;
    this.me.visible = isOwn;
    // Nobody can challenge himself, a vacant place or a member already beaten.
    this.challenge.visible = !!member && mayFight && !isOwn && !member.iswin;
    if (!member) return;
    const { region, medal, isnew } = member;
    this.nametext.text = Championship.nameOf(member);
    toggle(this.new, !!isnew);
    this.server.text = region + text("jinbiaosai.sever");
    this.medal.text = String(medal);
    showMember(this.userhead, member);
  }
}

/** What the places below it bring. */
export class BandRow extends skinned(Component, "ui_champtionships_item1") {
  show(band: number, gift: number): void {
    this.jinsheng.visible = band === 0;
    this.jiangli.visible = band > 0;
    showPrizes(
      [
        [this.icon1, this.reward1],
        [this.icon2, this.reward2],
        [this.icon3, this.reward3],
      ],
      Drop.getGiftDropItem(gift),
    );
  }
}
