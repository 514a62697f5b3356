/*
 * Plays the opening of a fight on the field's layers: a black cover fades while the cards appear
 * and the camera zooms, then two banners slide in, stay and leave. Each banner sums up one team's
 * guardian and total speed. Some animations are started without being awaited and overlap on
 * purpose; the awaited ones set the pace, and the enemy bars come back last.
 */
import { Component, Ease, Image, skinned } from "#engine";
import { Config } from "#framework";
import { type BattleInfo, CfgHead, type TacticInfo } from "#protocol";
import { Guardian } from "#rules";
import { Game, text } from "#runtime";
import { playSound } from "#uikit";
import type { Field } from "./field";

/** One team before a fight: who leads it, its guardian, and how quick it is. */
class Side extends skinned(Component, "battle_side") {
  constructor(side: TacticInfo, name: string, effectTitle: string) {
    super();
    const guardian = Game.ConfigData.getValue(CfgHead.guardian_data, side.guardianid);
    this.sideName.text = name;
    this.guardian.source = `assets/icon/battle_guardian/battle_guardian_${guardian?.id ?? "empty"}.png`;
    this.guardianName.text = guardian?.Name_l ?? text("battle.guarDianzName");
    this.guardianEffect.text = guardian ? text(effectTitle) + Guardian.getHalo(guardian) : "";
    // An id of "0" marks an empty place. Reserves count towards the speed as well as the starters.
    const fighters = [...side.spiritslist, ...side.reserverspiritslist].filter(({ id }) => id !== "0");
    this.speed.text = String(fighters.reduce((sum, { speed }) => sum + speed, 0));
  }
}

/** The dark lifts, the plate comes near, the cards are dealt, and both sides introduce themselves. */
export async function showOpening(field: Field, info: BattleInfo | null, enemyName: string): Promise<void> {
  const { time, top, hud, units, camera } = field;
  const black = new Image("assets/common/common_bg_black.png");
  Object.assign(black, { width: Config.GameWidth, height: Config.GameHeight });
  top.addChild(black);
  time.move(black, { alpha: 0 }, 700, Ease.sineOut).then(() => black.destroy());
  for (let place = 0; place < 5; place++) {
    const card = hud.card(place);
    card.alpha = 0;
    // Card 0 starts to show at 500 ms and card 4 at 820 ms, so the last is still fading in when
    // the 800 ms wait below ends.
    time.play(card, (tween) => tween.wait(500 + 80 * place).to({ alpha: 1 }, 150));
  }
  const bars = units.flatMap(({ isOwn, face }) => (face && !isOwn ? [face.view] : []));
  for (const bar of bars) bar.alpha = 0;
  camera.zoom(1, 1300);
  await time.wait(800);
  // Without both teams' data the banners are skipped, and the bars return at once.
  if (info?.attackTac && info.defendTac) await introduce(field, info.attackTac, info.defendTac, enemyName);
  for (const bar of bars) time.move(bar, { alpha: 1 }, 250);
}

async function introduce({ time, front }: Field, own: TacticInfo, enemy: TacticInfo, enemyName: string) {
  const { GameWidth: width, GameHeight: height } = Config;
  const above = new Side(enemy, enemyName, "battle.defGuardianzBuff");
  const below = new Side(own, own.name, "battle.atkGuardianzBuff");
  Object.assign(above, { x: width, y: Math.floor(height / 2) - 230 });
  Object.assign(below, { x: -width, y: Math.floor(height / 2) + 10 });
  front.addChild(above, below);
  time.move(above, { x: 0 }, 250, Ease.quadOut);
  // Both slides take 250 ms, so awaiting one covers both.
  await time.move(below, { x: 0 }, 250, Ease.quadOut);
  await time.wait(850);
  playSound("fight_begin.mp3");
  time.move(above, { x: width }, 200, Ease.quadIn);
  await time.move(below, { x: -width }, 200, Ease.quadIn);
  above.destroy();
  below.destroy();
}
