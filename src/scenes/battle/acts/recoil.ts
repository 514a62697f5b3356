import { Ease } from "#engine";
import { SpriteShow } from "#framework";
import type { Field } from "../field";
import type { FightTime } from "../time";
import type { Unit } from "../unit";

/** How long a blow holds the figure still: that gives it weight. */
const FREEZE = 70;
/** Struck figures flash twice: the player's dark red, enemies grey. */
const OWN_TINT = 0xa50303;
const ENEMY_TINT = 0x7b7676;
const FLASH = 140;
const BETWEEN = 60;

/** A struck figure stands still for a moment, is thrown back, and comes again. */
export async function recoil({ time, isCalm }: Field, unit: Unit, strength = 1): Promise<void> {
  const { db, isOwn } = unit;
  unit.act(time, SpriteShow.gethit);
  unit.face?.jolt();
  const back = (isOwn ? 18 : -20) * strength;
  time.play(db, (tween) => tween.to({ y: back }, 50, Ease.quadOut).wait(FREEZE).to({ y: 0 }, 220, Ease.backOut));
  db.timeScale(0);
  if (!isCalm) flash(time, unit);
  await time.wait(FREEZE);
  db.timeScale(1);
}

async function flash(time: FightTime, unit: Unit): Promise<void> {
  for (let times = 0; times < 2; times++) {
    unit.tint = unit.isOwn ? OWN_TINT : ENEMY_TINT;
    await time.wait(FLASH);
    unit.tint = 0xffffff;
    await time.wait(BETWEEN);
  }
}

/** A figure steps aside. */
export async function dodge({ time }: Field, unit: Unit): Promise<void> {
  await time.play(unit.db, (tween) => tween.to({ x: 60 }, 110, Ease.quadOut).wait(80).to({ x: 0 }, 170, Ease.quadIn));
}
