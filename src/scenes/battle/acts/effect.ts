/*
 * Shows what an effect step does to a fighter. The type picks the branch: healing, draining, fury
 * and returned damage have their own, types above PASSIVE show a text from a table, and the rest
 * are looked up in looks and go through gain, which decides whether they take hold on the unit.
 */
import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { playSound } from "#uikit";
import type { Field } from "../field";
import { EnumRes } from "../names";
import { popHeal, popText } from "../numbers";
import { Buff, type Unit } from "../unit";
import type { Acts } from "./act";
import { wound } from "./wound";

const FURY_UP = 1;
const HEAL = 2;
const RETURN = 6;
const DRAIN = 102;
/** From here on a type is a passive skill's: the row of its text, and this. */
const PASSIVE = 10000;

interface Look {
  /** It rises over the fighter, or sinks. */
  picture?: string;
  sinks?: boolean;
  /** It stays on the face as long as the effect lasts. */
  mark?: string;
  /** Without a value it doesn't come about. */
  needsValue?: boolean;
  /** Only the stronger one of the two lasts. */
  opposite?: number;
}

/**
 * Types 4 and 106 name each other as opposites, so whichever comes second is measured against the
 * one already held.
 */
const looks: Record<number, Look | undefined> = {
  [Buff.Shield]: {},
  4: { picture: "atkup", mark: "mark_atkup", needsValue: true, opposite: 106 },
  5: { picture: "defup", mark: "mark_defup" },
  [Buff.Stun]: { picture: "dizzy", needsValue: true },
  103: { picture: "mark_furydown", sinks: true },
  104: { picture: "mark_furydown", sinks: true },
  105: { picture: "defdown", sinks: true, mark: "mark_defdown", needsValue: true },
  106: { picture: "atkdown", sinks: true, mark: "mark_atkdown", needsValue: true, opposite: 4 },
  107: { picture: "mark_hitdown", sinks: true, mark: "mark_hitdebuff" },
  108: { mark: "mark_dizzyresist" },
};

/**
 * The effect and the sound come even with 0 points; only the number is left out.
 */
function heal(field: Field, unit: Unit, points: number, crit: boolean): void {
  field.effect(EnumRes.new_hpup_effect, field.at(unit), unit.isOwn ? "atk" : "def");
  if (points > 0) popHeal(field.time, field.newsOf(unit), points, crit);
  // Healing shares the path of damage, as a negative amount.
  wound(unit, -points);
  playSound("fight_treatment.mp3");
}

export const effect: Acts["effect"] = (field, { by, type, param, crit }, unit) => {
  const actor = field.unit(by);
  if (type === HEAL) heal(field, unit, param, crit);
  else if (type === DRAIN) heal(field, actor ?? unit, param, false);
  else if (type === FURY_UP) {
    field.effect(EnumRes.new_furyup_effect, field.at(unit));
    // The amount is taken from the record of this action, not from the step's param; without a
    // record the fury stays as it is.
    if (unit.record) unit.setFury(unit.record.furypoint);
  } else if (type === RETURN) {
    field.picture("return", field.newsOf(unit));
    // The picture over the unit appears in any case, but the damage needs the one who caused the
    // step.
    if (!actor) return;
    field.damage(field.newsOf(actor), param);
    wound(actor, param);
  } else if (type > PASSIVE) {
    // The remainder is the row's id: 10012 reads row 12, and the sign of param chooses between its
    // two texts.
    const row = Game.ConfigData.getValue(CfgHead.buff_depict, type % PASSIVE);
    const text = param > 0 ? row?.rise_l : row?.descend_l;
    if (text) popText(field.time, field.at(unit), text, param > 0);
  } else {
    const look = looks[type];
    if (look) gain(field, unit, type, param, look);
    else console.warn(`battle: buff类型不存在 ${type}`);
  }
};

/**
 * Somebody who is falling gains nothing more.
 */
function gain(field: Field, unit: Unit, type: number, value: number, look: Look): void {
  const { picture, sinks, mark, needsValue, opposite } = look;
  if (unit.isFalling || (needsValue && value <= 0)) return;
  if (opposite && unit.buffs.has(opposite)) {
    // The newcomer must be strictly stronger: 20 against a held 30 or 20 changes nothing, while 40
    // drops the old one and takes its place.
    if (value <= (unit.buffs.get(opposite) ?? 0)) return;
    unit.drop(opposite);
  }
  if (picture) field.picture(picture, field.newsOf(unit), sinks ? 50 : -50);
  // Stun and shield are held even without a mark; other types without one only show their picture.
  if (mark || type === Buff.Stun || type === Buff.Shield) unit.hold(type, value, mark);
}

export const incanter: Acts["incanter"] = (field, { event }, unit) => {
  field.picture(`incanter_${event}`, field.newsOf(unit), -150);
};
