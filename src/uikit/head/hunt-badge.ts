import { classByName, type Image } from "#engine";
import type { Component } from "#framework";

/** Shows the badge of the hunt master's buff until the release: the player's own, or by another's marks. */
export function showHuntBadge(owner: Component, image: Image, marks: number[] | null = null): void {
  const hunt = classByName("game.ui.activity.HuntMasterUI");
  image.visible = hunt?.RegistHuntMasterLogo(marks, image, !marks) ?? false;
  owner.own(() => hunt?.UnRegistHuntMasterLogo(image), image);
}
