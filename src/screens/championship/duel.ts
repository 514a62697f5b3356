import { Group, Label, type Node } from "#engine";
import type { Component } from "#framework";
import type { ChamptionShipsPlayer } from "#protocol";
import { Championship } from "#rules";
import { text } from "#runtime";
import { EffectPlayer, PlayerHead } from "#uikit";
import { faceOf, showMember } from "./member-face";

/** The animation's places for the player and for the other one; the frame comes with the head. */
const SIDES = ["Wo", "Di"];
const HEAD = 120;
const LARGE = 1.35;
const TALL = 2;
const ARRIVAL_MS = 500;
const LINE = { width: 240, align: "center", maxLines: 1 };

function headOf(player: ChamptionShipsPlayer): Node {
  const face = new PlayerHead();
  showMember(face, player);
  return Object.assign(face, { pivotX: HEAD / 2, pivotY: HEAD / 2, scaleX: LARGE, scaleY: LARGE });
}

const line = (content: string, style: string): Node =>
  Object.assign(new Label(), { ...LINE, style, text: content, pivotX: LINE.width / 2, pivotY: 17 });

/** Comes running, and stands its ground. */
function fighterOf(panel: Component, player: ChamptionShipsPlayer, isRival: boolean): Node {
  const place = Object.assign(new Group(), { scaleX: isRival ? -TALL : TALL, scaleY: TALL });
  const figure = new EffectPlayer(panel, place, `who_${faceOf(player)}`);
  figure.playLoop("run");
  panel.after(ARRIVAL_MS, () => figure.playLoop("standby"));
  return place;
}

/** Two players run into each other. `ended` is called once, also when the animation is missing or a tap cuts it short. */
export function playDuel(
  panel: Component,
  place: Group,
  players: readonly (ChamptionShipsPlayer | undefined)[],
  ended: () => void,
): () => void {
  const effect = new EffectPlayer(panel, place, "ui_champtionships_duel", (effect) => {
    for (const [side, player] of players.entries()) {
      if (!player) continue;
      const slot = SIDES[side];
      effect.replaceSlotDisplay(`${slot}Figure`, fighterOf(panel, player, side > 0));
      effect.replaceSlotDisplay(`${slot}Header`, headOf(player));
      effect.replaceSlotDisplay(`${slot}Name`, line(Championship.nameOf(player), "lightStrong"));
      effect.replaceSlotDisplay(`${slot}Power`, line(player.region + text("jinbiaosai.sever"), "light"));
    }
  });
  let isOver = false;
  const end = () => {
    if (isOver) return;
    isOver = true;
    effect.Release();
    ended();
  };
  effect.playOnce("normal", end);
  return end;
}
