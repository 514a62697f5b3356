import type { EarthPlayerData, MessageFields } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EarthOpt } from "#protocol/requests/world-map";
import { DropType } from "#rules/drop-type";
import { readLandPlan } from "../../../tools/land-plan";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import type { World } from "../../game/world";
import { pay, thing } from "../../own/things";
import { allGuilds, type Guild, guildOf, leaderOf, levelOf, mostMembers } from "../../people/guilds";
import { neighboursOf } from "../../people/neighbours";
import { card } from "../../people/people";

const STAY = 3;
/** Among the currencies. */
const ACTION_POWER = 8;
const DAY = 24 * 3600;
/** `Type` of items that shorten a march. */
const FASTER = 9;
const BOSSES = 26;
const HP = 10_000;

interface Beast {
  bossid: string;
  tblid: number;
  cityno: number;
  expiretime: string;
  maxhp: string;
  nowhp: string;
  attackrecords: { uid: string; attacknum: number }[];
  firstkillreward: boolean;
}
type March = MessageFields<EarthPlayerData> & { uid: string; targetcity: number; homecity: number };

const plan = readLandPlan();
const placeOf = (city: number) => ({ x: (city - 1) % plan.width, y: Math.floor((city - 1) / plan.width) });
const cityAt = (x: number, y: number) => y * plan.width + x + 1;
const isFree = (x: number, y: number) =>
  x >= 0 && y >= 0 && x < plan.width && y < plan.height && !plan.at(x, y).isBlocked;

/** The guilds' land: the same for all who look at it, and new with each start of the server. */
class Land {
  readonly bosses = new Map<number, Beast>();
  /** Where each guild's hall stands, by the guild's id. */
  readonly halls = new Map<string, number>();
  readonly marches = new Map<string, March>();
  readonly watchers = new Set<Player>();

  constructor(private readonly world: World) {
    for (const guild of allGuilds(world)) this.settle(guild);
    const kinds = rows("guild_world_boss");
    for (let i = 0; i < BOSSES; i++) this.enter(kinds[i % kinds.length].id, i);
  }

  settle({ id }: Guild): number {
    const known = this.halls.get(id);
    if (known) return known;
    const city = this.room(2, 3 + 11 * this.halls.size);
    this.halls.set(id, city);
    return city;
  }

  /** A free square of so many cells, the further on the larger the number. */
  private room(size: number, number: number): number {
    const count = plan.width * plan.height;
    const square = (city: number) => {
      const { x, y } = placeOf(city);
      return Array.from({ length: size * size }, (_, i) => [x + (i % size), y + Math.floor(i / size)] as const);
    };
    const taken = new Set(
      [...this.halls.values()].flatMap((city) => [0, 1, plan.width, plan.width + 1].map((step) => city + step)),
    );
    for (let tries = 0; tries < count; tries++) {
      // a step that shares no divisor with the number of cells comes by all of them
      const city = 1 + ((number * 397 + 820 + tries * 7) % count);
      if (
        square(city).every(
          ([x, y]) =>
            isFree(x, y) &&
            plan.at(x, y).ground === "meadow" &&
            !taken.has(cityAt(x, y)) &&
            !this.bosses.has(cityAt(x, y)),
        )
      )
        return city;
    }
    return refuse(Refusal.Failed);
  }

  private enter(tblid: number, number: number): void {
    const cityno = this.room(1, 5 + number);
    const hp = { maxhp: String(HP), nowhp: String(HP) };
    const expiretime = String(this.world.midnight() + DAY);
    const more = { attackrecords: [], firstkillreward: true };
    this.bosses.set(cityno, { bossid: String(1000 + number), tblid, cityno, expiretime, ...hp, ...more });
  }

  hallData(guild: Guild) {
    const { name, badge } = guild;
    const membermax = mostMembers(guild);
    const more = {
      chiefname: card(leaderOf(this.world, guild)).name,
      membernum: Object.keys(guild.members).length,
      membermax,
    };
    return { guildid: guild.id, name, badge, cityno: this.settle(guild), guildlevel: levelOf(guild), ...more };
  }

  tell: Player["send"] = (name, fields) => {
    for (const watcher of this.watchers) if (watcher.session) watcher.send(name, fields);
  };

  /** Sends somebody to a boss; the rest happens by itself. */
  march(person: Player, targetcity: number): void {
    const guild = guildOf(person) ?? refuse(Refusal.NotInGuild);
    if (this.marches.has(person.uid)) refuse(Refusal.Busy);
    const homecity = this.settle(guild);
    const [from, to] = [placeOf(homecity), placeOf(targetcity)];
    const way = Math.ceil(Math.hypot(from.x - to.x, from.y - to.y) * (row("guild_world_base", 1)?.time ?? 6));
    const start = this.world.now();
    const times = {
      starttime: String(start),
      attacktime: String(start + way),
      finishtime: String(start + 2 * way + STAY),
    };
    const march = {
      uid: person.uid,
      name: card(person).name,
      targetcity,
      homecity,
      isattack: false,
      logos: [],
      ...times,
    };
    this.follow(march);
  }

  private attack(march: March): void {
    march.isattack = true;
    const boss = this.bosses.get(march.targetcity);
    const dmgrate = boss ? 600 + Math.floor(Math.random() * 1500) : 0;
    this.tell("DseGuildBigEarthPlayerAttack", { uid: march.uid, attackcity: march.targetcity, dmgrate });
    if (!boss) return;
    const left = Math.max(0, Number(boss.nowhp) - dmgrate);
    boss.nowhp = String(left);
    if (left > 0) {
      this.tell("DseGuildBigEarthUpdateBoss", { updateboss: boss });
      return;
    }
    this.bosses.delete(boss.cityno);
    this.tell("DseGuildBigEarthDelBuilding", { type: 2, cityno: boss.cityno, bossdead: true });
  }

  private end({ uid }: March): void {
    this.marches.delete(uid);
    this.tell("DseGuildBigEarthDelPlayer", { uid });
  }

  /** Back at once, from wherever the march is. */
  recall({ uid }: Player): void {
    const march = this.marches.get(uid) ?? refuse(Refusal.ConditionMissing);
    const now = this.world.now();
    const spent = now - Number(march.starttime);
    const called = {
      ...march,
      starttime: String(now),
      attacktime: String(now),
      finishtime: String(now + spent),
      isattack: true,
    };
    this.follow(called);
  }

  /** Gets there sooner by so many seconds, and goes on from where it is: the times before that are moved along. */
  hurry({ uid }: Player, seconds: number): void {
    const march = this.marches.get(uid) ?? refuse(Refusal.ConditionMissing);
    const now = this.world.now();
    const [start, arrival, end] = [march.starttime, march.attacktime, march.finishtime].map(Number);
    const soon = (time: number) => Math.max(now + 1, time - seconds);
    /** When it would have set out from there at its new pace. */
    const since = (from: number, to: number, goal: number) =>
      Math.floor(now - ((now - from) / Math.max(1, to - now)) * (goal - now));
    const isBack = march.isattack;
    const goal = soon(isBack ? end : arrival);
    const times = isBack
      ? [start - 1, since(arrival, end, goal), goal]
      : [since(start, arrival, goal), goal, goal + end - arrival];
    const [starttime, attacktime, finishtime] = times.map(String);
    this.follow({ ...march, starttime, attacktime, finishtime });
  }

  /** Tells of a march's new times, and keeps them. */
  private follow(march: March): void {
    const { uid } = march;
    this.marches.set(uid, march);
    this.tell("DseGuildBigEarthUpdatePlayer", { playerdata: march });
    const at = (time: unknown, act: () => void) =>
      this.world.after(1000 * (Number(time) - this.world.now()), () => this.marches.get(uid) === march && act());
    if (!march.isattack) at(march.attacktime, () => this.attack(march));
    at(march.finishtime, () => this.end(march));
  }

  /** The neighbours hunt while somebody looks. */
  stir(): void {
    for (const player of this.watchers) if (!player.session) this.watchers.delete(player);
    if (!this.watchers.size) return;
    const idle = [...neighboursOf(this.world).values()]
      .map(({ player }) => player)
      .filter((one) => guildOf(one) && !this.marches.has(one.uid));
    const person = idle[Math.floor(Math.random() * idle.length)];
    const goals = [...this.bosses.keys()];
    if (person && goals.length) this.march(person, this.nearest(person, goals));
  }

  private nearest(person: Player, goals: number[]): number {
    const home = placeOf(this.settle(guildOf(person) as Guild));
    const way = (city: number) => Math.hypot(placeOf(city).x - home.x, placeOf(city).y - home.y);
    return goals.sort((a, b) => way(a) - way(b))[Math.floor(Math.random() * Math.min(5, goals.length))];
  }
}

const lands = new WeakMap<World, Land>();

function landOf(world: World): Land {
  const land = lands.get(world) ?? new Land(world);
  lands.set(world, land);
  return land;
}

export default {
  pass: ({ world }) => lands.get(world)?.stir(),
  on: {
    DceGuildBigEarthBossTypeData(player) {
      const kinds = new Set(rows("guild_world_boss").map(({ type }) => type));
      const bosstypelevelinfo = [...kinds].map((bosstype) => ({ bosstype, canbeatlevel: bosstype === 4 ? 0 : 2 }));
      player.send("DseGuildBigEarthBossTypeData", { bosstypelevelinfo });
    },
    DceGuildBigEarthData(player) {
      const land = landOf(player.world);
      const res = attempt(() => {
        land.settle(guildOf(player) ?? refuse(Refusal.NotInGuild));
        land.watchers.add(player);
      });
      const lists = res === 0 && {
        bosslist: [...land.bosses.values()],
        guildlist: allGuilds(player.world).map((guild) => land.hallData(guild)),
        playerlist: [...land.marches.values()],
        mydata: { apdeper: 0, speeddeper: 0 },
      };
      player.send("DseGuildBigEarthData", { res, ...lists });
    },
    DceGuildBigEarthOpt(player, { type, param, strparam }) {
      const land = landOf(player.world);
      const res = attempt(() => {
        if (type === EarthOpt.Leave) land.watchers.delete(player);
        else if (type === EarthOpt.Recall) land.recall(player);
        else if (type === EarthOpt.SpeedUp) {
          const whip = row("item", param);
          if (whip?.Type !== FASTER || !land.marches.has(player.uid)) refuse(Refusal.ConditionMissing);
          pay(player, [thing(DropType.Item, param)]);
          land.hurry(player, whip.RandomID ?? 0);
        } else if (type === EarthOpt.Attack) {
          const boss = land.bosses.get(param) ?? refuse(Refusal.ConditionMissing);
          if (land.marches.has(player.uid)) refuse(Refusal.Busy);
          pay(player, [thing(DropType.Currency, ACTION_POWER, row("guild_world_boss", boss.tblid)?.power)]);
          land.march(player, param);
        } else refuse(Refusal.NotOpen);
      });
      player.send("DseGuildBigEarthOpt", { res, type, param, strparam });
    },
  },
} satisfies Feature;
