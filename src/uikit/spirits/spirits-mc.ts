import { registered, UIEvent } from "#engine";
import { Component, DragonBones, SpriteShow } from "#framework";

/** The moving figure of a spirit. It breathes, and strikes when it is tapped or when its owner asks. */
@registered("SpiritsMC")
export class SpiritsMC extends Component {
  /** The armature that is shown. */
  curModel = "";
  curAction: string = SpriteShow.standby;
  private figure: DragonBones | null = null;
  private struck: (() => void) | null = null;

  init(): void {
    this.touchEnabled = true;
    this.on(UIEvent.Tap, this.showSpiritsAtk, this);
  }

  /** The callback runs when a strike ends, or is cut short by another figure. */
  setAtkCall(owner: unknown, callback: () => void): void {
    this.struck = () => callback.call(owner);
  }

  refreshData(model: string): void {
    if (model === this.curModel) return;
    this.curModel = model;
    if (this.figure) {
      this.figure.removeLoopCompleteEvent(this.strikeEnded, this);
      this.struck?.();
      this.figure.Release();
    }
    const figure = new DragonBones();
    this.figure = figure;
    figure.Load(model, 1, () => {
      this.addChild(figure);
      figure.play(SpriteShow.standby, 0);
    });
  }

  showSpiritsAtk(): void {
    if (!this.figure) return;
    this.figure.addLoopCompleteEvent(this.strikeEnded, this);
    this.figure.stop();
    this.figure.play(SpriteShow.hit, 1);
  }

  private strikeEnded(): void {
    this.figure?.removeLoopCompleteEvent(this.strikeEnded, this);
    this.struck?.();
    this.curAction = SpriteShow.standby;
    this.figure?.play(SpriteShow.standby, 0);
  }

  override Release(): void {
    super.Release();
    this.off(UIEvent.Tap, this.showSpiritsAtk, this);
    this.curModel = "";
    this.curAction = SpriteShow.standby;
    this.struck = null;
    this.figure?.Release();
    this.figure = null;
  }
}
