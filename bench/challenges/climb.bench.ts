import { Fight, type Team } from "../../local/fight/fight";
import { opponents } from "../../local/fight/teams";
import { option, refreshTables, row, rows } from "../../local/game/tables";
import { MAX_LEVEL, playerExp, stageExp } from "../../tools/tables/formulas";
import type { Bench, Row } from "../run";

/** A player who uses up his stamina every day, and whose five spirits are as strong as his level. */
const DAYS = 30;
const STAMINA = 400;
const HIGHEST_SPIRIT = 95;
const TOWER_OPENS = 30;
const LINES_OPEN = 28;
/** Tries of a day on the awakening's lines; only victories cost one, so after some defeats the bot leaves it for today. */
const LINE_TRIES = 42;
const PATIENCE = 5;

function levels(): number[] {
  const stages = rows("stage_data");
  let [level, exp, stage] = [1, 0, 0];
  return Array.from({ length: DAYS }, () => {
    for (let left = STAMINA; left > 0; left -= stages[stage].vitality) {
      exp += stageExp(stage + 1);
      while (level < MAX_LEVEL && exp >= playerExp(level)) exp -= playerExp(level++);
      while (stage < stages.length - 1 && stages[stage + 1].npcLevel <= level) stage++;
    }
    return level;
  });
}

let seed = 1;

function fight(level: number, defenders: Team): Fight {
  // another team each time, always with one spirit of each kind
  const { npcList = [] } = row("tower_stage_data", (seed * 7) % 100 || 100) ?? {};
  const own = opponents({ npcList, npcLevel: Math.min(level, HIGHEST_SPIRIT), npcRate: 10_000 });
  const result = new Fight(own, defenders, seed++ * 7919);
  result.finish();
  return result;
}

/** Floors passed at the end of each day. */
function climb(levelOfDay: number[]): number[] {
  const floors = rows("tower_stage_data");
  let passed = 0;
  return levelOfDay.map((level) => {
    let tries = level < TOWER_OPENS ? 0 : (row("tower_base_data", 1)?.freeFightNumber ?? 0);
    while (tries > 0 && passed < floors.length) {
      const { conditionsType, coefficient, ...floor } = floors[passed];
      const { score, round, lifeLeft } = fight(level, opponents(floor));
      const isMet = [true, round <= coefficient, lifeLeft * 10_000 > coefficient][conditionsType - 1];
      if (score > 0 && isMet) passed++;
      else tries--;
    }
    return passed;
  });
}

/** Stages passed on all four lines, always on the one that has fallen behind. */
function walk(levelOfDay: number[]): number[] {
  const lines = [1, 2, 3, 4].map((line) => rows("awaken_new_data").filter(({ type }) => type === line));
  const passed = lines.map(() => 0);
  const total = () => passed.reduce((sum, count) => sum + count, 0);
  return levelOfDay.map((level) => {
    let [tries, patience] = level < LINES_OPEN ? [0, 0] : [option(LINE_TRIES), PATIENCE];
    while (tries > 0 && patience > 0) {
      const line = passed.indexOf(Math.min(...passed));
      const stage = lines[line][passed[line]];
      if (!stage) break;
      if (fight(level, opponents(stage)).score > 0) {
        passed[line]++;
        tries--;
      } else patience--;
    }
    return total();
  });
}

/** Nobody is through in a week, and nobody stands still for long. */
function tell(name: string, curve: number[], end: number): Row[] {
  console.log(`${name}, day by day: ${curve.join(" ")}`);
  const daysAt = (value: number) => curve.filter((other) => other === value).length;
  const longest = Math.max(...curve.filter((value) => value > 0 && value < end).map(daysAt)) - 1;
  return [
    { name: `${name}: share passed after a week`, value: curve[6] / end, unit: "", limit: 0.4 },
    { name: `${name}: days without a step`, value: longest, unit: "", limit: 3 },
  ];
}

const bench: Bench = async () => {
  refreshTables();
  const levelOfDay = levels();
  console.log(`level, day by day: ${levelOfDay.join(" ")}`);
  return [
    ...tell("tower", climb(levelOfDay), rows("tower_stage_data").length),
    ...tell("awakening", walk(levelOfDay), rows("awaken_new_data").length),
  ];
};

export default bench;
