import type { Field } from "../field";
import { EnumRes } from "../names";
import type { Unit } from "../unit";
import type { Acts } from "./act";

/** Somebody falls, once; settles when the place is free. */
export function fall(field: Field, unit: Unit): Promise<void> {
  unit.fallen ??= vanish(field, unit);
  return unit.fallen;
}

async function vanish(field: Field, unit: Unit): Promise<void> {
  unit.isDeath = true;
  unit.dropAll();
  field.effect(EnumRes.new_dead_effect, field.at(unit));
  if (unit.isOwn) unit.face?.setDead();
  else unit.face?.view.removeFromParent();
  await field.time.move(unit, { alpha: 0 }, 260);
  unit.Release();
}

export const reserve: Acts["reserve"] = async (field, { fighter, record }, unit) => {
  const { time } = field;
  await fall(field, unit);
  field.picture("altermate", field.at(unit), -100);
  await time.wait(350);
  const next = field.enter(fighter, unit.slot);
  next.record = record ?? null;
  if (next.isOwn) {
    await time.wait(300);
    return;
  }
  field.arrange();
  next.alpha = 0;
  next.db.y = -60;
  time.move(next.db, { y: 0 }, 260);
  await time.move(next, { alpha: 1 }, 260);
};
