import type { Node } from "../display/displayable";
import { Image, type ImageSource } from "../display/image";
import { registerClass } from "../registry";
import { Component } from "./component";
import { Label } from "./label";

/**
 * States "up", "down" and "disabled"; the last one is also the look of the chosen tab. The skin may show a text
 * in its part `labelDisplay` and a picture in `iconDisplay`. Touches never reach the parts: the target is the button.
 */
export class Button extends Component {
  declare labelDisplay?: Label;
  declare iconDisplay?: Image;
  private labelText: string | null = null;
  private iconSource: ImageSource = null;

  constructor() {
    super();
    this.touchChildren = false;
    this.followFinger();
  }

  override get label(): string {
    return this.labelText ?? this.labelDisplay?.text ?? "";
  }

  override set label(value: string) {
    this.labelText = value;
    if (this.labelDisplay) this.labelDisplay.text = value;
  }

  get icon(): ImageSource {
    return this.iconSource ?? this.iconDisplay?.source ?? null;
  }

  set icon(value: ImageSource) {
    this.iconSource = value;
    if (this.iconDisplay) this.iconDisplay.source = value;
  }

  protected override partAdded(name: string, part: Node): void {
    super.partAdded(name, part);
    if (name === "labelDisplay" && part instanceof Label && this.labelText !== null) part.text = this.labelText;
    if (name === "iconDisplay" && part instanceof Image && this.iconSource !== null) part.source = this.iconSource;
  }

  protected override getState(): string {
    if (!this.enabled) return this.firstState("disabled", "up");
    return this.pressed ? this.firstState("down", "up") : this.firstState("up");
  }
}

registerClass("Button", Button);
