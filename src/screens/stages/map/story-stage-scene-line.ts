import { Image, registered, UIEvent } from "#engine";
import { Component } from "#framework";
import { layWay } from "#uikit";

const HEIGHT = 30;
/** From the corner of a scene's icon to its middle. */
const MIDDLE = { x: 70, y: 90 };
const GROW = 500;

/** The way from one scene to the next, lit as far as the player may go. */
@registered("game.ui.missionStage.StoryStageSceneLine")
export class StoryStageSceneLine extends Component {
  private readonly lightImg: Image;
  private isLit = false;

  constructor(
    private readonly lineWidth: number,
    isSpecial: boolean,
  ) {
    super();
    this.touchEnabled = this.touchChildren = false;
    const picture = (name: string, width: number) => {
      const image = this.addChild(new Image(`assets/ui/story_stage/ui_story_stage_${name}.png`));
      image.fillMode = "repeat";
      image.width = width;
      image.height = HEIGHT;
      return image;
    };
    picture("gray", lineWidth);
    this.lightImg = picture(isSpecial ? "red" : "yellow", 0);
  }

  static Create(x1: number, y1: number, x2: number, y2: number, special = false): StoryStageSceneLine {
    const line = new StoryStageSceneLine(Math.hypot(x2 - x1, y2 - y1), special);
    layWay(line, { x: x1 + MIDDLE.x, y: y1 + MIDDLE.y }, { x: x2 + MIDDLE.x, y: y2 + MIDDLE.y });
    return line;
  }

  /** Tells when it is over, if it takes its time. */
  SetLight(on: boolean, animate = false): boolean {
    this.isLit = on;
    const width = on ? this.lineWidth : 0;
    const tween = this.tween(this.lightImg, { override: true });
    if (!animate) {
      this.lightImg.width = width;
      return on;
    }
    this.lightImg.width = this.lineWidth - width;
    tween.to({ width }, GROW).call(() => this.emit(UIEvent.Complete));
    return on;
  }

  GetLight(): boolean {
    return this.isLit;
  }

  override Release(): void {
    super.Release();
    this.removeFromParent();
  }
}
