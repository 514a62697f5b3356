/*
 * Offers rewards for tasks done on the platform and takes each icon away once its reward is given.
 * On load an entry asks the server how things stand; a touch opens a panel or starts the task,
 * whose callback sends the claim. Answers for the different kinds arrive as the same message, so
 * `hearReply` picks out its own by type, keeps it for the next load and passes it to `apply`. An
 * award, like an offer that is switched off, ends in `leave`.
 */
import { registered } from "#engine";
import { Config, PlatformType, platform } from "#framework";
import { type DsePlatActivity, MsgHead } from "#protocol";
import { floatText, Game, send } from "#runtime";
import { Button } from "#uikit";
import { EntryStatus, MenuEntry } from "../entry";
import { MenuType } from "../menu-type";

/** What the publisher's web edition adds to the others. */
interface PublisherEdition {
  mlxverify?(done: () => void): void;
  mlxsubscribe?(done: (result: number) => void): void;
  mlxDownWD?(done: () => void): void;
}

const QUERY = 1;
const CLAIM = 2;

/** A reward for something done at the publisher's. The icon is gone for good once the server has given it. */
abstract class PlatformEntry extends MenuEntry {
  private reply: DsePlatActivity | null = null;

  constructor(
    menuType: MenuType,
    private readonly kind: number,
    private readonly offer: keyof typeof Config.PlatformCfg,
    private readonly thanks: string,
  ) {
    super(menuType, "RightMenu");
    // not `listen`: the reward may also come while another scene is open
    Game.SocketC.Add(MsgHead.DsePlatActivity, this.hearReply, this);
  }

  override OnLoad(): void {
    // Checked here and not in the constructor because `leave` needs `mainFace`, which is set only
    // after construction. Returning before `super.OnLoad()` keeps the icon out of the column.
    if (!Config.PlatformCfg[this.offer]) {
      this.leave();
      return;
    }
    super.OnLoad();
    // An answer heard earlier, perhaps between two loads, is applied again; the server is asked
    // only while there is none.
    if (this.reply) this.apply(this.reply);
    else send(MsgHead.DcePlatActivity, { type: this.kind, param: QUERY });
  }

  protected edition(): PublisherEdition {
    // The cast checks nothing at run time. The methods are optional and called with `?.`, so on a
    // platform without one the touch has no effect.
    return platform as PublisherEdition;
  }

  protected claim(): void {
    send(MsgHead.DcePlatActivity, { type: this.kind, param: CLAIM });
  }

  private hearReply({ Body: reply }: { Body: DsePlatActivity }): void {
    if (reply.type !== this.kind) return;
    this.reply = reply;
    this.apply(reply);
  }

  private apply({ award, param }: DsePlatActivity): void {
    // Lowering the flag with the award makes a later `OnLoad` stop at its first check.
    Config.PlatformCfg[this.offer] = !award;
    this.status = award ? EntryStatus.Hidden : EntryStatus.Shown;
    if (!award) return;
    // An award with the query's param, 1, removes the icon silently; only one with the claim's, 2,
    // brings the thanks.
    if (param === CLAIM) floatText(this.thanks);
    this.leave();
  }

  private leave(): void {
    // The subscription wasn't made with `listen`, so `OnRelease` doesn't end it and it has to be
    // removed by hand.
    Game.SocketC.Remove(MsgHead.DsePlatActivity, this.hearReply, this);
    this.mainFace.unRegistFunc(this);
  }
}

@registered("game.ui.mainFace.platformActivity.CollectGiftIcon")
export class CollectGiftIcon extends PlatformEntry {
  constructor() {
    super(MenuType.COLLECT_REWARD, 1, "isSaveDesktop", "添加桌面成功，请前往邮箱领取奖励");
  }

  OnTouch(): void {
    const isMiniGame = platform.platformType === PlatformType.OtherMiniGame;
    Button.gotoPanel(isMiniGame ? "game.ui.activity.CollectGiftMainWX" : "game.ui.activity.CollectGiftMain");
  }
}

@registered("game.ui.mainFace.platformActivity.Subscribe")
export class Subscribe extends PlatformEntry {
  constructor() {
    super(MenuType.SUBSCRIBE, 2, "isOpenSubscribe", "关注成功，请前往邮箱领取奖励");
  }

  OnTouch(): void {
    this.edition().mlxsubscribe?.((result) => {
      // Any other result sends no claim, and the icon stays.
      if (result === 1) this.claim();
    });
  }
}

@registered("game.ui.mainFace.platformActivity.IdVerify")
export class IdVerify extends PlatformEntry {
  constructor() {
    super(MenuType.ID_VERIFY, 3, "isIdVerify", "实名认证成功，请前往邮箱领取奖励");
  }

  OnTouch(): void {
    this.edition().mlxverify?.(() => this.claim());
  }
}

@registered("game.ui.mainFace.platformActivity.WdDownload")
export class WdDownload extends PlatformEntry {
  constructor() {
    super(MenuType.WD_DOWNLOAD, 4, "isWdDownload", "微端下载成功，请前往邮箱领取奖励");
  }

  OnTouch(): void {
    this.edition().mlxDownWD?.(() => this.claim());
  }
}

@registered("game.ui.mainFace.platformActivity.Share")
export class Share extends PlatformEntry {
  constructor() {
    super(MenuType.DAILY_SHARE, 5, "isOpenShare", "分享成功，请前往邮箱领取奖励");
  }

  OnTouch(): void {
    Button.gotoPanel("game.ui.activity.DailyShareUI");
  }
}
