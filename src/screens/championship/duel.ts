import { type Group, Label, type Node } from "#engine";
import type { Component } from "#framework";
import type { ChamptionShipsPlayer } from "#protocol";
import { Championship } from "#rules";
import { text } from "#runtime";
import { EffectPlayer, PlayerHead } from "#uikit";

const DUEL = "ui_champtionships_duel";

function centred<N extends Node>(part: N, width: number, height: number): N {
  part.pivotX = width / 2;
  part.pivotY = height / 2;
  return part;
}

function headOf({ head, level, headframe }: ChamptionShipsPlayer): Node {
  const picture = centred(new PlayerHead(), 120, 120);
  picture.SetHeadData(head, level, headframe);
  return picture;
}

function line(content: string, style: string): Node {
  const label = new Label();
  Object.assign(label, { style, text: content, width: 240, align: "center" });
  return centred(label, 240, 34);
}

/** Two players run into each other. The result stops it before its end. */
export function playDuel(
  panel: Component,
  place: Group,
  own: ChamptionShipsPlayer | undefined,
  other: ChamptionShipsPlayer | undefined,
  ended: () => void,
): () => void {
  const effect = new EffectPlayer(panel, place, DUEL, (effect) => {
    for (const [prefix, player] of Object.entries({ Wo: own, Di: other })) {
      if (!player) continue;
      effect.replaceSlotDisplay(`${prefix}Header`, headOf(player));
      effect.replaceSlotDisplay(`${prefix}Name`, line(Championship.nameOf(player), "lightStrong"));
      effect.replaceSlotDisplay(`${prefix}Power`, line(player.region + text("jinbiaosai.sever"), "light"));
    }
  });
  const stop = () => effect.Release();
  effect.playOnce("normal", () => {
    stop();
    ended();
  });
  return stop;
}
