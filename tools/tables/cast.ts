import { awakenedForms, cast, upsetForms } from "../resources/art/cast";

export { awakenedForms, cast, upsetForms };

export type Spirit = (typeof cast.spirits)[number];

const byNumber = new Map(cast.spirits.map((spirit) => [spirit.id, spirit]));

export function spiritOf(id: unknown): Spirit {
  const spirit = byNumber.get(Number(id));
  if (!spirit) throw new Error(`The cast has no spirit ${id}`);
  return spirit;
}

/** Spirits that are like the great beasts: they fight alike, each in its own words. */
export const LIKENESSES = [31800, 32800, 34000, 31100];
/** The number of a great beast among the spirits, whose models and skills have numbers of their own. */
export const beastId = (chief: number) => 900 + chief;

/** Initial values and talents by kind: attack, guard, control, support, swift. */
const BUILDS = [
  { attack: 1.25, defence: 0.8, health: 0.85, speed: 106, crit: 0.9 },
  { attack: 0.7, defence: 1.4, health: 1.4, speed: 88, crit: 0.3 },
  { attack: 0.95, defence: 1, health: 1, speed: 100, crit: 0.5 },
  { attack: 0.85, defence: 1, health: 1.15, speed: 96, crit: 0.3 },
  { attack: 1.1, defence: 0.8, health: 0.85, speed: 122, crit: 0.7 },
];

export const buildOf = (type: number) => BUILDS[type];

/** What a spirit starts with. Speed differs a little from one to the next, so that turns have an order. */
export function initialValues({ id, type, grade }: Spirit) {
  const build = BUILDS[type];
  const scale = [1, 1.15, 1.35, 1.6, 1.9][grade - 1];
  const InitialATK = Math.round(110 * scale * build.attack);
  const InitialDEF = Math.round(45 * scale * build.defence);
  const InitialHP = Math.round(950 * scale * build.health);
  const Speed = build.speed + grade * 2 + ((id / 100) % 7);
  return {
    InitialATK,
    InitialDEF,
    InitialHP,
    Speed,
    InitialPower: Math.round(InitialATK * 2 + InitialDEF * 3 + InitialHP / 4 + Speed),
  };
}
