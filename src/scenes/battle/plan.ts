import type { BattleAction, BattleEffectUnit, BattleSpirits, TableRow } from "#protocol";
import { EnumRes } from "./names";
import type { Slot, Step } from "./steps";

/** What a plan needs to know of the fight. */
export interface PlanView {
  /** The camera stays where it is. */
  isCalm: boolean;
  /** Nobody timed the player's casts: their wind-up belongs to the plan. */
  isUnattended: boolean;
  /** The fight ends with it, and the camera stays with the fallen. */
  isDeciding: boolean;
  slotOf(id: string): Slot | undefined;
  skill(id: number): Pick<TableRow<"skill_data">, "SkillType" | "FurySkillType"> | undefined;
  isNamedEvent(event: number): boolean;
  /** What is said at the beginning of this action. */
  lines: readonly Pick<TableRow<"first_battle_dialog">, "Camp" | "Position" | "Txt_l" | "Interval" | "Dubbing">[];
  /** A side's reserves by their numbers; the slot tells the side. */
  reserve(slot: Slot, index: number): BattleSpirits | undefined;
  /** Whether somebody stood there after the action before. */
  wasAlive(slot: Slot): boolean;
}

const ORDINARY = 1;
const FURY = 3;
/** Kinds of fury skills: one cartoon for all targets, or one for each. */
const TOGETHER = 1;
const EACH = 4;
const FIRST_ENEMY = 5;
const CENTRE = 2;
/** Effects show all at once, and the eye needs a moment for them. */
const READING = 400;

/** Turns one server action into steps. */
export function planAction(action: BattleAction, view: PlanView): Step[] {
  const { attackid, targetlist, effectlist, deadeffectlist, starteffectlist } = action;
  const steps = view.lines.flatMap(planLine);
  if (starteffectlist.length > 0) {
    const effects = planEffects(starteffectlist, attackid, view);
    return [...steps, ...effects, ...pauseAfter(effects)];
  }

  const skill = view.skill(action.skillid);
  const attacker = view.slotOf(attackid);
  const targets = targetlist.filter(({ id }) => view.slotOf(id) !== undefined);
  if (attacker === undefined) steps.push({ do: "problem", text: `战斗单位不存在,id=${attackid}` });
  else if (skill?.SkillType === ORDINARY) steps.push(...planStrike({ ...action, targetlist: targets }, attacker, view));
  else if (skill?.SkillType === FURY) {
    const cast = { ...action, targetlist: targets };
    steps.push(...planFury(cast, attacker, skill.FurySkillType, view));
  } else {
    if (!skill?.SkillType) steps.push({ do: "problem", text: `技能不存在,id=${action.skillid}` });
    steps.push(...planEffects(effectlist, attackid, view));
  }
  return [...steps, ...planReserves(action, view), ...planEffects(deadeffectlist, attackid, view)];
}

const placeOf = (slot: Slot) => slot % FIRST_ENEMY;
const pauseAfter = (effects: readonly Step[]): Step[] => (effects.length > 0 ? [{ do: "wait", ms: READING }] : []);

function planLine({ Camp, Position, Txt_l, Interval, Dubbing }: PlanView["lines"][number]): Step[] {
  const place = Position - 1;
  const talk: Step = { do: "talk", slot: place, text: Txt_l, ms: Interval, voice: Dubbing };
  if (Camp !== 1) return [talk];
  return [
    { do: "pan", place },
    { ...talk, slot: place + FIRST_ENEMY },
  ];
}

/** Also for reserves that this action brings; a step about somebody who isn't there is left out when it is played. */
function planEffects(effects: readonly BattleEffectUnit[], by: string, view: PlanView): Step[] {
  return effects.flatMap(({ id, effectinfo }): Step[] => {
    if (!effectinfo) return [];
    const { type, param, crit, buffeventlist } = effectinfo;
    const [event] = buffeventlist;
    const steps: Step[] = [];
    if (event && view.isNamedEvent(event)) steps.push({ do: "incanter", id, event });
    if (type !== 0) steps.push({ do: "effect", id, by, type, param, crit });
    return steps;
  });
}

function planStrike({ attackid: id, targetlist, effectlist }: BattleAction, attacker: Slot, view: PlanView): Step[] {
  const isOwn = attacker < FIRST_ENEMY;
  const placeOfTarget = ({ id }: { id: string }) => placeOf(view.slotOf(id) ?? CENTRE);
  // the camera is there when the blow is
  const place = !isOwn ? placeOf(attacker) : targetlist[0] && placeOfTarget(targetlist[0]);
  const steps: Step[] = place === undefined ? [] : [{ do: "pan", place, isBeside: true }];
  steps.push({ do: "swing", id }, { do: "fightEffect", id });
  targetlist.forEach((target, i) => {
    if (isOwn) {
      steps.push(i > 0 ? { do: "pan", place: placeOfTarget(target) } : { do: "flash", id });
      steps.push({ do: "launch", id, at: target.id });
    } else if (i > 0) steps.push({ do: "wait", ms: 100 });
    const effect = isOwn ? EnumRes.new_battle_effect_activeskill_baodian : EnumRes.new_gethit_effect;
    steps.push(target.hit ? { do: "hit", id: target.id, by: id, effect } : { do: "miss", id: target.id });
  });
  const effects = planEffects(effectlist, id, view);
  return [...steps, ...effects, ...(targetlist.length > 0 ? [] : pauseAfter(effects))];
}

function planFury(action: BattleAction, attacker: Slot, kind: number, view: PlanView): Step[] {
  const { attackid: id, targetlist, effectlist, skillparam } = action;
  const isOwn = attacker < FIRST_ENEMY;
  const hasTargets = targetlist.length > 0;
  const steps: Step[] = [];
  if (isOwn && view.isUnattended) steps.push({ do: "windUp", id });
  if (isOwn && !view.isCalm) steps.push({ do: "zoom", scale: 0.5 });
  if (!isOwn && !hasTargets) steps.push({ do: "zoom", scale: 0.7, isBeside: true });
  if (!isOwn && hasTargets) steps.push({ do: "pan", place: placeOf(attacker), isBeside: true });
  if (!isOwn) steps.push({ do: "warn", id });

  const effects = planEffects(effectlist, id, view);
  const grade: Step[] = targetlist.every(({ hit }) => hit) ? [{ do: "grade", id, grade: skillparam }] : [];
  if (kind === TOGETHER) steps.push({ do: "cartoon", id, targets: targetlist }, ...effects, ...grade);
  else if (kind !== EACH)
    steps.push({ do: "problem", text: `skillData配置表汇总技能类型不存在, furySkillType= ${kind}` });
  else if (hasTargets) {
    const count = targetlist.length;
    targetlist.forEach((target, i) => {
      steps.push({ do: "cartoonOn", id, at: target.id, target, index: i + 1, count });
    });
    steps.push(...effects, ...grade);
  } else {
    const placed = effectlist.filter((effect) => view.slotOf(effect.id) !== undefined);
    placed.forEach((effect, i) => {
      steps.push({ do: "cartoonOn", id, at: effect.id, index: i + 1, count: placed.length });
    });
    steps.push(...effects);
  }
  steps.push(...pauseAfter(effects));
  if ((isOwn || !hasTargets) && !view.isDeciding) steps.push({ do: "zoom", scale: 1, isBeside: true });
  return steps;
}

/** Reserves take the places of the fallen. When one side of the enemy's row is empty the camera rests on the other. */
function planReserves({ deadspiritslist, allspiritslist }: BattleAction, view: PlanView): Step[] {
  const steps: Step[] = [];
  let last: Slot | undefined;
  for (const { id, reserverpos } of deadspiritslist) {
    const slot = view.slotOf(id);
    const fighter = slot !== undefined && reserverpos >= 0 && view.reserve(slot, reserverpos);
    if (!fighter) continue;
    if (slot >= FIRST_ENEMY) {
      last = slot;
      steps.push({ do: "pan", place: placeOf(slot) });
    }
    const record = allspiritslist.find((unit) => unit.id === fighter.id);
    steps.push({ do: "reserve", id, fighter, record });
  }
  const areEmpty = (...slots: Slot[]) => !slots.some(view.wasAlive);
  if (last === undefined || !areEmpty(last, FIRST_ENEMY + CENTRE)) return steps;
  if (areEmpty(5, 6)) steps.push({ do: "pan", place: 3 });
  else if (areEmpty(8, 9)) steps.push({ do: "pan", place: 1 });
  return steps;
}
