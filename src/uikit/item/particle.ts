import { type GravityParticles, registered, UIEvent } from "#engine";
import { Component } from "#framework";
import { Game, GlobalSystem } from "#runtime";

/** A particle effect that loads itself when it reaches the stage. */
@registered("aui.Particle")
export class Particle extends Component {
  /** Emits as long as it is on the stage. */
  openPanelPlay = false;
  resTextureName = "";
  resConfigName = "";
  private effectName = "";
  private system: GravityParticles | null = null;
  /** How long to emit once the system is there. */
  private wanted: number | undefined;

  constructor() {
    super();
    this.touchEnabled = false;
    this.touchThrough = true;
    this.once(UIEvent.AddedToStage, this.Load, this);
  }

  /** Its picture and its configuration bear the same name. */
  get resName(): string {
    return this.effectName;
  }

  set resName(name: string) {
    this.effectName = name.replace(".png", "");
    this.resTextureName = `${this.effectName}.png`;
    this.resConfigName = `${this.effectName}.plist`;
  }

  Load(): void {
    const files = [this.resTextureName, this.resConfigName];
    Game.Loader.load(files, () => this.build(), this, false);
  }

  private build(): void {
    const { wanted } = this;
    this.release();
    const system = GlobalSystem.getParticle(this.effectName);
    if (!system) return;
    this.system = system;
    if (this.openPanelPlay) {
      system.on(UIEvent.AddedToStage, () => system.start());
      system.on(UIEvent.RemovedFromStage, () => system.stop());
    }
    this.addChild(system);
    if (wanted !== undefined) system.start(wanted);
  }

  /** Emits for so many milliseconds, or until `stop`; as soon as its files are there. */
  start(ms = Number.POSITIVE_INFINITY): void {
    this.wanted = ms;
    this.system?.start(ms);
  }

  stop(): void {
    this.wanted = undefined;
    this.system?.stop();
  }

  release(removeResources = false): void {
    this.stop();
    this.system?.destroy();
    this.system = null;
    if (!removeResources) return;
    for (const file of [this.resTextureName, this.resConfigName]) Game.Loader.remove(file);
  }
}
