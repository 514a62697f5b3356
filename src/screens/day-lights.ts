import type { Component, Group } from "#engine";
import type { BaseControl } from "#framework";
import { EffectPlayer } from "#uikit";

/** Where the gift lies in a cell, from its lower edge. */
const GIFT = 64;

/** Puts a light around the gift of each of these days. `place` holds nothing else, and has the same origin as their cells. */
export function lightDays(panel: BaseControl, place: Group, effect: string, cells: Component[]): void {
  for (const light of [...place.children] as EffectPlayer[]) light.Release();
  for (const { x, y, width, height, scaleX, scaleY } of cells) {
    const light = new EffectPlayer(panel, place, effect);
    light.x = x + (width / 2) * scaleX;
    light.y = y + (height - GIFT) * scaleY;
    light.scaleX = scaleX;
    light.scaleY = scaleY;
    light.playLoop("normal");
  }
}
