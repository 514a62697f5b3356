import { registered } from "#engine";
import { Config, PlatformType, platform } from "#framework";
import { MsgHead } from "#protocol";
import { ChampionshipOpt } from "#protocol/requests/championship";
import { Championship } from "#rules";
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
    send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.Refresh });
  }

  override GetStatus(): EntryStatus {
    const isHidden = Config.IsAudit && platform.platformType === PlatformType.OtherMiniGame;
    return Championship.season.isopen && !isHidden ? EntryStatus.Shown : EntryStatus.Hidden;
  }

  OnTouch(): void {
    Button.gotoPanel("game.ui.champtionships.ChamptionshipsJinBiaoMainUI");
  }
}
