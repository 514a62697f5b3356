import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { PlatActivity, PlatActivityOpt } from "#protocol/requests/welfare";
import { GameMessage, send } from "#runtime";
import { Dialog } from "#uikit";

/** The same where only the runtime's own menu can do it: the server is told when the player leaves for it. */
@registered("game.ui.activity.CollectGiftMainWX")
export class CollectGiftMainWX extends skinned(Dialog, "ui_collect_wechat") {
  override OnLoad(): void {
    super.OnLoad();
    this.listen(GameMessage.MinimizationEvent, () =>
      send(MsgHead.DcePlatActivity, { type: PlatActivity.RealName, param: PlatActivityOpt.State }),
    );
  }
}
