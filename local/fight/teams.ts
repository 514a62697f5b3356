import type { Player } from "../game/player";
import { row } from "../game/tables";
import { lineUpOf, powerOf, type Spirit, spiritInfo, spiritsOf } from "../own/spirits";
import { FRONT_TO_BACK, type Team } from "./fight";
import type { Strength } from "./fighter";

const RESERVE_PLACES = [6, 7];
/** A passive skill wakes with the third breakthrough. */
const AWAKE = 3;

/** Stats of passive skills that strengthen a fighter by a share, by their numbers in the tables. */
const shares = { 2: "attack", 4: "defence", 6: "maxhp" } as const;

/** The line-up as it stands: the first place is at the front. */
export function teamOf(player: Player): Team {
  const { places } = lineUpOf(player);
  const at = (place: number) => {
    const spirit = spiritsOf(player).list.find(({ tid }) => tid === places[place]);
    return spirit ? strengthOf(player, spirit) : null;
  };
  const front: Team["front"] = [];
  FRONT_TO_BACK.forEach((slot, i) => {
    front[slot] = at(i + 1);
  });
  return { power: powerOf(player), front, reserves: RESERVE_PLACES.map(at).filter((strength) => !!strength) };
}

function strengthOf(player: Player, spirit: Spirit): Strength {
  const { tid, upgraded, breakthrough, reformed, skin, star } = spirit;
  const { attack, defence, maxhp, speed } = spiritInfo(player, spirit);
  const data = row("spirits_data", tid);
  const look = { spiritsid: tid, upgrade: upgraded, break: breakthrough, reformed, skin, star };
  const skills = { skill: data?.NormalSkill ?? 0, furySkill: data?.FurySkill ?? 0 };
  const strength: Strength = { attack, defence, maxhp, speed, ...skills, chances: {}, look };
  const passive = row("skill_passive_data", data?.PassiveSkill ?? 0);
  if (!passive || (breakthrough < AWAKE && !upgraded)) return strength;
  const stat = shares[passive.Buff as keyof typeof shares];
  if (stat) strength[stat] = Math.round(strength[stat] * (1 + passive.BuffValue / 10000));
  else strength.chances[passive.Buff] = passive.BuffValue;
  return strength;
}

interface Opponents {
  npcList: number[];
  npcLevel: number;
  /** Their strength in ten-thousandths. */
  npcRate: number;
}

/** Opponents are as strong as a well-kept spirit of their level. */
export function opponents({ npcList, npcLevel, npcRate }: Opponents): Team {
  const growth = ((0.6 + 0.05 * (npcLevel - 1) ** 1.4) * npcRate) / 10000;
  let power = 0;
  const front = npcList.map((id): Strength | null => {
    const npc = row("npc_data", id);
    if (!npc) return null;
    power += Math.round(npc.InitialPower * growth);
    return {
      attack: Math.round(npc.InitialATK * growth),
      defence: Math.round(npc.InitialDEF * growth),
      maxhp: Math.round(npc.InitialHP * growth),
      speed: Math.round(npc.Speed),
      skill: npc.NormalSkill,
      furySkill: npc.FurySkill,
      chances: {},
      look: { spiritsid: id },
    };
  });
  return { power, front, reserves: [] };
}
