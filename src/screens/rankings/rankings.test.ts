/*
 * Runs the ranking panel in a test game with small config tables: each test opens a tab, hands it
 * server answers and looks at the labels, rows and cards that result. The requests sent are
 * compared too, since opening a tab has to ask for its board. Helpers make players whose numbers
 * follow from their place, and find out whose card a tap opens.
 */
import { beforeEach, expect, test } from "vitest";
import { type Component, type Label, type Node, registerClass } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { MsgHead } from "#protocol";
import { ChampionshipOpt } from "#protocol/requests/championship";
import { Board } from "#protocol/requests/rankings";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { type ItemGrid, Panel } from "#uikit";
import { openPanel, told } from "../testing";
import { RankPanel } from "./rank-panel";
import type { RankYanWuItem } from "./rank-yan-wu-panel";

/**
 * Also the uid of the fifth player that players() makes. The boards mark the own row by selfrank
 * and not by uid, so this row isn't marked when selfrank is 2.
 */
const OWN = "3000000004";
/**
 * Its last four digits give 2, the row of arena_stage_data set up below.
 */
const ROBOT = "100002";
// Gives the player card's name an empty panel, enough for cardOf to see whether it was opened and
// for whom.
registerClass("game.ui.user.OtherPlayerUI", class extends Panel {} as never);
let game: TestGame;

beforeEach(() => {
  // The values of a numeric enum include its names as well; the filter keeps just the numbers.
  const boards = Object.values(Board).filter((id): id is Board => typeof id === "number");
  // Type, Item and Count belong together by index: the first bracket brings 30 of one kind and 20
  // of another.
  const reward = { Type: [2, 4], Item: [0, 0] };
  game = createTestGame({
    rank_title: Object.fromEntries(boards.map((id) => [id, { id, resources: `rank_${id}` }])),
    arena_reward_data: {
      1: { id: 1, rankMin: 1, rankMax: 5, ...reward, Count: [30, 20] },
      2: { id: 2, rankMin: 5, rankMax: 9, Type: [2, 4, 4], Item: [0, 0, 0], Count: [3, 2, 1] },
    },
    arena_stage_data: { 2: { id: 2, level: 9, npcList: [5, 5, 5, 5, 5] } },
    npc_data: { 5: { id: 5, ShikiModelId: 70, Quality: 4 } },
    spirits_model: { 70: { id: 70, HalfLengthPhoto: "fox" } },
    err_code: { 6624: { ErrorWords_l: "not now" } },
  });
  // The power of 777 is what the power board must show for a player who isn't on its list.
  game.receive(MsgHead.DseUserInfo, { info: { uid: OWN, power: 777, level: 40 } });
  told();
});

/**
 * Numbers fall with the place, so each can be told from the others: rank 2 has level 49 and param
 * 999.
 */
const players = (count: number) =>
  Array.from({ length: count }, (_, i) => ({
    uid: String(3000000000 + i),
    name: `p${i}`,
    rank: i + 1,
    level: 50 - i,
    param: 1000 - i,
  }));

/** Whose card a tap opens. */
async function cardOf(part: Node): Promise<string | undefined> {
  game.stage.tap(part);
  await game.stage.wait(400);
  // The module can be had whether or not the tap opened it, so onStage is what decides.
  const card = Game.Module.GetModule("game.ui.user.OtherPlayerUI");
  const { onStage, userId } = card as unknown as { onStage: boolean; userId: string };
  // Closed again so that the next call doesn't find this card still on the stage; both fields are
  // read before that.
  card.Release();
  return onStage ? userId : undefined;
}

/** The board that is shown, with the parts that a test looks at. */
const boardOf = (panel: RankPanel) =>
  panel.groupContent.children[0] as unknown as Record<string, Label> & { list: { rows: Record<string, Label>[] } };

// Each board is tried with a listed player and with one who isn't on it. Only the power board has
// a number for the latter, and the level board must take level, 49, and not param, 999.
test.each([
  { board: Board.Tower, part: "doneLevel", selfrank: 2, rank: "2", value: "999" },
  { board: Board.Tower, part: "doneLevel", selfrank: 0, rank: "未上榜", value: "暂无成绩" },
  { board: Board.Power, part: "powerNumber", selfrank: 2, rank: "2", value: "999" },
  // further down than the list goes
  { board: Board.Power, part: "powerNumber", selfrank: 150, rank: "未上榜", value: "777" },
  { board: Board.Level, part: "levelNumberTxt", selfrank: 2, rank: "2", value: "49" },
  { board: Board.Level, part: "levelNumberTxt", selfrank: 0, rank: "未上榜", value: "暂无成绩" },
])("board $board tells place $selfrank as $rank with $value", ({ board, part, selfrank, rank, value }) => {
  const panel = openPanel(game, RankPanel, { panelType: [board] });
  // Opening the panel sends one request, for the wanted board and not for the arena as well.
  expect(game.sent()).toEqual([["DceRankList", { type: board }]]);
  game.receive(MsgHead.DseRankList, { type: board, ranklist: { ranklist: players(5), selfrank } });
  // a late answer of another board changes nothing
  game.receive(MsgHead.DseRankList, { type: Board.Arena, ranklist: { ranklist: players(1), selfrank: 1 } });
  const shown = boardOf(panel);
  expect([shown.myRank.text, shown[part].text, shown.list.rows.length]).toEqual([rank, value, 5]);
  // The second row is the marked one at selfrank 2; -1 means that no row is, as with 0 and with
  // 150.
  expect(shown.list.rows.map(({ me }) => me.visible).indexOf(true)).toBe(selfrank === 2 ? 1 : -1);
});

// Rank 5 lies in both brackets of the table, 1 to 5 and 5 to 9, and the second has to win: it
// brings 3 and has a third prize. Rank 4 gets the first bracket with 30 and only two prizes.
test.each([
  { selfrank: 5, rank: "5", reward: "3", third: true },
  { selfrank: 4, rank: "4", reward: "30", third: false },
  { selfrank: 0, rank: "未上榜", reward: "", third: false },
])("rank $selfrank of the arena brings '$reward'", ({ selfrank, rank, reward, third }) => {
  // Without a wanted tab the panel opens the arena.
  const panel = openPanel(game, RankPanel);
  expect(game.sent()).toEqual([["DceRankList", { type: Board.Arena }]]);
  game.receive(MsgHead.DseRankList, { type: Board.Arena, ranklist: { ranklist: players(6), selfrank } });
  const { myRank, number1, number3, haveReward, noReward } = boardOf(panel);
  expect([myRank.text, number1.text, number3.visible]).toEqual([rank, reward, third]);
  expect([haveReward.visible, noReward.visible]).toEqual([!!selfrank, !selfrank]);
});

test("computer opponents have their line-up from the tables, and nobody is offered for a look beside them", () => {
  const panel = openPanel(game, RankPanel);
  const [anna] = players(1);
  // Five skins but three advances, so three cells are filled. With no spirit levels given, each
  // shows the player's level, 50.
  const team = { ...anna, skins: [70, 71, 72, 73, 74], upgrade: [0, 1, 0], spiritslevel: [] };
  const rows = (ranklist: object[]) => {
    game.receive(MsgHead.DseRankList, { type: Board.Arena, ranklist: { ranklist, selfrank: 0 } });
    return (boardOf(panel).list.rows as unknown as RankYanWuItem[]).map((row) => {
      const cells: ItemGrid[] = [row.spirit1, row.spirit2, row.spirit3, row.spirit4, row.spirit5];
      return [row.profileBtn.visible, cells.map(({ level }) => level.text).join()];
    });
  };
  // One computer opponent hides the button in both rows. Its five spirits have level 9, from the
  // table and not from the answer.
  expect(rows([team, { uid: ROBOT, name: "bot", rank: 2 }])).toEqual([
    [false, "Lv.50,Lv.50,Lv.50,,"],
    [false, "Lv.9,Lv.9,Lv.9,Lv.9,Lv.9"],
  ]);
  // The same panel gets a list without it, and the button has to come back.
  expect(rows([team])).toEqual([[true, "Lv.50,Lv.50,Lv.50,,"]]);
});

// In the arena the first skin is 0, so the podium must go on to 70 to find a picture, and without
// a head the face is hidden. The tower sends a head but no spirit. Only the tower's stands open a
// card.
test.each([
  ["spirits, but of no face", Board.Arena, { skins: [0, 70] }, ["spirit", false], undefined],
  ["faces, but of no spirit", Board.Tower, { head: 101, headframe: 1 }, ["face", true], "3000000001"],
])("the first three stand there on a board that tells of %s", async (_what, board, fields, shown, card) => {
  const panel = openPanel(game, RankPanel, { panelType: [board] });
  const ranklist = players(3).map((one) => ({ ...one, ...fields }));
  game.receive(MsgHead.DseRankList, { type: board, ranklist: { ranklist, selfrank: 0 } });
  const { first, second } = boardOf(panel) as unknown as Record<"first" | "second", Component & SkinParts["rank_hero"]>;
  expect([first.state, first.heroHead.visible]).toEqual(shown);
  // The second stand is tapped, so a card that always showed the first player would be noticed.
  expect(await cardOf(second)).toBe(card);
  const [row] = boardOf(panel).list.rows as unknown as RankYanWuItem[];
  // only the arena's rows have a button for it
  if (board === Board.Arena)
    expect([await cardOf(row.spiritName), await cardOf(row.profileBtn)]).toEqual([undefined, "3000000000"]);
});

test("on the championship's board each head leads to whom it shows", async () => {
  const panel = openPanel(game, RankPanel, { panelType: [Board.Championship] });
  const starrank = { ranklist: players(3).map((one) => ({ ...one, star: 9 })), selfrank: 0 };
  game.receive(MsgHead.DseChamptionShipsOpt, { type: ChampionshipOpt.Stars, starrank });
  const { userhead1, userhead0, userhead2, list } = boardOf(panel);
  // The podium's heads in order of place, then two rows, one tapped on its head and one on its
  // button.
  const heads = [userhead1, userhead0, userhead2, list.rows[0].userhead, list.rows[1].chakan];
  const cards = [];
  // One after another, because all taps open the same card and cardOf closes it before the next.
  for (const head of heads) cards.push(await cardOf(head));
  expect(cards).toEqual([0, 1, 2, 0, 1].map((i) => players(3)[i].uid));
});

test("the championship's board comes with its answer, and its rows keep to that one", () => {
  const panel = openPanel(game, RankPanel, { panelType: [Board.Championship] });
  expect(game.sent()).toEqual([["DceChamptionShipsOpt", { type: ChampionshipOpt.Stars }]]);
  const board = boardOf(panel);
  game.receive(MsgHead.DseChamptionShipsOpt, { type: ChampionshipOpt.Stars, res: 6624 });
  // The refusal is told once, by the panel, and the page stays hidden.
  expect([told(), board.visible]).toEqual([["not now"], false]);
  const ranklist = players(3).map((one) => ({ ...one, star: 9, region: 2 }));
  const starrank = { ranklist, selfrank: 2, selfstar: 9 };
  game.receive(MsgHead.DseChamptionShipsOpt, { type: ChampionshipOpt.Stars, starrank });
  // as after each reconnection
  game.receive(MsgHead.DseChamptionShipsOpt, { type: ChampionshipOpt.Refresh });
  // The answer of another type carries no ranking; had the page taken it, the own rank would be
  // gone.
  expect([board.visible, board.rank.text, board.player0.text, board.server1.text]).toEqual([true, "2", "p0", "2镇"]);
  // The own row is the second, by selfrank; the background is on the odd ranks 1 and 3.
  expect(board.list.rows.map(({ me, bgcolor }) => [me.visible, bgcolor.visible])).toEqual([
    [false, true],
    [true, false],
    [false, true],
  ]);
  // Two players are too few for the podium, so it keeps its former first, p0, while the own place
  // is updated.
  game.receive(MsgHead.DseChamptionShipsOpt, {
    type: ChampionshipOpt.Stars,
    starrank: { ranklist: ranklist.slice(1), selfrank: 0 },
  });
  expect([board.player0.text, board.myrank.text]).toEqual(["p0", "未上榜"]);
});

test("a tap on the chosen tab asks again", () => {
  const panel = openPanel(game, RankPanel, { panelType: [Board.Power] });
  // Takes away the request from opening, so that the last check sees only those of the taps.
  game.sent();
  // The table has a row for each board in the order of their numbers, so a board's tab sits at its
  // number less one.
  game.stage.tap(panel.slidingGroup.rows[Board.Power - 1]);
  game.stage.tap(panel.slidingGroup.rows[Board.Level - 1]);
  expect(game.sent()).toEqual([
    ["DceRankList", { type: Board.Power }],
    ["DceRankList", { type: Board.Level }],
  ]);
});
