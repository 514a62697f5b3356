import { type Group, type Node, registered, Shape } from "#engine";
import { Config, Dates } from "#framework";
import {
  CfgHead,
  type DseGuildBigEarthData,
  type EarthBossData,
  type EarthGuildData,
  type EarthPlayerData,
  MsgHead,
} from "#protocol";
import { EarthThing } from "#protocol/requests/world-map";
import { floatText, Game, keepWhenRefused, onMessage, text } from "#runtime";
import { User } from "../player/record";
import { eighthOf, Grid, type Place } from "./grid";
import { isAttacking, March } from "./march";

/** Whose march comes for a boss, from the least to the most important one. */
export enum Attacker {
  None,
  Stranger,
  Guild,
  Own,
}

const NOBODY: readonly March[] = [];

/** What the server says of the guild map: who lives where and who is on the way. */
@registered("game.scene.world.WorldModel")
export class Territory {
  grid = new Grid(0, 0, 1, 1);
  /** Whether nothing grows or stands in a city by nature. */
  isOpen = (_city: number) => true;
  /** By their city. */
  readonly bosses = new Map<number, EarthBossData>();
  readonly halls = new Map<number, EarthGuildData>();
  /** In the order in which they came. */
  readonly marches = new Map<string, March>();
  /** While the lesson plays, the server isn't heard. */
  isLesson = false;
  /** Who comes for whom, in the order in which they set out. */
  private readonly attackers = new Map<number, March[]>();

  /** A red point for whoever develops the map: here is what a part of it is placed by. */
  static DrawFocus(view: Group, x: number, y: number): Node | undefined {
    if (!Config.IsDebug) return undefined;
    // no finger meets it
    const mark = Object.assign(new Shape(), { x: x - 2, y: y - 2, measurable: false });
    mark.rect(0, 0, 4, 4);
    mark.fill(0xff0000);
    return view.addChild(mark);
  }

  /** The city of the own guild's hall. */
  get home(): number | undefined {
    const id = Game.GameData.getValue(MsgHead.DseGuildData)?.id;
    for (const { guildid, cityno } of this.halls.values()) if (guildid === id) return cityno;
    return undefined;
  }

  get own(): March | undefined {
    return this.marches.get(User().info.uid);
  }

  /** The hall that covers a cell. */
  hallOn(city: number): EarthGuildData | undefined {
    const { halls } = this;
    const above = city - this.grid.width;
    const hall = halls.get(city) ?? halls.get(above);
    const isFirstOfRow = (city - 1) % this.grid.width === 0;
    return hall || isFirstOfRow ? hall : (halls.get(city - 1) ?? halls.get(above - 1));
  }

  isFree(place: Place): boolean {
    const city = this.grid.cityAt(place);
    return this.grid.has(place) && this.isOpen(city) && !this.bosses.has(city) && !this.hallOn(city);
  }

  place(record: EarthBossData | EarthGuildData): void {
    if ("bossid" in record) this.bosses.set(record.cityno, record);
    else this.halls.set(record.cityno, record);
  }

  march(record: EarthPlayerData): March | undefined {
    if (!record.targetcity) return undefined;
    const known = this.marches.get(record.uid);
    known?.update(record, Dates.GetServerAccurateTime());
    const others = known && this.attackers.get(known.comesFor);
    if (others) this.attackers.set(known.comesFor, [...others]);
    const march = known ?? new March(record, this);
    march.guild = this.halls.get(march.home)?.name ?? march.guild;
    this.marches.set(record.uid, march);
    return march;
  }

  endMarch(uid: string): void {
    const march = this.marches.get(uid);
    if (march) this.comeFor(0, march);
    this.marches.delete(uid);
  }

  /** With each frame: where the marches are, and whom they come for. */
  advance(now: number): void {
    const isOnMap = (city: number) => this.grid.has(this.grid.placeOfCity(city));
    for (const march of this.marches.values()) {
      // whose hall is gone stays where he was
      if (!isOnMap(march.home) || !isOnMap(march.target)) continue;
      march.moment = march.at(now);
      this.comeFor(isAttacking(march.moment.state) ? march.target : 0, march);
    }
  }

  private comeFor(city: number, march: March): void {
    if (march.comesFor === city) return;
    const before = this.attackers.get(march.comesFor)?.filter((one) => one !== march);
    if (before?.length) this.attackers.set(march.comesFor, before);
    else this.attackers.delete(march.comesFor);
    march.comesFor = city;
    if (city) this.attackers.set(city, [...(this.attackers.get(city) ?? []), march]);
  }

  /** Who is on the way to a city or fights there: another list with each change. */
  attackersOf(city: number): readonly March[] {
    return this.attackers.get(city) ?? NOBODY;
  }

  /** For each side of a boss, from the top and clockwise, the most important one who comes from there. */
  sidesOf(city: number): Attacker[] {
    const sides = Array<Attacker>(8).fill(Attacker.None);
    const to = this.grid.pointOf(this.grid.placeOfCity(city));
    for (const march of this.attackersOf(city)) {
      const side = eighthOf(to, this.grid.pointOf(this.grid.placeOfCity(march.home)));
      sides[side] = Math.max(sides[side], this.kindOf(march));
    }
    return sides;
  }

  private kindOf(march: March): Attacker {
    if (march === this.own) return Attacker.Own;
    return march.home === this.home ? Attacker.Guild : Attacker.Stranger;
  }

  /** Where a march stands while it fights: the first before the boss, the others in rows beside it. */
  stepAside(march: March): Place {
    const row = Game.ConfigData.getValue(CfgHead.guild_world_base, 1);
    const place = this.attackersOf(march.target).indexOf(march);
    if (!row || place < 0) return { x: 0, y: 0 };
    const [line, k] = [Math.floor(place / row.newline), place % row.newline];
    return { x: line * row.line_spacing, y: Math.floor((k + 1) / 2) * (k % 2 ? 1 : -1) * row.same_line_spacing };
  }

  /** Seconds from the own hall to a city. */
  travelTime(city: number): number {
    if (!this.home) return 0;
    const [from, to] = [this.home, city].map((one) => this.grid.placeOfCity(one));
    const pace = Game.ConfigData.getValue(CfgHead.guild_world_base, 1)?.time ?? 0;
    const bonus = Game.GameData.getValue(MsgHead.DseGuildBigEarthData)?.mydata?.speeddeper ?? 0;
    return (Math.hypot(from.x - to.x, from.y - to.y) * pace * Math.max(10000 - bonus, 0)) / 10000;
  }

  canBeat(type: number, level: number): boolean {
    if (this.isLesson) return true;
    const levels = Game.GameData.getValue(MsgHead.DseGuildBigEarthBossTypeData)?.bosstypelevelinfo;
    return (levels?.find(({ bosstype }) => bosstype === type)?.canbeatlevel ?? 0) >= level;
  }

  /** Another beast of a kind: of the highest level that may be attacked, the nearest one. Without any, the own hall. */
  nearest(city: number, kind: number): number | undefined {
    const from = this.grid.placeOfCity(city);
    const others = [...this.bosses.values()].flatMap(({ cityno, tblid }) => {
      const { type, level = 0 } = Game.ConfigData.getValue(CfgHead.guild_world_boss, tblid) ?? {};
      const isWanted = type === kind && cityno !== city && this.canBeat(kind, level);
      return isWanted ? [{ cityno, level, ring: ringTo(from, this.grid.placeOfCity(cityno)) }] : [];
    });
    others.sort((a, b) => b.level - a.level || a.ring[0] - b.ring[0] || a.ring[1] - b.ring[1]);
    return others[0]?.cityno ?? this.home;
  }

  /** Starts anew from the server's whole map. */
  settle({ bosslist, guildlist, playerlist }: Pick<DseGuildBigEarthData, "bosslist" | "guildlist" | "playerlist">) {
    this.clear();
    for (const record of [...bosslist, ...guildlist]) this.place(record);
    for (const record of playerlist) this.march(record);
  }

  clear(): void {
    for (const all of [this.bosses, this.halls, this.marches, this.attackers]) all.clear();
  }
}

/** On which square around a place another one lies, and how far along it, clockwise from its upper corner. */
function ringTo(from: Place, to: Place): [radius: number, step: number] {
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const radius = Math.max(Math.abs(dx), Math.abs(dy));
  if (dy === -radius) return [radius, dx + radius];
  if (dx === radius) return [radius, 3 * radius + dy];
  return [radius, dy === radius ? 5 * radius - dx : 7 * radius - dy];
}

export const territory = new Territory();

function hear(change: () => void): void {
  if (!territory.isLesson) change();
}

// the player's own discounts are read from it
keepWhenRefused(MsgHead.DseGuildBigEarthData, "bosslist", "guildlist", "playerlist", "mydata");

onMessage(MsgHead.DseGuildBigEarthData, (_id, map) => {
  if (map.res === 0) hear(() => territory.settle(map));
});

onMessage(MsgHead.DseGuildBigEarthUpdateBoss, (_id, { updateboss }) =>
  hear(() => updateboss && territory.place(updateboss)),
);
onMessage(MsgHead.DseGuildBigEarthUpdateGuild, (_id, { updateguild }) =>
  hear(() => updateguild && territory.place(updateguild)),
);
onMessage(MsgHead.DseGuildBigEarthDelBuilding, (_id, { type, cityno }) =>
  hear(() => (type === EarthThing.Hall ? territory.halls : territory.bosses).delete(cityno)),
);
onMessage(MsgHead.DseGuildBigEarthUpdatePlayer, (_id, { playerdata }) =>
  hear(() => playerdata && territory.march(playerdata)),
);
onMessage(MsgHead.DseGuildBigEarthDelPlayer, (_id, { uid }) =>
  hear(() => {
    if (uid === User().info.uid) floatText(text("world.atkComplete"));
    territory.endMarch(uid);
  }),
);
onMessage(MsgHead.DseGuildBigEarthPlayerAttack, (_id, { uid }) =>
  hear(() => {
    const march = territory.marches.get(uid);
    if (march) march.hasAttacked = true;
  }),
);
