import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseRankList, MsgHead, type RankPlayer } from "#protocol";
import { Board } from "#protocol/requests/rankings";
import { Drop, DropType, isRobot } from "#rules";
import { Game, openPanel, send, text } from "#runtime";
import { bracketDrops, bracketOf, openCard, showPlace, showPrizes } from "#uikit";
import { BoardPage } from "./board-page";

interface Fighter extends RankPlayer {
  isOwn: boolean;
  hasCard: boolean;
}

/** The arena's board, with the line-ups and what the player's rank brings. */
@registered("game.ui.rank.RankYanWuPanel")
export class RankYanWuPanel extends skinned(BoardPage, "ui_rank_arena") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, RankYanWuItem, { profileBtn: ({ uid }) => openCard(uid) });
    this.list.items = [];
    this.haveReward.visible = this.noReward.visible = false;
    this.onTap(this.btnShop, () => openPanel("game.ui.shop.ShopPanelUI", { panelType: [3] }));
    this.listen(MsgHead.DseRankList, this.answered);
    send(MsgHead.DceRankList, { type: Board.Arena });
  }

  private answered({ type, ranklist }: DseRankList): void {
    if (type !== Board.Arena) return;
    const { ranklist: all = [], selfrank = 0 } = ranklist ?? {};
    this.list.items = all.map((one): Fighter => ({ ...one, isOwn: one.rank === selfrank, hasCard: !isRobot(one.uid) }));
    this.arenaList.scrollV = 0;
    this.myRank.text = selfrank ? String(selfrank) : text("rank.noNameOnList");
    const bracket = bracketOf(selfrank);
    this.haveReward.visible = !!bracket;
    this.noReward.visible = !bracket;
    showPrizes(
      [
        [this.icon1, this.number1],
        [this.icon2, this.number2],
        [this.icon3, this.number3],
      ],
      bracket ? bracketDrops(bracket) : [],
    );
    this.showHeroes(all.slice(0, 3).map((hero) => ({ ...hero, model: hero.bestskin, value: String(hero.param) })));
  }
}

@registered("game.ui.rank.RankYanWuItem")
export class RankYanWuItem extends skinned(ItemRenderer<Fighter>, "ui_rank_list") {
  override dataChanged(): void {
    const { rank, name, param, isOwn, hasCard } = this.data;
    showPlace(this, rank);
    this.spiritName.text = name;
    this.power.text = String(param);
    this.me.visible = isOwn;
    this.profileBtn.visible = hasCard;
    const team = isRobot(this.data.uid) ? robotTeam(this.data.uid) : playerTeam(this.data);
    for (const [place, cell] of [this.spirit1, this.spirit2, this.spirit3, this.spirit4, this.spirit5].entries()) {
      const [model, level] = team[place] ?? [0];
      cell.SetData(model ? Drop.getDropItem(DropType.SpiritModel, model, level) : null);
    }
  }
}

/** Models and levels in the order of the line-up. */
type Team = [model: number, level: number][];

function robotTeam(uid: string): Team {
  const { npcList = [], level = 0 } = Game.ConfigData.getValue(CfgHead.arena_stage_data, Number(uid) % 10000) ?? {};
  return npcList.map((npc) => [Game.ConfigData.getValue(CfgHead.npc_data, npc)?.ShikiModelId ?? 0, level]);
}

const playerTeam = ({ skins, spiritslevel, level }: RankPlayer): Team =>
  skins.map((model, place) => [model, spiritslevel[place] ?? level]);
