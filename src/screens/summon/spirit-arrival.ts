import { Ease, type Group, skinned, UIEvent } from "#engine";
import { audio, Component, DragonBones } from "#framework";
import type { SpiritConfig } from "#rules";
import { Game } from "#runtime";
import { playSound } from "#uikit";

type Act = "silence" | "rise" | "burst";

/** By grade: the rarer, the longer one holds one's breath. */
const acts: Record<number, readonly Act[] | undefined> = {
  4: ["rise", "burst"],
  5: ["silence", "rise", "burst"],
};

const lights: Record<string, number | undefined> = {
  fire: 0xff8a4a,
  water: 0x5fb8ff,
  wind: 0x62e0b0,
  earth: 0xf0b45c,
  thunder: 0xffd84a,
  shadow: 0xb07cff,
};

/** The colour of a spirit's element. */
export const lightOf = ({ model }: SpiritConfig): number => lights[model.Element ?? ""] ?? 0xffffff;

const EFFECT = "ui_effect_summon_arrival";
/** When the name is written, and how long a character takes. */
const NAME_AFTER = 560;
const MS_PER_CHARACTER = 300;
/** One sees it before it goes. */
const LAST_LOOK = 700;

/**
 * The entrance of a rare spirit: darkness, its outline, its colour, light, and its name in brush strokes. It lies over
 * everything else, and a tap skips it.
 */
export class SpiritArrival extends skinned(Component, "spirit_arrival") {
  private acts: Act[] = [];
  private done = () => {};
  private readonly petals = new DragonBones();

  /** Others come without much ado: `done` runs at once. */
  static play(spirit: SpiritConfig, stage: Group, done: () => void): SpiritArrival | undefined {
    const order = acts[spirit.data.Grade];
    if (!order) {
      done();
      return undefined;
    }
    const arrival = new SpiritArrival();
    Object.assign(arrival, { left: 0, right: 0, top: 0, bottom: 0, done, acts: [...order] });
    stage.addChild(arrival);
    arrival.onTap(arrival, arrival.leave);
    const name = `assets/spirits/name/name_${spirit.data.id}.png`;
    const files = [EFFECT, spirit.model.SpiritsModel].flatMap((armature) => DragonBones.getLoadResGroup(armature));
    const begin = () => arrival.begin(spirit, name);
    Game.Loader.load(["spirit_arrival", spirit.halfLengthPhotoImg, name, ...files], begin, null, false);
    return arrival;
  }

  private begin(spirit: SpiritConfig, name: string): void {
    if (this.destroyed) return;
    const light = lightOf(spirit);
    for (const part of [this.moon, this.tide, this.beams, this.rim, this.ripple]) part.tint = light;
    for (const part of [this.figure, this.shade, this.rim]) part.source = spirit.halfLengthPhotoImg;
    this.nameInk.source = name;
    this.nameInk.clip = { x: 0, y: 0, width: 400, height: 0 };
    this.seal.source = spirit.evaluateNoBgImg;
    this.saying.text = spirit.data.Describe_l;
    this.petals.Load(EFFECT);
    this.petals.tint = light;
    this.next();
  }

  private next(): void {
    const act = this.acts.shift();
    if (!act) {
      this.fade();
      return;
    }
    this[act].once(UIEvent.Complete, this.next, this);
    this[act].play();
    playSound(`arrival_${act}.mp3`);
    if (act === "silence") {
      this.hushMusic();
      return;
    }
    this.sparks.addChild(this.petals);
    this.petals.play(act, 1);
    if (act === "burst") this.write();
  }

  /** Until the light, or until somebody skips it. */
  private hushMusic(): void {
    const sounds = audio.getManager();
    sounds.pause(audio.AudioEnum.music);
    const goOn = this.own(() => sounds.resume());
    this.burst.once(UIEvent.Complete, goOn);
  }

  /** The brush goes down the name, and ink stays where it was. */
  private write(): void {
    const { nameInk, brush } = this;
    const height = nameInk.height;
    const ms = (height / nameInk.width) * MS_PER_CHARACTER;
    this.tween(nameInk.clip ?? nameInk)
      .wait(NAME_AFTER)
      .to({ height }, ms);
    this.tween(brush)
      .wait(NAME_AFTER)
      .set({ alpha: 1 })
      .to({ y: nameInk.y + height }, ms)
      .to({ alpha: 0 }, 200);
  }

  private fade(): void {
    this.tween<SpiritArrival>(this).wait(LAST_LOOK).to({ alpha: 0 }, 350, Ease.sineIn).call(this.leave, this);
  }

  private leave(): void {
    const { done } = this;
    this.destroy();
    done();
  }
}
