import { Ease } from "#engine";
import { audio, EnumRes, SpriteShow } from "#framework";
import { Buff } from "../unit";
import type { Acts } from "./act";
import { fall } from "./fall";
import { finish } from "./finish";
import { dodge, recoil } from "./recoil";
import { wound } from "./wound";

export const swing: Acts["swing"] = async ({ time }, _step, unit) => {
  const { struck } = unit.act(time, SpriteShow.hit);
  // enemies come towards the player
  const lunge = 46;
  if (!unit.isOwn) {
    const steps = { back: 220, forth: 150, home: 320 };
    time.play(unit.db, (tween) =>
      tween.wait(steps.back).to({ y: lunge }, steps.forth, Ease.quadIn).to({ y: 0 }, steps.home, Ease.quadOut),
    );
  }
  await struck;
};

/** The light of the strike: nobody waits for it. */
export const fightEffect: Acts["fightEffect"] = (field, _step, unit) => {
  const [name, animation] = unit.look.mode?.fightEffect ?? [];
  if (animation && !unit.isOwn) field.effect(name, field.at(unit), animation);
};

export const flash: Acts["flash"] = (field, _step, unit) => {
  const { x, y } = unit.card;
  field.effect(EnumRes.new_atk1_effect, { ...field.on(x, y), isBelow: true });
};

/** It flies to whom it is meant for. */
export const launch: Acts["launch"] = async (field, { at }, unit) => {
  const target = field.unit(at);
  if (!target) return;
  const clip = `atk0${unit.place + 1}`;
  const { figure } = field.effect(EnumRes.new_battle_effect_activeskill, field.at(unit), clip);
  await field.time.move(figure, target.at("chest"), 180, Ease.quadIn);
};

export const hit: Acts["hit"] = async (field, { effect }, unit) => {
  const { target } = unit;
  if (!target) return;
  const { damage, cri, shield } = target;
  const isShielded = shield > 0 || unit.buffs.has(Buff.Shield);
  if (isShielded) field.picture("shield_absorb", field.at(unit, "chest", 50), -50);
  if (damage > 0 || !isShielded) field.damage(field.at(unit, "chest", 90), damage, cri);
  wound(unit, damage);
  if (damage > 0) {
    field.effect(effect, field.at(unit));
    field.camera.shake(cri ? 260 : 160, cri ? 14 : 6);
    if (!unit.buffs.has(Buff.Stun)) recoil(field, unit, cri ? 1.6 : 1);
  }
  await finish(field, unit);
  await field.time.wait(cri ? 360 : 260);
  if (unit.isFalling) fall(field, unit);
};

export const miss: Acts["miss"] = async (field, _step, unit) => {
  audio.play(audio.AudioEnum.effect, "fight_dodge.mp3");
  field.picture("miss", field.at(unit, "chest", 60), -20);
  await dodge(field, unit);
};
