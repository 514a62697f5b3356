/*
 * Shows the arena's ranking with five spirits per fighter, the podium, and the prizes of the
 * bracket that the player's rank falls in. An answer for the arena refills all of it at once.
 * Line-ups come from two sources, the config tables for computer opponents and the answer itself
 * for people, and are brought to one form before rows and podium use them.
 */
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
  hasProfileBtn: boolean;
}

/** The arena's board, with the line-ups and what the player's rank brings. */
@registered("game.ui.rank.RankYanWuPanel")
export class RankYanWuPanel extends skinned(BoardPage, "ui_rank_arena") {
  private ranked: readonly RankPlayer[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, RankYanWuItem, { profileBtn: ({ uid }) => openCard(uid) });
    this.list.items = [];
    // Both stay hidden until an answer tells which of the two applies.
    this.haveReward.visible = this.noReward.visible = false;
    this.onTap(this.btnShop, () => openPanel("game.ui.shop.ShopPanelUI", { panelType: [3] }));
    this.listen(MsgHead.DseRankList, this.answered);
    send(MsgHead.DceRankList, { type: Board.Arena });
  }

  /** Only a ladder without computer opponents offers to look at people. */
  getIsShowProfileBtn(): boolean {
    // One computer opponent is enough to hide the button in all rows; an empty list leaves it on.
    return !this.ranked.some(({ uid }) => isRobot(uid));
  }

  private answered({ type, ranklist }: DseRankList): void {
    if (type !== Board.Arena) return;
    const { ranklist: all = [], selfrank = 0 } = ranklist ?? {};
    this.ranked = all;
    // Reads this.ranked, so the new list has to be stored before this call.
    const hasProfileBtn = this.getIsShowProfileBtn();
    this.list.items = all.map((one): Fighter => ({ ...one, isOwn: one.rank === selfrank, hasProfileBtn }));
    this.arenaList.scrollV = 0;
    this.myRank.text = selfrank ? String(selfrank) : text("rank.noNameOnList");
    const bracket = bracketOf(selfrank);
    this.haveReward.visible = !!bracket;
    this.noReward.visible = !bracket;
    // Without a bracket an empty list is passed, so prizes of an earlier answer don't stay in the
    // slots.
    showPrizes(
      [
        [this.icon1, this.number1],
        [this.icon2, this.number2],
        [this.icon3, this.number3],
      ],
      bracket ? bracketDrops(bracket) : [],
    );
    this.showHeroes(all.slice(0, 3).map((hero) => ({ ...hero, model: leaderOf(hero), value: String(hero.param) })));
  }
}

@registered("game.ui.rank.RankYanWuItem")
export class RankYanWuItem extends skinned(ItemRenderer<Fighter>, "ui_rank_list") {
  override dataChanged(): void {
    const { rank, name, param, isOwn, hasProfileBtn } = this.data;
    showPlace(this, rank);
    this.spiritName.text = name;
    this.power.text = String(param);
    this.me.visible = isOwn;
    this.profileBtn.visible = hasProfileBtn;
    const team = teamOf(this.data);
    // All five cells are set each time; a place without a spirit gets null.
    for (const [place, cell] of [this.spirit1, this.spirit2, this.spirit3, this.spirit4, this.spirit5].entries())
      cell.SetData(team[place] ? spiritDrop(team[place]) : null);
  }
}

interface TeamSpirit {
  model: number;
  level: number;
  /** That of the spirit itself, if it isn't set. */
  quality?: number;
}

function spiritDrop({ model, level, quality }: TeamSpirit): Drop.DropDescriptor | null {
  // Model 0 marks an empty place in a line-up.
  if (!model) return null;
  const drop = Drop.getDropItem(DropType.SpiritModel, model, level);
  // A given quality replaces only the frame and background pictures; the rest of the drop stays as
  // the tables have it.
  if (!quality) return drop;
  return {
    ...drop,
    qualityUrl: `assets/frames/item_frame_${quality}.png`,
    iconBgUrl: `assets/frames/item_${quality}.png`,
  };
}

const teamOf = (player: RankPlayer) => (isRobot(player.uid) ? robotTeam(player.uid) : playerTeam(player));
/** Who stands for a team. */
const leaderOf = (player: RankPlayer) => player.bestskin || teamOf(player).find(({ model }) => model)?.model;

function robotTeam(uid: string): TeamSpirit[] {
  // The last four digits of a computer opponent's uid are its row in the table: "100002" leads to
  // row 2. An unknown row gives an empty team.
  const { npcList = [], level = 0 } = Game.ConfigData.getValue(CfgHead.arena_stage_data, Number(uid) % 10000) ?? {};
  return npcList.map((id) => {
    const npc = Game.ConfigData.getValue(CfgHead.npc_data, id);
    // An unknown npc becomes model 0, so its cell stays empty and leaderOf passes it over.
    return { model: npc?.ShikiModelId ?? 0, level, quality: npc?.Quality };
  });
}

/** As many as the list of their advances names, or all. */
const playerTeam = ({ skins, spiritslevel, level, upgrade }: RankPlayer): TeamSpirit[] =>
  skins.slice(0, upgrade.length || skins.length).map((model, place) => {
    // The spirit's own quality is the base, 1 if it has none, and each advance adds one step:
    // quality 3 with an advance of 1 is framed as 4.
    const quality = Drop.getDropItem(DropType.SpiritModel, model).quality ?? 1;
    // Without a level of its own a spirit shows the player's level.
    return { model, level: spiritslevel[place] ?? level, quality: quality + (upgrade[place] ?? 0) };
  });
