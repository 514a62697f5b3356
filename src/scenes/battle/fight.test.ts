import { existsSync, readFileSync } from "node:fs";
import { beforeAll, expect, test, vi } from "vitest";
import { Armature, Texture } from "#engine";
import { Load, ObjectState, Scenes } from "#framework";
import { Fight, type Team } from "#local/fight/fight";
import { recordOfFight } from "#local/fight/record";
import { opponents } from "#local/fight/teams";
import { refreshTables, rows } from "#local/game/tables";
import { MsgHead } from "#protocol";
import { createTestGame } from "#runtime/testing/index";
import "#uikit/testing";
import "#rules";
import { BattleScenes } from "./battle-scenes";

const tables = [
  "npc_data",
  "spirits_model",
  "skill_data",
  "skill_cartoon",
  "npc_name",
  "first_battle_dialog",
  "buff_battle_event",
  "err_code",
] as const;
const files = new Map<string, unknown>();

/** Real skeletons, no pictures: everything is there at once. */
function readFile(name: string): unknown {
  if (!files.has(name)) {
    const path = `build/resource/${name}`;
    const isThere = existsSync(path);
    const data = name.endsWith(".json") && isThere ? JSON.parse(readFileSync(path, "utf8")) : isThere && Texture.WHITE;
    files.set(name, data || null);
  }
  return files.get(name);
}

beforeAll(refreshTables);

function team(number: number, rate = 10000): Team {
  const ids = rows("npc_data").map(({ id }) => id);
  const npcList = [0, 1, 2, 3, 4, 5].map((i) => ids[(number * 7 + i * 11) % ids.length]);
  return opponents({ npcList, npcLevel: 30, npcRate: rate });
}

const settle = () => new Promise((resolve) => setImmediate(resolve));

test("every fight comes to its end", async () => {
  const game = createTestGame(
    Object.fromEntries(
      tables.map((name) => [name, Object.fromEntries(rows(name).map((row) => [(row as { id: number }).id, row]))]),
    ),
  );
  // plain functions: spies would remember all that they were given
  Object.assign(Load.Ins(), {
    getRes: readFile,
    load(_names: string[], callback: () => void, owner: unknown) {
      callback.call(owner);
      return 0;
    },
  });
  // nobody sees the figures move
  Armature.prototype.show = () => {};
  BattleScenes.PLAYFRAMES = 6;
  const home = vi.spyOn(Scenes, "openMainScene").mockReturnValue();
  vi.spyOn(console, "warn").mockReturnValue();
  for (let n = 0; n < 6; n++) {
    const name = { battleid: String(n), battletype: 7 };
    const fight = new Fight(team(n), team(n + 30), n);
    fight.finish();
    const battleinfo = recordOfFight(fight, { uid: "1" }, { uid: "2" }, name);
    home.mockClear();
    game.receive(MsgHead.DseBattleStart, { battleinfo });
    let ticks = 0;
    for (; !home.mock.calls.length && ticks < 60 * 600; ticks++) {
      game.stage.step();
      await settle();
    }
    expect(home.mock.calls.length, `fight ${n}`).toBe(1);
    expect(Scenes.getCurScene()?.State).toBe(ObjectState.Ready);
  }
}, 120_000);
