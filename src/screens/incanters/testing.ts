/*
 * Builds a small game for tests of the incanter screens. createIncanterGame first lays down the
 * configuration tables and then feeds in server messages, as a running game would receive them. It
 * gives the player no incanters, so a test adds its own with ownIncanters. The tables refer to
 * each other by id, so a new row may need partners elsewhere.
 */
import { registerClass } from "#engine";
import { BaseControl } from "#framework";
import { type IncanterInfo, type MessageFields, MsgHead } from "#protocol";
import { byId, createTestGame, type TestGame } from "#runtime/testing/index";

/** For tests of the incanter screens: two suits of eight, and two spirits that stand at the first two places. */

export const [Fox, Wolf] = [7, 8];
const SUITS = [1, 2];
const TYPES = [1, 2, 3, 4, 5, 6, 7, 8];

// the tab of the incanters asks for the screen around it
registerClass("game.ui.spiritsSystem.SpiritsMain", class extends BaseControl {});

/**
 * Both spirits share model 70 and talent 1, which therefore need rows in the tables below.
 */
const spirit = (Name_l: string) => ({ Name_l, SpiritsModelId: 70, Talent: "1", Quality: "4", FateID: [] });

/**
 * Incanter ids are suit times 100 plus type: suit 2 and type 5 give 205, named "moon 5". Quality
 * is suit plus 1, so the suits use rows 2 and 3 of incanter_color. Type 2 alone has a levelMax
 * other than -1, for tests of that case.
 */
export function createIncanterGame(): TestGame {
  const game = createTestGame({
    spirits_data: { [Fox]: spirit("fox"), [Wolf]: spirit("wolf") },
    spirits_model: { 70: {} },
    talent: { 1: {} },
    spirit_collect_data: { 1: {} },
    incanter_data: byId(
      SUITS.flatMap((suit) =>
        TYPES.map((type) => ({
          id: suit * 100 + type,
          name_l: `${["", "dew", "moon"][suit]} ${type}`,
          incanterType: type,
          suit,
          quality: suit + 1,
          levelBuffId: 1,
          exp: 1,
        })),
      ),
    ),
    incanter_suit_data: byId(
      SUITS.map((id) => ({
        id,
        quality: id + 1,
        icon: "",
        suitName_l: ["", "dew", "moon"][id],
        showLabel_l: "",
        fourBuffType: 1,
        fourBuffNumber: 50 * id,
        eightBuffDes_l: "<font color='16277151'>a halo</font>",
      })),
    ),
    incanter_type: byId(
      TYPES.map((id) => ({
        id,
        levelMax: id === 2 ? 12 : -1,
        remouldType: 2,
        remouldValue: [150, 300],
        remouldCostPoint: [20, 40],
      })),
    ),
    incanter_color: { 2: { limitLevel: 1, startGroup: 2 }, 3: { limitLevel: 2, startGroup: 3 } },
    incanter_growup: { 2001: { startBuff_1: 10 }, 2002: { startBuff_1: 15 } },
    incanter_exp_data: { 1: { exp: [100] }, 2: { exp: [200] } },
    incanter_base: {
      1: { openlevel: [40, 40, 45, 50, 55, 60, 70, 80], costMoney: 60, costGold: [20, 80, 200], dropId: [1, 2] },
    },
    incanter_get_data: { 1: { id: 1, cost: 72, dropId: 1 }, 3: { id: 3, cost: 400, dropId: 2 } },
    buff_depict: { 1: { Type: 0, depict_l: "attack" }, 2: { Type: 1, depict_l: "attack" } },
    err_code: { 4: { ErrorWords_l: "not now" } },
  });
  // Level 45 reaches the first three openlevel values, 40, 40 and 45, but not the fourth, 50. The
  // 150 incanter_exp lies between the two exp values, 100 and 200.
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 }, currency: { incanter_exp: 150, incanter_remould: 10 } });
  // The spirits come before the formation, which names them by tid.
  game.receive(MsgHead.DseAllSpiritInfo, {
    soldiers: [
      { tid: Fox, skin: 70, incanterlimit: 3 },
      { tid: Wolf, skin: 70, incanterlimit: 3 },
    ],
  });
  game.receive(MsgHead.DseFormationInfo, {
    forms: [
      { pos: 1, tid: Fox },
      { pos: 2, tid: Wolf },
    ],
  });
  return game;
}

/** Their ids follow the order in which they are given, from "1". */
export function ownIncanters(game: TestGame, ...infos: MessageFields<IncanterInfo>[]): void {
  // Fields given by the test win over the defaults, since they are spread last: { tid: 101 } as
  // the second argument becomes oid "2" at level 1, while a level of its own is kept. A further
  // call counts from "1" again, so pieces meant to be owned together belong in one call.
  game.receive(MsgHead.DseAllIncanterInfo, {
    infos: infos.map((incanter, place) => ({ oid: String(place + 1), level: 1, ...incanter })),
  });
}
