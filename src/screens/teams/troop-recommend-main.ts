/*
 * Lists recommended teams with the spirits the player owns of each, and a box for a complete one.
 * Loading draws at once from the tables and the owned spirits, then asks which boxes are open; an
 * answer without an error draws the whole list anew. A tap goes to useBox, which asks to open a
 * ready box and shows a preview of the gift otherwise.
 */
import { ItemRenderer, registered } from "#engine";
import { HTMLParser, Strings, skinned } from "#framework";
import { CfgHead, type DseCollectOpt, MsgHead, type TableRow } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { Drop, DropType, Spirits } from "#rules";
import { floatError, Game, send } from "#runtime";
import { BagManager, CommonTop, DropItemIcon, FullPanel, previewGift, TopCommonId } from "#uikit";
import { askIfRefused } from "../reward-row";
import { TroopRecommendIcon } from "./troop-recommend-icon";

/**
 * A team's box needs exactly this many different owned ids; the bar is measured against it as
 * well.
 */
const TEAM_SIZE = 7;
const OWNED = 0xf85e9f;

interface Team {
  row: TableRow<"troop_recommend_data">;
  /**
   * Ids out of row.spiritId that the player has, each counted once.
   */
  owned: Set<number>;
  box: "locked" | "ready" | "taken";
}

/** Teams that fight well together. Who knows all seven of one may open its box. */
@registered("game.ui.troopRecommend.TroopRecommendMain")
export class TroopRecommendMain extends skinned(FullPanel, "ui_troop_recommend_main") {
  /** The teams whose boxes are open, once the server has told. */
  private opened: readonly number[] | undefined;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.TROOP_RECOMMEND);
    // The flag is shared with the icon on the home screen, whose next draw hides the dot.
    TroopRecommendIcon.isNew = false;
    this.listRows(this.itemGroup, TeamRow, { boxImg: this.useBox });
    this.listen(MsgHead.DseCollectOpt, this.answered);
    this.draw();
    this.ask();
  }

  private ask(): void {
    send(MsgHead.DceCollectOpt, { type: CollectOpt.State });
  }

  private draw(): void {
    const { opened } = this;
    this.itemGroup.items = Game.ConfigData.getTableArray(CfgHead.troop_recommend_data).map((row): Team => {
      const owned = new Set(row.spiritId.filter((tid) => Spirits.getDseSingleSpiritInfoByTid(tid)));
      // Ownership comes before the opened list: an opened box turns locked again when one of the
      // seven is gone.
      if (!opened || owned.size !== TEAM_SIZE) return { row, owned, box: "locked" };
      return { row, owned, box: opened.includes(row.id) ? "taken" : "ready" };
    });
  }

  private useBox({ row, box }: Team): void {
    if (box === "ready") {
      send(MsgHead.DceCollectOpt, { type: CollectOpt.OpenBox, param: row.id }, askIfRefused(this, this.ask));
      return;
    }
    previewGift(row.rewardid, box === "taken");
  }

  private answered({ res, type, troop_id, reward }: DseCollectOpt): void {
    if (res) {
      floatError(res);
      return;
    }
    // the codex answers with the same message, and says nothing about the boxes
    if (type === CollectOpt.State || type === CollectOpt.OpenBox) this.opened = troop_id;
    this.draw();
    if (type === CollectOpt.OpenBox) BagManager.OpenMultipleRewards(Drop.getDropDataList(reward));
  }
}

class TeamRow extends skinned(ItemRenderer<Team>, "ui_troop_recommend_item") {
  override dataChanged(): void {
    const { row, owned, box } = this.data;
    this.titleTxt.runs = [
      { text: `${row.troopName_l}（` },
      { text: String(owned.size), color: OWNED },
      { text: `/${row.spiritId.length}）` },
    ];
    this.troopExplainTxt.text = row.troopLabel_l;
    // A renderer may get new data many times, so the old cells go first; otherwise the icons would
    // pile up.
    for (const cell of this.itemGroup.removeChildren()) cell.destroy();
    for (const tid of row.spiritId) {
      const cell = new DropItemIcon();
      cell.data = Drop.getDropItem(DropType.Spirit, tid);
      cell.grey = !owned.has(tid);
      this.itemGroup.addChild(cell);
    }
    // The two lines belong to the first two spirits of the team, by place.
    [row.center_l, row.Giftid_l].forEach((line, place) => {
      const { data, curQuality } = Spirits.getSpiritConfigData(row.spiritId[place]);
      const name = Strings.getColorHtmlStr(data.Name_l, Spirits.getSpiritNameColor(curQuality));
      this[place ? "centerSpiritTxt_1" : "centerSpiritTxt_0"].runs = HTMLParser.parse(`${name}：${line}`);
    });
    // Six owned of 7 fill about 85.7 percent.
    this.jindu.percentWidth = (100 * owned.size) / TEAM_SIZE;
    this.jinduTxt.text = `${owned.size}/${TEAM_SIZE}`;
    // Stars count from 0, so a getHard of 2 fills stars 0 and 1 and leaves three empty.
    for (const star of [0, 1, 2, 3, 4] as const) {
      this[`starImg_${star}`].source = `assets/common/star${row.getHard > star ? "" : "_empty"}.png`;
    }
    this.halo.visible = box === "ready";
    this.boxImg.source = `assets/ui/troop_recommend/ui_troop_recommend_box2_${box === "taken" ? 1 : 0}.png`;
    this.boxImg.grey = box === "locked";
  }
}
