import { Ease, type Node, registered, Tween, UIEvent } from "#engine";
import { Entry } from "../entry";

/** How far the sky lanterns rise, in the picture's own measure. */
const STREET = 800;

/** So much of it lies below the screen. */
const FOOT = 90;

/** What moves in the scenery: lanterns in the wind, others on their way up, clouds and petals. */
@registered("game.ui.mainFace.StreetLife")
export class StreetLife extends Entry {
  private moves: Tween[] = [];

  OnLoad(): void {
    this.listenTo(this.mainFace, UIEvent.Resize, this.fit);
    this.fit();
    if (this.moves.length) return;
    const { lanterns, skyLanterns, clouds } = this.mainFace;
    this.moves = [
      ...lanterns.children.map((lantern, index) => sway(lantern as Node, index)),
      ...skyLanterns.children.map((lantern, index) => rise(lantern as Node, index)),
      ...clouds.children.map((cloud, index) => drift(cloud as Node, index)),
    ];
  }

  /** On long phones, too, the street reaches up to the sky. */
  private fit(): void {
    const { street, height } = this.mainFace;
    street.scaleX = street.scaleY = Math.max(1.09, (height + FOOT) / street.height);
  }

  override SetEnabled(enabled: boolean): void {
    super.SetEnabled(enabled);
    for (const move of this.moves) enabled ? move.resume() : move.pause();
    if (enabled) this.mainFace.petals.start();
    else this.mainFace.petals.stop();
  }
}

function sway(lantern: Node, index: number): Tween {
  lantern.angle = -5;
  return Tween.of(lantern, { loop: true })
    .to({ angle: 5 }, 1700 + 130 * index, Ease.sineInOut)
    .to({ angle: -5 }, 1700 + 130 * index, Ease.sineInOut);
}

/** Every one is somewhere else when the player comes. */
function rise(lantern: Node, index: number): Tween {
  const way = ((index * 5) % 6) / 6;
  const time = 26_000 + 3000 * index;
  lantern.y = STREET * (1 - way);
  return Tween.of(lantern, { loop: true })
    .to({ y: 0 }, time * (1 - way))
    .set({ y: STREET })
    .to({ y: STREET * (1 - way) }, time * way);
}

function drift(cloud: Node, index: number): Tween {
  return Tween.of(cloud, { loop: true })
    .to({ x: cloud.x + 90 }, 30_000 + 7000 * index, Ease.sineInOut)
    .to({ x: cloud.x }, 30_000 + 7000 * index, Ease.sineInOut);
}
