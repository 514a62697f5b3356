import { Dates } from "#framework";
import { CfgHead, type EarthBossData, type EarthGuildData, type EarthPlayerData, MsgHead } from "#protocol";
import { Game, onMessage } from "#runtime";
import { Grid, type Place } from "./grid";
import { March, MarchState } from "./march";

/** What the server says of the guild map: who lives where and who is on the way. It draws nothing. */
class Territory {
  grid = new Grid(0, 0, 1, 1);
  /** By their city. */
  readonly bosses = new Map<number, EarthBossData>();
  readonly halls = new Map<number, EarthGuildData>();
  /** In the order in which they came. */
  readonly marches = new Map<string, March>();
  /** While the lesson plays, the server isn't heard. */
  isLesson = false;

  /** The city of the own guild's hall. */
  get home(): number | undefined {
    const id = Game.GameData.getValue(MsgHead.DseGuildData)?.id;
    return [...this.halls.values()].find(({ guildid }) => guildid === id)?.cityno;
  }

  /** The four cells of a guild's hall. */
  yardOf(city: number): number[] {
    const { x, y } = this.grid.placeOfCity(city);
    const yard = [
      { x: 0, y: 0 },
      { x: 1, y: 0 },
      { x: 0, y: 1 },
      { x: 1, y: 1 },
    ].map((step) => ({
      x: x + step.x,
      y: y + step.y,
    }));
    return yard.filter((place) => this.grid.has(place)).map((place) => this.grid.cityAt(place));
  }

  /** The hall that covers a cell. */
  hallOn(city: number): EarthGuildData | undefined {
    return [...this.halls.values()].find(({ cityno }) => this.yardOf(cityno).includes(city));
  }

  place(record: EarthBossData | EarthGuildData): void {
    if ("bossid" in record) this.bosses.set(record.cityno, record);
    else this.halls.set(record.cityno, record);
  }

  march(record: EarthPlayerData): March | undefined {
    if (!record.targetcity) return undefined;
    const known = this.marches.get(record.uid);
    known?.update(record, Dates.GetServerAccurateTime());
    const march = known ?? new March(record, this);
    this.marches.set(record.uid, march);
    return march;
  }

  /** Where a march stands while it fights: the first before the boss, the others in rows beside it. */
  stepAside(march: March, now: number): Place {
    const row = Game.ConfigData.getValue(CfgHead.guild_world_base, 1);
    const rivals = [...this.marches.values()].filter(({ target }) => target === march.target);
    const place = rivals.filter((one) => isThere(one.at(now).state)).indexOf(march);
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
  settle(grid: Grid): void {
    this.grid = grid;
    for (const all of [this.bosses, this.halls, this.marches]) all.clear();
    const map = Game.GameData.getValue(MsgHead.DseGuildBigEarthData);
    for (const record of [...(map?.bosslist ?? []), ...(map?.guildlist ?? [])]) this.place(record);
    for (const record of map?.playerlist ?? []) this.march(record);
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

const isThere = (state: MarchState) => state === MarchState.Marching || state === MarchState.Fighting;

export const territory = new Territory();

function hear(change: () => void): void {
  if (!territory.isLesson) change();
}

onMessage(MsgHead.DseGuildBigEarthUpdateBoss, (_id, { updateboss }) =>
  hear(() => updateboss && territory.place(updateboss)),
);
onMessage(MsgHead.DseGuildBigEarthUpdateGuild, (_id, { updateguild }) =>
  hear(() => updateguild && territory.place(updateguild)),
);
onMessage(MsgHead.DseGuildBigEarthDelBuilding, (_id, { type, cityno }) =>
  hear(() => (type === 1 ? territory.halls : territory.bosses).delete(cityno)),
);
onMessage(MsgHead.DseGuildBigEarthUpdatePlayer, (_id, { playerdata }) =>
  hear(() => playerdata && territory.march(playerdata)),
);
onMessage(MsgHead.DseGuildBigEarthDelPlayer, (_id, { uid }) => hear(() => territory.marches.delete(uid)));
onMessage(MsgHead.DseGuildBigEarthPlayerAttack, (_id, { uid }) =>
  hear(() => {
    const march = territory.marches.get(uid);
    if (march) march.hasAttacked = true;
  }),
);
