/*
 * Picks one config row, shows its picture and cleans up on release. The guide flag decides whether
 * the row is found by the player's level or by the wanted tab, and closing the panel clears that
 * flag, so the next opening goes by the tab again.
 */
import { registered, UIEvent } from "#engine";
import { Console, State, skinned } from "#framework";
import { CfgHead } from "#protocol";
import { User } from "#rules";
import { Game } from "#runtime";
import { levelGuide, TopDialog } from "#uikit";

/** Explains a feature by a picture: that of the wanted row, or of the new level while its guide runs. */
@registered("game.ui.user.CommonExplainPanel")
export class CommonExplainPanel extends skinned(TopDialog, "common_explain_pics") {
  constructor() {
    super();
    this.isSinglePanel = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnKnow, this.Release);
    // A new picture starts at its top, wherever the last one was scrolled to.
    this.listenTo(this.explain, UIEvent.Loaded, () => {
      this.picScroller.scrollV = 0;
    });
    // Registered before the lookup, so the guide ends even if no row is found.
    this.own(() => {
      levelGuide()?.Release();
      State.Guide.IsLevelGuide = false;
    });
    const [key, wanted] = State.Guide.IsLevelGuide
      ? (["Level", User.User().info.level] as const)
      : (["id", this.wantedTab] as const);
    const row = Game.ConfigData.getTableArray(CfgHead.newplayer_levelup).find((each) => each[key] === wanted);
    if (!row) {
      Console.error(`newplayer_levelup has no ${key} ${wanted}`);
      return;
    }
    const picture = `assets/icon/explain/${row.pic}.jpg`;
    this.explain.source = picture;
    // The image lets go of the picture before the loader removes it.
    this.own(() => {
      this.explain.source = "";
      Game.Loader.remove(picture);
    });
  }
}
