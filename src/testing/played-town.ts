import { EventEmitter } from "node:events";
import { cpSync, mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { vi } from "vitest";
import {
  Button,
  classByName,
  classNameOf,
  ItemRenderer,
  type Label,
  List,
  type Node,
  TextInput,
  UIEvent,
} from "#engine";
import { BaseControl } from "#framework";
import { randomFrom } from "#local/fight/random";
import { allFeatures, type Feature } from "#local/game/feature";
import {
  type ClientMessage,
  clientMessage,
  readClientFrame,
  type ServerMessage,
  serverFrame,
} from "#local/game/frames";
import { GameServer } from "#local/game/game-server";
import type { Player } from "#local/game/player";
import { Saves } from "#local/game/saves";
import { refreshTables, row, rows } from "#local/game/tables";
import { World } from "#local/game/world";
import { features as files } from "#local/index";
import { awakenOf } from "#local/own/awaken";
import { codex } from "#local/own/collection";
import { equipmentOf } from "#local/own/equipment";
import { patrolOf } from "#local/own/patrol";
import { awaitPayment, openOrder } from "#local/own/payments";
import { spiritsOf } from "#local/own/spirits";
import { lastStage, stagesOf, todayOf } from "#local/own/stages";
import { shareGift } from "#local/people/guild-gifts";
import { type Guild, guildOf } from "#local/people/guilds";
import { IdByClassName, type MessageTypes, MsgHead, messageType } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { readRequest } from "#protocol/requests/kinds";
import { StageLine } from "#protocol/requests/stages";
import { DropType } from "#rules/drop-type";
import { DEV, Game } from "#runtime";
import { createTestGame, TestWebSocket } from "#runtime/testing/index";
import { useRealFiles } from "#scenes/testing";
import { ExpItem } from "#screens/spirits-growth/exp-item";
import { TabPage } from "#uikit";
import { buildTables } from "../../tools/tables/build";
import "#uikit/testing";

// without scenes: a fight takes its time, and the way back is another matter
import.meta.glob(["../{rules,screens}/**/*.ts", "!**/*.test.ts", "!**/testing.ts", "!**/testing/**"], { eager: true });

// For tests: the real client and the real server in one process, for a player who taps through all panels.

const FRAME = 34;
const ACCOUNT = "oldtapper";
const NOON = new Date(2027, 2, 4, 12);
/** Whoever has all this is let in everywhere. */
const belongings = { setlevel: [60], setvip: [12], setguild: [8001, 1], setland: [1], settower: [60] };

/** Which operation they answer is for nobody to read: it may be missing, or another number. */
const terse: Partial<Record<string, object>> = {
  DseGuildEarthBossWar: { type: 0 },
  DseGuildBigEarthChallengeOpt: { type: 0 },
  DseResourcesBack: { type: 0 },
  DseTonightTaskOpt: { type: 0 },
};

/** A server's message as another server may write it. */
function rewritten(frame: Buffer): Buffer {
  const name = IdByClassName(frame.readUInt16BE(4)) as ServerMessage;
  const fields = terse[name];
  return fields ? serverFrame(name, { ...messageType(name).decode(frame.subarray(6)), ...fields }) : frame;
}

const saves = mkdtempSync(join(tmpdir(), "town-"));
const townIn = (folder: string) => new World(allFeatures(files), new Saves(folder));
let tables: ReturnType<typeof buildTables>;

/** Gifts wait everywhere, and one stage has been fought as often as one may. */
function haveComeFar(player: Player): void {
  const { stars } = stagesOf(player);
  for (const id in stars) stars[id] = 3;
  const elite = lastStage(player, StageLine.Elite);
  todayOf(player).times[elite] = row("stage_special_data", elite)?.dayAtkCount ?? 0;
  for (const { id, type } of rows("awaken_new_data")) if (type === 1) awakenOf(player).stars[id] = 3;
  // the next steps of the first spirit are a reform, a breakthrough and the advance
  Object.assign(spiritsOf(player).list[0], { level: row("spirits_reform", 0)?.Level, breakthrough: 4 });
  const partners = spiritsOf(player).list.flatMap(({ tid }) => row("spirits_data", tid)?.FateID ?? []);
  codex(player).found.push(...partners.map((tid) => 10 * tid));
  // nobody wears it
  Object.assign(equipmentOf(player).pieces.at(-1) ?? {}, { enhanceLevel: 9, costgold: 4000 });
  Object.assign(patrolOf(player), { laps: 9, unclaimedLaps: 3, wins: 9, gifts: 50 });
}

/** The player's first day, which each visit begins with. */
export function foundTown(): void {
  refreshTables();
  tables = buildTables();
  for (const kind of ["log", "info", "warn", "error"] as const) vi.spyOn(console, kind).mockReturnValue();
  vi.setSystemTime(NOON);
  vi.spyOn(Math, "random").mockImplementation(randomFrom(1));
  const world = townIn(join(saves, "start"));
  const commands: Required<Feature>["commands"] = Object.assign({}, ...world.features.map((one) => one.commands));
  const player = world.byAccount(ACCOUNT);
  for (const [name, numbers] of Object.entries(belongings)) commands[name](player, ...numbers);
  for (const { id } of rows("item")) commands.adddrop(player, DropType.Item, id, 200);
  for (const { id } of rows("spirits_piece_data")) commands.adddrop(player, DropType.SpiritPiece, id, 50);
  for (const { id } of rows("guardian_data")) commands.adddrop(player, DropType.GuardianPiece, id, 50);
  for (const { id } of rows("guild_gift")) shareGift(player, guildOf(player) as Guild, id);
  for (const { id } of rows("event_calendar")) commands.setevent(player, id, 7);
  // since they have begun, and since this evening
  commands.sethour(player, 20);
  for (const { pass } of world.features) pass?.(player);
  commands.settally(player, 5000);
  commands.sethour(player, 12);
  commands.setfirst(player);
  for (const { id } of rows("recharge_data")) awaitPayment(player, openOrder(player, id) ?? "", 0);
  haveComeFar(player);
  world.keep(player);
  world.close();
}

export const leaveTown = (): void => rmSync(saves, { recursive: true });

/** Rows in the order of their items; nothing that the player writes himself. */
function childrenOf(node: Node): Node[] {
  if (node instanceof TextInput) return [];
  return node instanceof List ? node.rows : (node.children as Node[]);
}
const all = (node: Node): Node[] => (node.visible ? [node, ...childrenOf(node).flatMap(all)] : []);
export const textsOf = (node: Node): string[] =>
  all(node).flatMap((part) => ("textWidth" in part && (part as Label).text) || []);

/** Without what floats by. */
const shown = () =>
  [Game.Layer.Scenelayout, Game.Layer.Uilayout, Game.Layer.AlertUilayout, Game.Layer.topLayout].flatMap(all);

/** Lists listen to the first two, and the last one is held. */
const CONTROLS = [Button, ItemRenderer, ExpItem];
const hearsTaps = (node: Node): boolean => node.has?.(UIEvent.Tap);

export interface Place {
  x: number;
  y: number;
  /** What it says, for whoever reads of a difference. */
  words: string;
}

/** By the name that it has in its owner, and what it says but for numbers: the same for all rows of a list. */
export interface Control extends Place {
  name: string;
  panel: string;
}

function controlOf(node: Node, place: Place): Control {
  let owner = node.parent as Node | null;
  const isPart = (key: string) => key !== "parent" && owner?.[key as "name"] === (node as unknown);
  while (owner && !Object.keys(owner).some(isPart)) owner = owner.parent as Node | null;
  const part = owner ? `${classNameOf(owner)}.${Object.keys(owner).find(isPart)}` : classNameOf(node);
  const above: Node[] = [];
  for (let one: Node | null = node; one; one = one.parent as Node | null) above.push(one);
  // rows of the same kind on two tabs do different things
  const page = above.find((one) => one instanceof BaseControl) ?? node;
  const panel =
    above.find((one) => one instanceof BaseControl && !(one as { isSubPanel?: boolean }).isSubPanel) ?? page;
  const name = page === owner ? part : `${classNameOf(page)} ${part}`;
  // rows that show only a picture are told by their places
  const picture = node instanceof ItemRenderer ? String(node.itemIndex) : "";
  return { ...place, name, panel: classNameOf(panel), words: place.words.replace(/\d+/g, "#") || picture };
}

/** One visit. The server's clock stands still: news come with requests only. */
export class Visit {
  private readonly world: World;
  private readonly server: GameServer;
  private readonly stage;
  private readonly waiting: Buffer[] = [];
  private readonly tapped = new Set<string>();
  private chance = randomFrom(2);
  private readonly choice = randomFrom(3);
  private readonly random = vi.spyOn(Math, "random");
  /** The acts that have reached the server. */
  readonly acts: string[] = [];
  private socket: TestWebSocket | undefined;
  /** Answers stay on their way. */
  isHeld = false;

  constructor(isStateLate: boolean, hears: (name: ClientMessage) => void = () => {}) {
    cpSync(join(saves, "start"), join(saves, "play"), { recursive: true });
    this.world = townIn(join(saves, "play"));
    vi.useFakeTimers();
    this.server = new GameServer(this.world, hears, () => isStateLate);
    this.stage = createTestGame(tables).stage;
    vi.setSystemTime(NOON);
    useRealFiles();
    this.random.mockImplementation(this.chance);
  }

  async logIn(): Promise<void> {
    Game.SocketC.Close();
    DEV.isRCon = true;
    DEV.c2Server2UID(Saves.uidOf(ACCOUNT), "local", "game.test", "80");
    this.meet();
    TestWebSocket.last.deliver(...this.waiting.splice(0));
    await this.stage.wait(FRAME);
  }

  /** The client has asked for a connection, the first one or a new one. */
  private meet(): void {
    const socket = TestWebSocket.last;
    if (socket === this.socket) return;
    this.socket = socket;
    const wire = Object.assign(new EventEmitter(), {
      send: (frame: Buffer) => this.socket === socket && this.waiting.push(rewritten(frame)),
      close() {},
      OPEN: 1,
      readyState: 1,
    });
    this.server.welcome(wire as never);
    socket.send = (frame) => {
      this.note(Buffer.from(frame));
      if (new DataView(frame.buffer, frame.byteOffset).getUint16(2) === Number(MsgHead.DceBattleStart.id)) {
        this.waiting.push(serverFrame("DseBattleStart", { result: Refusal.Invalid }));
        return;
      }
      // the same request has the same luck, whatever came before
      this.random.mockImplementation(randomFrom(frame.reduce((sum, byte) => sum * 31 + byte, 7) % 1e9));
      wire.emit("message", Buffer.from(frame));
      this.random.mockImplementation(this.chance);
    };
    socket.open();
  }

  private note(frame: Buffer): void {
    const request = readClientFrame(frame);
    if ("line" in request) return;
    const { kind, operation } = readRequest(request.name, request.request);
    if (kind === "acts") this.acts.push(`${request.name} ${operation}`);
    if (request.name !== "DceCombineProto") return;
    const { proto_id, proto_list } = request.request as MessageTypes["DceCombineProto"];
    for (const [i, id] of proto_id.entries()) {
      const name = clientMessage(id);
      const one = readRequest(name, messageType(name).decode(proto_list[i]));
      if (one.kind === "acts") this.acts.push(`${name} ${one.operation}`);
    }
  }

  /** Each message comes a while after the one before. */
  async pass(ms: number): Promise<void> {
    for (let left = ms; left > 0 || (this.waiting.length && !this.isHeld); left -= FRAME) {
      if (!this.isHeld) TestWebSocket.last.deliver(...this.waiting.splice(0, 1));
      await this.stage.wait(FRAME);
    }
  }

  /** The line drops with all that is on its way; then the client finds back. */
  async drop(): Promise<void> {
    this.waiting.splice(0);
    TestWebSocket.last.close();
    await this.stage.wait(2500);
    this.meet();
    await this.pass(2000);
  }

  /** Whatever takes taps. */
  private places<P extends Place>(read: (node: Node, place: Place) => P, isControl = hearsTaps): P[] {
    const { stage } = this;
    return shown().flatMap((node) => {
      if (!isControl(node)) return [];
      const { x, y } = node.localToGlobal(node.width / 2, node.height / 2);
      const isThere = x > 0 && y > 0 && x < stage.width && y < stage.height;
      return isThere && node.contains(stage.touchedAt(x, y))
        ? [read(node, { x, y, words: String(textsOf(node)) })]
        : [];
    });
  }

  controls(): Control[] {
    return this.places(controlOf, (node) => CONTROLS.some((Control) => node instanceof Control) || hearsTaps(node));
  }

  /** A place where something takes taps, best with words that weren't tapped yet. */
  choose(): Place | undefined {
    const places = this.places((_, place) => place);
    const fresh = places.filter(({ words }) => !this.tapped.has(words));
    const among = fresh.length ? fresh : places;
    const place = among[Math.floor(this.choice() * among.length)];
    if (place) this.tapped.add(place.words);
    return place;
  }

  tap({ x, y }: Place): void {
    for (const field of shown()) if (field instanceof TextInput && field.editable) field.text ||= "灯火";
    this.stage.tap(x, y);
  }

  /** It is noon, and stays so for the server; the client's luck begins anew. */
  begin(): void {
    const time = Number(NOON) / 1000 + 30;
    this.world.now = () => time;
    // nor does anybody else do anything
    this.world.after = () => {};
    this.chance = randomFrom(2);
    this.random.mockImplementation(this.chance);
    // a clock that is less than a second off isn't set
    for (const told of [time - 60, time + 5]) TestWebSocket.last.deliver(serverFrame("DseHeartbeat", { time: told }));
  }

  read(): string[] {
    return shown().flatMap((node) => ("textWidth" in node && (node as Label).text) || []);
  }

  closeAll(): void {
    // a story lies there, too
    const tips = all(Game.Layer.TipLayout);
    for (const open of [...shown(), ...tips]) if (open instanceof BaseControl) open.Release();
  }

  end(): void {
    this.server.close();
    this.world.close();
    rmSync(join(saves, "play"), { recursive: true });
  }
}

/** All panels that open by themselves, and no parts of others, by their features. */
export function panelsByFeature(): [string, string[]][] {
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
