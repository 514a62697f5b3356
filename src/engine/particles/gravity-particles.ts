/*
 * Emits sprites and moves them in fixed steps of `TICK` while the emitter is on the stage and has
 * a configuration. A tick first ages and moves the living particles, then throws new ones, and
 * reports completion once emitting is over and none is alive. Dead particles stay children, shrunk
 * to nothing, and wait in `spare` for their next throw. Since places are written straight into the
 * local matrices, the emitter has to mark itself as changed afterwards.
 */
import { Sprite, type Texture } from "pixi.js";
import { Clock, TICK } from "../clock";
import { Group } from "../display/group";
import { uploadPicture } from "../display/renderer";
import { UIEvent } from "../events";
import { Textures } from "../resources/textures";
import { type ParticleConfig, readParticleConfig } from "./plist";

const RADIANS = Math.PI / 180;

/**
 * Evenly spread over value ± variance: 100 with 20 gives 80 to 120.
 */
const vary = (value: number, variance: number): number => value + variance * (Math.random() * 2 - 1);
const blend = (from: number, to: number, way: number): number => from + (to - from) * way;
/**
 * Clamped because a varied colour can leave the range 0 to 1; 0.5 becomes 127.
 */
const channel = (value: number): number => (value <= 0 ? 0 : value >= 1 ? 255 : (value * 255) | 0);

class Particle extends Sprite {
  life = 0;
  age = 0;
  atX = 0;
  atY = 0;
  speedX = 0;
  speedY = 0;
  radial = 0;
  tangential = 0;
  /**
   * This and the pairs below hold the value at birth and the one at the end of life, both rolled
   * once per throw.
   */
  size = [0, 0];
  turn = [0, 0];
  red = [0, 0];
  green = [0, 0];
  blue = [0, 0];
  opacity = [0, 0];

  /** Placed by the emitter alone. */
  override updateLocalTransform(): void {}

  hide(): void {
    // A matrix of zeros shrinks the sprite to nothing without taking it from the children.
    this.localTransform.set(0, 0, 0, 0, 0, 0);
  }
}

/** Particles thrown from a point or an area under gravity. Moves only on the stage; in the layout it is a point. */
export class GravityParticles extends Group {
  private config: ParticleConfig | null = null;
  private texture: Texture | null = null;
  private readonly living: Particle[] = [];
  private readonly spare: Particle[] = [];
  /** Milliseconds left to emit. */
  private emitting = 0;
  /** Part of a particle that is due. */
  private due = 0;

  /** Texture and configuration (the text of a ".plist") may come later: a start is kept until then. */
  constructor(texture: Texture | null = null, plist = "") {
    super();
    this.touchChildren = false;
    if (texture) this.setup(texture, plist);
    this.on(UIEvent.AddedToStage, this.run, this);
    this.on(UIEvent.RemovedFromStage, this.rest, this);
  }

  setup(texture: Texture, plist: string): void {
    // Moves the living to `spare` first, so that the loop below gives every particle the new
    // texture.
    this.clear();
    // Taken before the old one is dropped, so that setting the same texture again doesn't leave it
    // without this user in between.
    Textures.use(texture);
    if (this.texture) Textures.drop(this.texture);
    this.texture = texture;
    if (this.stage) this.bringPictures();
    for (const particle of this.spare) particle.texture = texture;
    this.config = readParticleConfig(plist);
    this.blendMode = this.config.blendFuncDestination === 1 ? "add" : "inherit";
    this.run();
  }

  /** Emits for a time, without one until `stop`. */
  start(ms = Number.POSITIVE_INFINITY): void {
    this.emitting = ms;
    this.run();
  }

  /** What was thrown lives out its time, unless it is to vanish at once. */
  stop(vanish = false): void {
    this.emitting = 0;
    if (vanish) this.clear();
  }

  get particleCount(): number {
    return this.living.length;
  }

  override bringPictures(): void {
    if (this.texture) uploadPicture(this.texture);
  }

  override measure(): void {}

  override destroy(options?: Parameters<Group["destroy"]>[0]): void {
    this.rest();
    if (this.texture) Textures.drop(this.texture);
    this.texture = null;
    super.destroy(options);
  }

  private run(): void {
    if (this.config && this.stage && (this.emitting > 0 || this.living.length > 0)) Clock.onTick(this.tick, this);
  }

  /**
   * Leaves `emitting` and the living as they are, so that `run` can resume where it paused.
   */
  private rest(): void {
    Clock.offTick(this.tick, this);
  }

  private clear(): void {
    for (const particle of this.living) particle.hide();
    this.spare.push(...this.living.splice(0));
    this._onUpdate();
  }

  private tick(): void {
    const config = this.config as ParticleConfig;
    // Backwards, because a particle that dies is replaced by the last one, which has already been
    // moved in this tick.
    for (let i = this.living.length - 1; i >= 0; i--) this.move(this.living[i], i, config);
    if (this.emitting > 0) {
      this.due += (TICK / 1000) * (config.maxParticles / Math.max(config.particleLifespan, 0.01));
      // `due` shrinks even when there is no room, so a full emitter saves up no burst for later.
      for (; this.due >= 1; this.due--) if (this.living.length < config.maxParticles) this.emitOne(config);
      this.emitting -= TICK;
    } else if (this.living.length === 0) {
      // Comes before the event, so that a listener calling `start` isn't unregistered again.
      this.rest();
      this.emit(UIEvent.Complete);
    }
    this._onUpdate();
  }

  private emitOne(c: ParticleConfig): void {
    // A sprite is made only when no dead one waits, which keeps the number of children from
    // growing with each throw.
    const p = this.spare.pop() ?? this.addChild(new Particle({ texture: this.texture as Texture }));
    const angle = vary(c.angle, c.angleVariance) * RADIANS;
    const speed = vary(c.speed, c.speedVariance);
    p.age = 0;
    p.life = Math.max(vary(c.particleLifespan, c.particleLifespanVariance), 0.01);
    p.atX = vary(c.sourcePositionx, c.sourcePositionVariancex);
    p.atY = vary(c.sourcePositiony, c.sourcePositionVariancey);
    p.speedX = speed * Math.cos(angle);
    p.speedY = speed * Math.sin(angle);
    p.radial = vary(c.radialAcceleration, c.radialAccelVariance);
    p.tangential = vary(c.tangentialAcceleration, c.tangentialAccelVariance);
    set(p.size, c.startParticleSize, c.startParticleSizeVariance, c.finishParticleSize, c.finishParticleSizeVariance);
    set(p.turn, c.rotationStart, c.rotationStartVariance, c.rotationEnd, c.rotationEndVariance);
    set(p.red, c.startColorRed, c.startColorVarianceRed, c.finishColorRed, c.finishColorVarianceRed);
    set(p.green, c.startColorGreen, c.startColorVarianceGreen, c.finishColorGreen, c.finishColorVarianceGreen);
    set(p.blue, c.startColorBlue, c.startColorVarianceBlue, c.finishColorBlue, c.finishColorVarianceBlue);
    set(p.opacity, c.startColorAlpha, c.startColorVarianceAlpha, c.finishColorAlpha, c.finishColorVarianceAlpha);
    this.living.push(p);
    this.place(p);
  }

  private move(p: Particle, index: number, c: ParticleConfig): void {
    const seconds = TICK / 1000;
    p.age += seconds;
    if (p.age >= p.life) {
      p.hide();
      this.living[index] = this.living[this.living.length - 1];
      this.living.pop();
      this.spare.push(p);
      return;
    }
    let x = p.atX - c.sourcePositionx;
    let y = p.atY - c.sourcePositiony;
    // At the source itself there is no direction: x and y stay 0, and only gravity acts.
    const distance = Math.max(Math.sqrt(x * x + y * y), 0.01);
    x /= distance;
    y /= distance;
    // Positive radial acceleration pushes away from the source, positive tangential at a right
    // angle to that: for a particle to the right of the source, downwards.
    p.speedX += seconds * (c.gravityx + p.radial * x - p.tangential * y);
    p.speedY += seconds * (c.gravityy + p.radial * y + p.tangential * x);
    p.atX += p.speedX * seconds;
    p.atY += p.speedY * seconds;
    this.place(p);
  }

  private place(p: Particle): void {
    const way = p.age / p.life;
    const { width, height } = p.texture;
    // Size is a width in pixels, and the height keeps the texture's proportions: 16 on a texture
    // 32 wide gives 0.5.
    const scale = Math.max(blend(p.size[0], p.size[1], way), 0) / width;
    const angle = blend(p.turn[0], p.turn[1], way) * RADIANS;
    const cos = Math.cos(angle) * scale;
    const sin = Math.sin(angle) * scale;
    // The matrix turns about the texture's corner, so half the turned size is taken off to keep
    // the centre at `atX`, `atY`: an unturned 16 × 16 at 0, 0 has its corner at -8, -8.
    const x = p.atX - (cos * width - sin * height) / 2;
    const y = p.atY - (sin * width + cos * height) / 2;
    p.localTransform.set(cos, sin, -sin, cos, x, y);
    const red = channel(blend(p.red[0], p.red[1], way));
    const green = channel(blend(p.green[0], p.green[1], way));
    p.tint = (red << 16) | (green << 8) | channel(blend(p.blue[0], p.blue[1], way));
    p.alpha = Math.max(0, Math.min(blend(p.opacity[0], p.opacity[1], way), 1));
  }
}

function set(range: number[], start: number, startVariance: number, end: number, endVariance: number): void {
  range[0] = vary(start, startVariance);
  range[1] = vary(end, endVariance);
}
