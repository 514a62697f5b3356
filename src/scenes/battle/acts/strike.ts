/*
 * Plays the parts of an ordinary attack: the attacker's swing, blade effect and projectile, then
 * the hit or the dodge of the one it meets. `swing` and `fightEffect` wait only for `struck`, so
 * later steps can overlap the rest of their movement. `hit` reads its numbers from `unit.target`
 * and does nothing without one.
 */
import { Ease } from "#engine";
import { SpriteShow } from "#framework";
import { playSound } from "#uikit";
import { EnumRes } from "../names";
import { Buff } from "../unit";
import type { Acts } from "./act";
import { fall } from "./fall";
import { finish } from "./finish";
import { dodge, recoil } from "./recoil";
import { wound } from "./wound";

/** How far an enemy leaps towards the player, and how much nearer it looks there. */
const LEAP = { y: 120, scaleX: 1.2, scaleY: 1.2 };
const HOME = { y: 0, scaleX: 1, scaleY: 1 };

export const swing: Acts["swing"] = async ({ time }, _step, unit) => {
  const { struck } = unit.act(time, SpriteShow.hit);
  if (!unit.isOwn)
    time.play(unit.db, (tween) =>
      tween.to({ y: -14 }, 220, Ease.quadOut).to(LEAP, 150, Ease.quadIn).wait(150).to(HOME, 260, Ease.quadOut),
    );
  await struck;
};

/** The blade flashes before it arrives. */
export const fightEffect: Acts["fightEffect"] = async (field, _step, unit) => {
  const [name, animation] = unit.look.mode?.fightEffect ?? [];
  if (!animation) return;
  // An enemy leaps 120 towards the player in `swing`, so its effect is shifted by the same
  // distance.
  const { figure, struck } = field.effect(name, field.at(unit, "chest", unit.isOwn ? 0 : -LEAP.y), animation);
  figure.timeScale(2.5);
  await struck;
};

export const flash: Acts["flash"] = (field, _step, unit) => {
  const { x, y } = unit.card;
  field.effect(EnumRes.new_atk1_effect, { ...field.on(x, y), isBelow: true });
};

/** It flies to whom it is meant for. */
export const launch: Acts["launch"] = async (field, { at }, unit) => {
  const target = field.unit(at);
  if (!target) return;
  // Clips count from one: place 0 plays "atk01".
  const clip = `atk0${unit.place + 1}`;
  const { figure } = field.effect(EnumRes.new_battle_effect_activeskill, field.at(unit), clip);
  await field.time.move(figure, target.at("chest"), 180, Ease.quadIn);
};

export const hit: Acts["hit"] = async (field, { effect }, unit) => {
  const { target } = unit;
  if (!target) return;
  const { damage, cri, shield } = target;
  const isShielded = shield > 0 || unit.buffs.has(Buff.Shield);
  if (isShielded) field.picture("shield_absorb", field.newsOf(unit), -50);
  // A shielded blow of 0 shows only the absorb picture; without a shield even 0 is written out.
  if (damage > 0 || !isShielded) field.damage(field.newsOf(unit), damage, cri);
  wound(unit, damage);
  if (damage > 0) {
    field.effect(effect, field.at(unit));
    field.camera.shake(cri ? 260 : 160, cri ? 14 : 6);
    // Not awaited: the recoil runs on under `finish`. A stunned figure keeps its pose.
    if (!unit.buffs.has(Buff.Stun)) recoil(field, unit, cri ? 1.6 : 1);
  }
  await finish(field, [unit]);
  await field.time.wait(cri ? 360 : 260);
  // The step ends without waiting for the fall.
  if (unit.isFalling) fall(field, unit);
};

export const miss: Acts["miss"] = async (field, _step, unit) => {
  playSound("fight_dodge.mp3");
  field.picture("miss", field.newsOf(unit), -20);
  await dodge(field, unit);
};
