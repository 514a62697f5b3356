import type { Player } from "../game/player";
import { row } from "../game/tables";
import { incantersOf } from "../own/incanters";
import { lineUpOf, placeOf, type Spirit, spiritsOf } from "../own/spirits";
import { powerOf, statsOf } from "../own/strength";
import type { Team } from "./fight";
import type { Strength } from "./fighter";

const PLACES = [1, 2, 3, 4, 5];
const RESERVE_PLACES = [6, 7];
/** A passive skill wakes with the third breakthrough. */
const AWAKE = 3;

/** So many incanters of a suit begin to act; each one makes it likelier. */
const FEWEST = 3;
const PIECE_CHANCE = 0.06;
const LEADER_CHANCE = 0.25;

/** Stats of passive skills that strengthen a fighter by a share, by their numbers in the tables. */
const shares = { 2: "attack", 4: "defence", 6: "maxhp" } as const;

/** The line-up as it stands, place by place. */
export function teamOf(player: Player): Team {
  const { places } = lineUpOf(player);
  const at = (place: number) => {
    const spirit = spiritsOf(player).list.find(({ tid }) => tid === places[place]);
    return spirit ? strengthOf(player, spirit) : null;
  };
  const reserves = RESERVE_PLACES.map(at).filter((strength) => !!strength);
  return { power: powerOf(player), front: PLACES.map(at), reserves };
}

function strengthOf(player: Player, spirit: Spirit): Strength {
  const { tid, upgraded, breakthrough, reformed, skin, star } = spirit;
  const data = row("spirits_data", tid);
  const look = { spiritsid: tid, upgrade: upgraded, break: breakthrough, reformed, skin, star };
  const skills = { skill: data?.NormalSkill ?? 0, furySkill: data?.FurySkill ?? 0 };
  const practice = row("spirits_reform_skill", tid)?.EnemyDamage[reformed - 1];
  const strength: Strength = { ...statsOf(player, spirit), ...skills, practice, look };
  const isAwake = breakthrough >= AWAKE || !!upgraded;
  return { ...awaken(strength, isAwake ? data?.PassiveSkill : 0), charm: charmOf(player, tid) };
}

function awaken(strength: Strength, passiveSkill = 0): Strength {
  const passive = row("skill_passive_data", passiveSkill);
  if (!passive) return strength;
  const { Buff: stat, BuffValue: value } = passive;
  const share = shares[stat as keyof typeof shares];
  const raised = share
    ? { [share]: Math.round(strength[share] * (1 + value / 10000)) }
    : { chances: { ...strength.chances, [stat]: (strength.chances[stat] ?? 0) + value } };
  return { ...strength, ...raised, passive: { stat, value } };
}

/** Incanters of one suit that a spirit wears act together. */
function charmOf(player: Player, tid: number): Strength["charm"] {
  const place = placeOf(player, tid);
  const worn = incantersOf(player).list.filter(({ pos }) => place > 0 && pos === place);
  const suits = worn.map((incanter) => row("incanter_data", incanter.tid)?.suit ?? 0);
  const count = (suit: number) => suits.filter((other) => other === suit).length;
  const [suit] = suits.toSorted((a, b) => count(b) - count(a));
  const event = row("incanter_suit_data", suit)?.event;
  return event && count(suit) >= FEWEST ? { event, chance: count(suit) * PIECE_CHANCE } : undefined;
}

interface Opponents {
  npcList: number[];
  npcLevel: number;
  /** Their strength in ten-thousandths. */
  npcRate: number;
}

/** Opponents are as strong as a well-kept spirit of their level. Who comes after the fifth waits in reserve. */
export function opponents({ npcList, npcLevel, npcRate }: Opponents): Team {
  const growth = ((0.6 + 0.05 * (npcLevel - 1) ** 1.4) * npcRate) / 10000;
  let power = 0;
  const strengths = npcList.map((id): Strength | null => {
    const npc = row("npc_data", id);
    if (!npc) return null;
    power += Math.round(npc.InitialPower * growth);
    const strength: Strength = {
      attack: Math.round(npc.InitialATK * growth),
      defence: Math.round(npc.InitialDEF * growth),
      maxhp: Math.round(npc.InitialHP * growth),
      speed: Math.round(npc.Speed),
      skill: npc.NormalSkill,
      furySkill: npc.FurySkill,
      chances: {},
      look: { spiritsid: id },
      charm: npc.Charm ? { event: npc.Charm, chance: LEADER_CHANCE } : undefined,
    };
    return awaken(strength, npc.PassiveSkill);
  });
  return {
    power,
    front: strengths.slice(0, PLACES.length),
    reserves: strengths.slice(PLACES.length).filter((one) => !!one),
  };
}
