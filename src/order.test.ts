import { EventEmitter } from "node:events";
import { cpSync, mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { classByName, type Label, type Node, UIEvent } from "#engine";
import { BaseControl } from "#framework";
import { randomFrom } from "#local/fight/random";
import { allFeatures, type Feature } from "#local/game/feature";
import { GameServer } from "#local/game/game-server";
import { Saves } from "#local/game/saves";
import { refreshTables, rows } from "#local/game/tables";
import { World } from "#local/game/world";
import { features as files } from "#local/index";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, TestWebSocket } from "#runtime/testing/index";
import { useRealFiles } from "#scenes/testing";
import { TabPage } from "#uikit";
import { buildTables } from "../tools/tables/build";
import "#uikit/testing";

// without scenes: a fight takes its time, and the way back is another matter
import.meta.glob(["./{rules,screens}/**/*.ts", "!**/*.test.ts", "!**/testing.ts", "!**/testing/**"], { eager: true });

// The real client and the real server in one process. What a request changes may be told before its answer or after it:
// whoever taps the same reads the same in the end.

const TAPS = 10;
const FRAME = 34;
/** All motion has come to its end. */
const LONG = 5000;
const ACCOUNT = "oldtapper";
const NOON = new Date(2027, 2, 4, 12);
/** Whoever has all this is let in everywhere. */
const belongings = { setlevel: [60], setvip: [12], setguild: [8001, 1], setland: [1], settower: [60], settally: [30] };

const saves = mkdtempSync(join(tmpdir(), "order-"));
const townIn = (folder: string) => new World(allFeatures(files), new Saves(folder));
let tables: ReturnType<typeof buildTables>;
// one that is cut off on a busy machine would go on in the next ones
vi.setConfig({ testTimeout: 900_000 });

beforeAll(() => {
  refreshTables();
  tables = buildTables();
  for (const kind of ["log", "info", "warn", "error"] as const) vi.spyOn(console, kind).mockReturnValue();
  vi.setSystemTime(NOON);
  const world = townIn(join(saves, "start"));
  const commands: Required<Feature>["commands"] = Object.assign({}, ...world.features.map((one) => one.commands));
  const player = world.byAccount(ACCOUNT);
  for (const [name, numbers] of Object.entries(belongings)) commands[name](player, ...numbers);
  for (const { id } of rows("event_calendar")) commands.setevent(player, id, 7);
  world.keep(player);
  world.close();
});
afterAll(() => rmSync(saves, { recursive: true }));

const all = (node: Node): Node[] => (node.visible ? [node, ...(node.children as Node[]).flatMap(all)] : []);
const textsOf = (nodes: Node[]) => nodes.flatMap((node) => ("textWidth" in node && (node as Label).text) || []);
/** Without what floats by. */
const shown = () =>
  [Game.Layer.Scenelayout, Game.Layer.Uilayout, Game.Layer.AlertUilayout, Game.Layer.topLayout].flatMap(all);

interface Place {
  x: number;
  y: number;
  /** What it says, for whoever reads of a difference. */
  words: string;
}

/** Opens panels, taps this and that, or the same as last time, and tells what can be read after each tap. */
async function play(names: string[], isStateLate: boolean, taps: (Place | null)[], rest = 1400): Promise<string[][]> {
  cpSync(join(saves, "start"), join(saves, "play"), { recursive: true });
  const world = townIn(join(saves, "play"));
  // its clock stands still: news come with requests only
  vi.useFakeTimers();
  const server = new GameServer(world, vi.fn(), () => isStateLate);
  const { stage } = createTestGame(tables);
  vi.setSystemTime(NOON);
  useRealFiles();
  const waiting: Buffer[] = [];
  const send = (frame: Buffer) => waiting.push(frame);
  const wire = Object.assign(new EventEmitter(), { send, close() {}, OPEN: 1, readyState: 1 });
  server.welcome(wire as never);
  // the server's luck is the same however often the client draws meanwhile
  const [luck, chance, choice] = [1, 2, 3].map(randomFrom);
  const random = vi.spyOn(Math, "random").mockImplementation(chance);
  const tell = (frame: Uint8Array) => {
    if (new DataView(frame.buffer, frame.byteOffset).getUint16(2) === Number(MsgHead.DceBattleStart.id)) return;
    random.mockImplementation(luck);
    wire.emit("message", Buffer.from(frame));
    random.mockImplementation(chance);
  };
  /** Each message comes a while after the one before. */
  const pass = async (ms: number) => {
    for (let left = ms; left > 0 || waiting.length; left -= FRAME) {
      TestWebSocket.last.deliver(...waiting.splice(0, 1));
      await stage.wait(FRAME);
    }
  };
  TestWebSocket.last.send = tell;
  const login = Buffer.from(`  ul,${Saves.uidOf(ACCOUNT)},local`);
  login.writeUInt16BE(login.length - 2);
  tell(login);
  TestWebSocket.last.deliver(...waiting.splice(0));
  await stage.wait(FRAME);

  const read: string[][] = [];
  const tapped = new Set<string>();
  /** A place where something takes taps, best with words that weren't tapped yet. */
  const choose = () => {
    const places = shown().flatMap((node) => {
      if (!node.has?.(UIEvent.Tap)) return [];
      const { x, y } = node.localToGlobal(node.width / 2, node.height / 2);
      const isThere = x > 0 && y > 0 && x < stage.width && y < stage.height;
      return isThere && node.contains(stage.touchedAt(x, y)) ? [{ x, y, words: String(textsOf(all(node))) }] : [];
    });
    const fresh = places.filter(({ words }) => !tapped.has(words));
    const among = fresh.length ? fresh : places;
    const place = among[Math.floor(choice() * among.length)];
    if (place) tapped.add(place.words);
    return place;
  };
  for (const name of names) {
    const panel = Game.Module.GetModule(name as "game.ui.bagSystem.BagMain");
    for (let count = 0; count <= TAPS; count++) {
      const step = read.length;
      if (step === taps.length) taps.push((panel.onStage && choose()) || null);
      const place = taps[step];
      if (place) stage.tap(place.x, place.y);
      else panel.Load();
      await pass(rest);
      read.push([`${name} ${JSON.stringify(taps.slice(step - count, step + 1))}`, ...textsOf(shown())]);
      // some open only with what their openers give them
      if (!count && !panel.onStage) break;
    }
    for (const open of shown()) if (open instanceof BaseControl) open.Release();
  }
  server.close();
  world.close();
  rmSync(join(saves, "play"), { recursive: true });
  return read;
}

/** All panels that open by themselves, and no parts of others, by their features. */
function features(): [string, string[]][] {
  createTestGame();
  const groups: Record<string, string[]> = {};
  const classes = readFileSync("src/generated/classes.d.ts", "utf8");
  for (const name of new Set(classes.match(/(?<=")game\.(ui|scene\.world)\.[\w.]+(?=":)/g))) {
    const type = classByName(name);
    if (!(type?.prototype instanceof BaseControl) || type.prototype instanceof TabPage) continue;
    if ((new type() as { isSubPanel?: boolean }).isSubPanel) continue;
    const feature = name.split(".").slice(0, 3).join(".");
    groups[feature] = [...(groups[feature] ?? []), name];
  }
  return Object.entries(groups);
}

test.each(features())("%s reads the same whatever comes first", async (_feature, names) => {
  const taps: (Place | null)[] = [];
  let [late, early] = [await play(names, true, taps), await play(names, false, taps)];
  // something may still be moving, and the rules remember what was chosen the first time
  if (String(late) !== String(early)) late = await play(names, true, taps, LONG);
  if (String(late) !== String(early)) early = await play(names, false, taps, LONG);
  const step = late.findIndex((texts, i) => String(texts) !== String(early[i]));
  expect(late[step]).toEqual(early[step]);
});
