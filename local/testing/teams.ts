import type { Team } from "../fight/fight";
import { opponents } from "../fight/teams";
import { row, rows } from "../game/tables";

/** Five fighters and a reserve, others for each number: with rising numbers everybody has a turn. */
const six = (ids: readonly number[], number: number) =>
  [0, 1, 2, 3, 4, 5].map((i) => ids[(number * 7 + i * 11) % ids.length]);

/** Opponents of stages; `npcRate` 10000 is the strength of their level. */
export function opponentTeam(number: number, npcRate = 10000): Team {
  const ids = rows("npc_data").map(({ id }) => id);
  return opponents({ npcList: six(ids, number), npcLevel: 30, npcRate });
}

/** Spirits as players lead them, as strong as opponents. */
export function spiritTeam(number: number): Team {
  const team = opponentTeam(number);
  const ids = six(
    rows("spirits_data").map(({ id }) => id),
    number,
  );
  const dress = (strength: Team["reserves"][number], i: number) => {
    const { NormalSkill = 0, FurySkill = 0, IfAdvance = 0 } = row("spirits_data", ids[i]) ?? {};
    const look = { spiritsid: ids[i], upgrade: IfAdvance && number % 2, break: number % 6, star: number % 4 };
    return { ...strength, skill: NormalSkill, furySkill: FurySkill, look };
  };
  return {
    ...team,
    front: team.front.map((strength, i) => strength && dress(strength, i)),
    reserves: team.reserves.map((strength) => dress(strength, 5)),
  };
}
