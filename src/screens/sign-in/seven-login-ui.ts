import { registered, skinned } from "#engine";
import { CfgHead, type DseEverydayLoginOpt, MsgHead } from "#protocol";
import { EverydayLogin } from "#protocol/requests/welfare";
import { Drop } from "#rules";
import { Game, send } from "#runtime";
import { Dialog, fillCells, showGained } from "#uikit";
import { askEachDay } from "../each-day";

const LAST_DAY = 7;

/** The gift for coming back today, and the one that waits at the end of the week. It goes when the gift is taken. */
@registered("game.ui.activity.SevenLoginUI")
export class SevenLoginUI extends skinned(Dialog, "ui_continue_online") {
  private isRefused = false;

  constructor() {
    super();
    this.SetValues({ closeType: 0 });
  }

  override OnLoad(): void {
    super.OnLoad();
    this.isRefused = false;
    this.onTap(this.confirmBtn, this.claim);
    this.draw(0);
    this.listen(MsgHead.DseEverydayLoginOpt, this.answered);
    askEachDay(this, () => send(MsgHead.DceEverydayLoginOpt, { type: EverydayLogin.State }));
  }

  /** A tap beside it closes it only when there is nothing to take. */
  override onTouchBtnClose(): void {
    if (this.isRefused) super.onTouchBtnClose();
  }

  private answered({ res, type, day, droplist }: DseEverydayLoginOpt): void {
    if (!res && type === EverydayLogin.Claim) {
      showGained(droplist);
      this.Release();
      return;
    }
    this.isRefused = !!res;
    if (day) this.draw(day);
  }

  private draw(day: number): void {
    const gift = (id: number) =>
      Drop.getGiftDropItem(Game.ConfigData.getValue(CfgHead.continue_online_reward, id)?.giftId ?? 0);
    this.continueDays.source = day ? `assets/ui/continue_online/ui_continue_online_number${day}.png` : null;
    this.last.visible = day === LAST_DAY;
    this.normal.visible = !this.last.visible;
    fillCells([this.item0, this.item1, this.item2], gift(day));
    fillCells([this.last0, this.last1, this.last2], gift(LAST_DAY));
  }

  private claim(): void {
    send(MsgHead.DceEverydayLoginOpt, { type: EverydayLogin.Claim });
  }
}
