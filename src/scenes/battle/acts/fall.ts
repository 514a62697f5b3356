import { Ease } from "#engine";
import { SpriteShow } from "#framework";
import type { Field } from "../field";
import { EnumRes } from "../names";
import type { Unit } from "../unit";
import type { Acts } from "./act";

/** So far behind its feet is the middle of a figure that lies on its back. */
const LYING = 110;

/** Somebody falls, once; settles when the place is free. `isLast`: the fight ends with it. */
export function fall(field: Field, unit: Unit, isLast = false): Promise<void> {
  unit.fallen ??= vanish(field, unit, isLast);
  return unit.fallen;
}

async function vanish(field: Field, unit: Unit, isLast: boolean): Promise<void> {
  const { time } = field;
  unit.isDeath = true;
  unit.dropAll();
  if (unit.isOwn) unit.face?.setDead();
  else unit.face?.view.removeFromParent();
  unit.act(time, SpriteShow.dead);
  if (isLast) await fly(field, unit);
  else await time.wait(200);
  const spot = field.at(unit, "feet", 40);
  if (!unit.isCard) spot.x -= LYING * unit.scaleX;
  field.effect(EnumRes.new_dead_effect, spot);
  await time.move(unit, { alpha: 0 }, 260);
  unit.Release();
  // its light still rises
  if (isLast) await time.wait(400);
}

/** Thrown high into the air, and down on the back. */
async function fly({ time, camera }: Field, { db }: Unit): Promise<void> {
  // a recoil may be under way
  await time.play(db, (tween) => tween.to({ y: -150 }, 220, Ease.quadOut).to({ y: 0 }, 220, Ease.quadIn), {
    override: true,
  });
  camera.shake(240, 16);
  await time.play(db, (tween) => tween.to({ y: -26 }, 80, Ease.quadOut).to({ y: 0 }, 80, Ease.quadIn).wait(120));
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
