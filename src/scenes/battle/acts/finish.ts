import { Ease, Image } from "#engine";
import { Config, SpriteShow } from "#framework";
import type { Field } from "../field";
import type { Unit } from "../unit";
import { fall } from "./fall";

/** What somebody who falls to either side takes on the plate. */
const LYING_ROOM = 520;

/**
 * The blow that decides a fight is felt: light, and time nearly stands still while the camera leans in and the last ones are
 * thrown into the air. `struck`: others may have their blow still before them.
 */
export async function finish(field: Field, struck: readonly Unit[] = field.units): Promise<void> {
  const { time, camera, top, standing } = field;
  const falling = standing.filter((unit) => unit.isFalling);
  if (!field.isDeciding || falling.length === 0 || !falling.every((unit) => struck.includes(unit))) return;
  field.isDeciding = false;
  const light = new Image("assets/common/white.png");
  Object.assign(light, { width: Config.GameWidth, height: Config.GameHeight, alpha: 0.6 });
  top.addChild(light);
  time.move(light, { alpha: 0 }, 160, Ease.quadOut).then(() => light.destroy());
  const places = falling.map(({ place }) => place);
  if (!falling[0].isOwn) camera.frame(places, 160, 1.25, LYING_ROOM);
  for (const unit of falling) fall(field, unit, true);
  camera.shake(260, 22);
  await time.slow(0.25, 900);
}

/** Whoever has won rejoices, one after the other. */
export async function rejoice(field: Field): Promise<void> {
  const { time, standing, camera } = field;
  const isOwn = standing.every((unit) => unit.isOwn);
  camera.zoom(isOwn ? 1 : 0.62, 300, Ease.quadOut);
  field.showEdges();
  if (!isOwn && standing.some((unit) => unit.isOwn)) return time.wait(900);
  for (const unit of standing) {
    if (isOwn) unit.stepOut(time);
    await time.wait(70);
    unit.act(time, SpriteShow.mian_armtouchh);
  }
  await time.wait(1000);
}
