import type { Row } from "./sheet";

/** Whom a skill meets: words for the player, and whether each target gets a cartoon of its own. */
const AIMS: Record<string, [words: string, each: boolean]> = {
  front: ["最前方的敌人", true],
  weak: ["生命最低的敌人", true],
  two: ["随机两名敌人", true],
  three: ["随机三名敌人", true],
  all: ["全体敌人", false],
  ally: ["生命最低的伙伴", true],
  pair: ["生命最低的两名伙伴", true],
  allies: ["全体伙伴", false],
  self: ["自己", true],
};

/** What a skill leaves behind: the battle's effect, its value in ten-thousandths, its rounds, and the words. */
const EFFECTS: Record<string, [buff: number, value: number, rounds: number, words: string]> = {
  none: [0, 0, 0, ""],
  heal: [2, 0, 0, ""],
  shield: [3, 0, 2, ""],
  furyup: [1, 2500, 0, "，并使其增加25点怒气"],
  atkup: [4, 1500, 2, "，并使其攻击提高15%，持续2回合"],
  defup: [5, 2000, 2, "，并使其防御提高20%，持续2回合"],
  return: [6, 3000, 2, "，并反弹30%受到的伤害，持续2回合"],
  calm: [108, 10000, 2, "，并使其不会眩晕，持续2回合"],
  stun: [101, 3000, 1, "，并有30%机会使其眩晕1回合"],
  drain: [102, 3000, 0, "，并吸取30%伤害为生命"],
  furydown: [103, 2500, 0, "，并减少其25点怒气"],
  furysteal: [104, 2000, 0, "，并夺走其20点怒气"],
  defdown: [105, 2000, 2, "，并使其防御降低20%，持续2回合"],
  atkdown: [106, 2000, 2, "，并使其攻击降低20%，持续2回合"],
  hitdown: [107, 1500, 2, "，并使其命中降低15%，持续2回合"],
};

const FRIENDLY = ["ally", "pair", "allies", "self"];
/** After a strike they stay with whoever strikes. */
const KIND = ["furyup", "atkup", "defup", "calm"];

function effectWords(aim: string, power: number, effect: string): string {
  const [who] = AIMS[aim];
  const [buff, , , more] = EFFECTS[effect];
  if (!FRIENDLY.includes(aim)) {
    const left = KIND.includes(effect) ? more.replace("其", "自己") : more;
    return `对${who}造成攻击力${power}%{0}的伤害${left}${buff === 2 ? "，并为全体伙伴恢复其中两成" : ""}。`;
  }
  if (buff === 3 || buff === 6) return `为${who}加上吸收攻击力${power}%{0}伤害的护盾${more}。`;
  return `为${who}恢复攻击力${power}%{0}的生命${more}。`;
}

interface Skill {
  id: number;
  type: number;
  name: string;
  icon: string;
  aim: string;
  power: number;
  effect: string;
  cartoon?: string;
}

/** `Aim`, `Power`, `Buff`, `BuffValue` and `Rounds` are what a fight is worked out with. */
export function skillRow({ id, type, name, icon, aim, power, effect, cartoon }: Skill): Row {
  if (!AIMS[aim] || !EFFECTS[effect]) throw new Error(`The skill ${name} knows no "${aim}" or "${effect}"`);
  const [Buff, BuffValue, Rounds] = EFFECTS[effect];
  const [, isEach] = AIMS[aim];
  return {
    id,
    SkillType: type,
    FurySkillType: isEach ? 4 : 1,
    SkillCartoon: cartoon ? cartoon + (isEach ? "" : "_all") : "-1",
    ATKTimes: 1,
    SkillIcon: icon,
    SkillName_l: name,
    SkillMark_l: effectWords(aim, power, effect),
    Aim: aim,
    Power: power * 100,
    Buff,
    BuffValue,
    Rounds,
  };
}
