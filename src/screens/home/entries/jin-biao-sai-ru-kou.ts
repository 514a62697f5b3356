import { registered } from "#engine";
import { Config, platform, State } from "#framework";
import { MsgHead } from "#protocol";
import { send } from "#runtime";
import { Button } from "#uikit";
import { EntryStatus, MenuEntry } from "../entry";
import { MenuType } from "../menu-type";

/** The championship, while its season lasts. */
@registered("game.ui.mainFace.JinBiaoSaiRuKou")
export class JinBiaoSaiRuKou extends MenuEntry {
  constructor() {
    super(MenuType.JINBIAOSAI, "Left2Menu");
  }

  override OnLoad(): void {
    super.OnLoad();
    send(MsgHead.DceChamptionShipsOpt, { type: 2 });
  }

  override GetStatus(): EntryStatus {
    const isHidden = Config.IsAudit && platform.platformType === 2;
    return State.JinBiaoSai.isopen && !isHidden ? EntryStatus.Shown : EntryStatus.Hidden;
  }

  OnTouch(): void {
    Button.gotoPanel("game.ui.champtionships.ChamptionshipsJinBiaoMainUI");
  }
}
