/*
 * Moves a viewport inside a clipped window by finger, wheel or code. Each direction has an axis
 * that holds position and range; every change of position ends in showContent(), which places the
 * content and the bars. A drag comes in through grab(), follow() and letGo(), while throws, glides
 * and wheel moves advance in tick() on the clock. Both paths share `scrolling`, which keeps
 * ScrollStart and ScrollEnd in pairs. Ranges depend on sizes, so readSizes() comes before
 * decisions that need them.
 */
import { Clock } from "../clock";
import type { Node } from "../display/displayable";
import type { Group } from "../display/group";
import { UIEvent } from "../events";
import type { Box, Layout } from "../layout/box";
import { registerClass } from "../registry";
import type { TouchEvent, WheelMove } from "../touch/touch-event";
import { Component } from "./component";
import { ScrollAxis } from "./scroll-axis";
import { ScrollBar } from "./scroll-bar";
import { type Scrollable, ScrollFinger } from "./scroll-finger";

/** "auto": scrolls when the content is larger; "on": can always be pulled; "off": keeps to the scroller's size. */
export type ScrollPolicy = "auto" | "on" | "off";

const WHEEL_MS = 120;

/** Content that shows only what is seen of it. */
interface AreaContent {
  /**
   * Gets the exact position, not the rounded one at which the content is placed; it can be
   * negative while the content is pulled beyond its start.
   */
  showArea(x: number, y: number, width: number, height: number): void;
}

/** Shows a part of its viewport, which follows the finger. */
export class Scroller extends Component implements Scrollable {
  /** false: the content stops at its edges. */
  bounces = true;
  /** Share of its speed that thrown content keeps for each millisecond; 0: it stays where it is let go. */
  throwSpeed = 0.998;
  /** How far code may set the position beyond the edges. */
  overscroll = 0;
  readonly horizontalBar = new ScrollBar(false);
  readonly verticalBar = new ScrollBar(true);
  private content: Group | null = null;
  private readonly axisH = new ScrollAxis();
  private readonly axisV = new ScrollAxis();
  private policyH: ScrollPolicy = "auto";
  private policyV: ScrollPolicy = "auto";
  /**
   * True from ScrollStart to ScrollEnd, through a drag and the flight that follows it.
   */
  private scrolling = false;

  constructor() {
    super();
    this.layout = new ScrollerLayout(this);
    this.addChild(this.horizontalBar, this.verticalBar);
    // Caught on the way down, so that outer scrollers enlist before inner ones; ScrollFinger
    // relies on this order. The wheel is heard on the way up instead, where the innermost decides
    // first.
    this.capture(UIEvent.TouchBegin, this.touched, this);
    this.on(UIEvent.Wheel, this.wheeled, this);
    this.on(UIEvent.Resize, this.resized, this);
    this.on(UIEvent.RemovedFromStage, this.leave, this);
  }

  /** What is scrolled. In a skin the first child. */
  get viewport(): Group | null {
    return this.content;
  }

  set viewport(value: Group | null) {
    if (value === this.content) return;
    if (this.content) {
      this.content.off(UIEvent.Resize, this.resized, this);
      this.removeChild(this.content);
    }
    this.content = value;
    // New content starts at its beginning. This comes before resized(), which already shows the
    // content at these positions.
    this.axisH.position = this.axisV.position = 0;
    if (!value) return;
    value.on(UIEvent.Resize, this.resized, this);
    // At the bottom, so that the bars and other children stay above the content.
    this.addChildAt(value, 0);
    this.resized();
  }

  addContent([viewport, ...others]: Node[]): void {
    this.viewport = viewport as Group;
    for (const other of others) this.addChild(other);
  }

  get horizontal(): ScrollPolicy {
    return this.policyH;
  }

  set horizontal(value: ScrollPolicy) {
    this.policyH = value;
    this.invalidate();
  }

  get vertical(): ScrollPolicy {
    return this.policyV;
  }

  set vertical(value: ScrollPolicy) {
    this.policyV = value;
    this.invalidate();
  }

  get scrollH(): number {
    return this.axisH.position;
  }

  set scrollH(value: number) {
    this.moveTo(value, this.axisV.position);
  }

  get scrollV(): number {
    return this.axisV.position;
  }

  set scrollV(value: number) {
    this.moveTo(this.axisH.position, value);
  }

  get maxScrollH(): number {
    // Measured anew with each call, so the answer fits the present sizes.
    this.readSizes();
    return this.axisH.max;
  }

  get maxScrollV(): number {
    this.readSizes();
    return this.axisV.max;
  }

  /** Ends every motion of the content where it is. */
  stop(): void {
    this.axisH.stop();
    this.axisV.stop();
    this.end();
  }

  scrollTo(x: number, y: number, ms = 0): void {
    // A motion under way is ended first, with its own ScrollEnd; a glide then emits a new
    // ScrollStart, while a jump emits only Scroll.
    this.stop();
    if (ms <= 0) {
      this.moveTo(x, y);
      return;
    }
    this.readSizes();
    this.axisH.glideTo(this.axisH.within(x, this.overscroll), ms);
    this.axisV.glideTo(this.axisV.within(y, this.overscroll), ms);
    this.run();
  }

  // ---- fingers

  canFollow(distanceX: number, distanceY: number): boolean {
    this.readSizes();
    // The longer side decides, and a tie counts as vertical: (-80, -10) asks for horizontal
    // scrolling. With the policy "on" the answer is yes even if the content fits.
    return Math.abs(distanceX) > Math.abs(distanceY) ? this.scrollsH : this.scrollsV;
  }

  grab(): void {
    this.scrolling = true;
    this.horizontalBar.appear();
    this.verticalBar.appear();
    this.emit(UIEvent.ScrollStart);
  }

  follow(distanceX: number, distanceY: number): void {
    // The position runs against the finger: 10 px upwards is -10 and raises scrollV by 10. Once
    // grabbed, both axes follow if they scroll.
    if (this.scrollsH) this.axisH.follow(-distanceX, this.bounces);
    if (this.scrollsV) this.axisV.follow(-distanceY, this.bounces);
    this.moved();
  }

  letGo(speedX: number, speedY: number): void {
    this.axisH.throw(this.scrollsH && this.throwSpeed > 0 ? -speedX : 0);
    this.axisV.throw(this.scrollsV && this.throwSpeed > 0 ? -speedY : 0);
    // While something still moves, ScrollEnd is left to tick(); otherwise it comes at once.
    if (this.axisH.moving || this.axisV.moving) this.run();
    else this.end();
  }

  private get scrollsH(): boolean {
    return this.policyH === "on" || (this.policyH === "auto" && this.axisH.max > 0);
  }

  private get scrollsV(): boolean {
    return this.policyV === "on" || (this.policyV === "auto" && this.axisV.max > 0);
  }

  private touched(event: TouchEvent): void {
    if (!this.stage || !this.content) return;
    // Enlists before the check for motion, so that the finger which stops the content can drag it
    // on without being lifted.
    ScrollFinger.watch(this, event, this.stage);
    if (!this.axisH.moving && !this.axisV.moving) return;
    // a touch on moving content only stops it
    event.takeOver(this);
    event.stopPropagation();
    this.stop();
  }

  /** At its edge it leaves the wheel to the scroller around it. */
  private wheeled(event: WheelMove): void {
    this.readSizes();
    // Counts from the goal, not the position, so quick wheel moves add up: in a range of 100, two
    // of 60 aim at 60 and then at 100.
    const x = this.scrollsH ? this.axisH.within(this.axisH.goal + event.distanceX) : this.axisH.goal;
    const y = this.scrollsV ? this.axisV.within(this.axisV.goal + event.distanceY) : this.axisV.goal;
    // Nothing left to move here: the event goes on upwards, untouched.
    if (x === this.axisH.goal && y === this.axisV.goal) return;
    event.stopPropagation();
    this.axisH.glideTo(x, WHEEL_MS);
    this.axisV.glideTo(y, WHEEL_MS);
    this.run();
  }

  // ---- motion

  private run(): void {
    // After a drag `scrolling` is still set, so the flight emits no second ScrollStart.
    if (!this.scrolling) this.grab();
    Clock.onTick(this.tick, this);
  }

  private tick(): void {
    this.axisH.step(this.throwSpeed, this.bounces);
    this.axisV.step(this.throwSpeed, this.bounces);
    // Before end(), so that listeners get the last Scroll ahead of ScrollEnd.
    this.moved();
    if (!this.axisH.moving && !this.axisV.moving) this.end();
  }

  private end(): void {
    Clock.offTick(this.tick, this);
    if (!this.scrolling) return;
    // Cleared before the event is emitted: a listener may call scrollTo(), and that motion then
    // has its own start and end.
    this.scrolling = false;
    this.horizontalBar.fade();
    this.verticalBar.fade();
    this.emit(UIEvent.ScrollEnd);
  }

  private leave(): void {
    // Comes first, because ending the finger calls letGo(), which can start a flight; stop() then
    // takes it off the clock. Nothing is left to spring back after that, so clamp() brings the
    // positions into range.
    ScrollFinger.forget(this);
    this.stop();
    this.axisH.clamp();
    this.axisV.clamp();
  }

  private moveTo(x: number, y: number): void {
    this.readSizes();
    x = this.axisH.within(x, this.overscroll);
    y = this.axisV.within(y, this.overscroll);
    // Setting the same position again emits no Scroll.
    if (x === this.axisH.position && y === this.axisV.position) return;
    this.axisH.position = x;
    this.axisV.position = y;
    this.moved();
  }

  private moved(): void {
    this.showContent();
    this.emit(UIEvent.Scroll);
  }

  private showContent(): void {
    const { content, axisH, axisV } = this;
    if (!content) return;
    const { width, height } = this.box;
    // Placed on whole pixels, while the axes keep their fractions so that slow motion adds up.
    content.position.set(-Math.round(axisH.position), -Math.round(axisV.position));
    if ("showArea" in content) {
      (content as AreaContent).showArea(axisH.position, axisV.position, width, height);
    }
    this.horizontalBar.show(width, height, axisH.position, axisH.max);
    this.verticalBar.show(width, height, axisV.position, axisV.max);
  }

  // ---- sizes

  override sizeChanged(): void {
    this.clip = { x: 0, y: 0, width: this.box.width, height: this.box.height };
  }

  private readSizes(): void {
    void this.width;
    if (!this.content) return;
    // Content of 2000 in a window of 300 can move by 1700; content that is smaller gives 0, never
    // a negative range.
    this.axisH.max = Math.max(0, this.content.width - this.width);
    this.axisV.max = Math.max(0, this.content.height - this.height);
  }

  private resized(): void {
    // The old ranges must be kept before readSizes() overwrites them.
    const { max: oldH } = this.axisH;
    const { max: oldV } = this.axisV;
    this.readSizes();
    // Positions are corrected only at rest, and not where code may go beyond the edges. Content
    // shrinking from 1000 to 400 in a window of 300 cuts the range from 700 to 100, and a position
    // of 700 becomes 100.
    const free = !this.scrolling && this.overscroll === 0;
    if (free && this.axisH.max < oldH) this.axisH.clamp();
    if (free && this.axisV.max < oldV) this.axisV.clamp();
    this.showContent();
  }
}

/** Gives the viewport the room that it needs, and at least that of the scroller. */
class ScrollerLayout implements Layout {
  constructor(private readonly scroller: Scroller) {}

  measure(group: Box): void {
    const content = this.scroller.viewport?.box;
    group.naturalWidth = content?.wantedWidth ?? 0;
    group.naturalHeight = content?.wantedHeight ?? 0;
  }

  arrange(group: Box): void {
    const { viewport, horizontal, vertical } = this.scroller;
    for (const child of group.node.children as Node[]) {
      // The bars are left out of the layout and get their place from showContent().
      if (child !== viewport && child.includeInLayout) child.box.constrain(group.width, group.height);
    }
    if (!viewport) return;
    const { wantedWidth, wantedHeight } = viewport.box;
    // Content that wants 900 x 300 in a scroller of 200 x 300 gets 900 x 300 and can move by 600;
    // with `horizontal` "off" it gets 200 and that range is 0.
    viewport.box.setSize(
      horizontal === "off" ? group.width : Math.max(group.width, wantedWidth),
      vertical === "off" ? group.height : Math.max(group.height, wantedHeight),
    );
  }
}

registerClass("Scroller", Scroller);
