import type { Node } from "../display/displayable";
import { Group } from "../display/group";
import { UIEvent } from "../events";
import { type Box, isSet, type Layout } from "../layout/box";
import { classNameOf, registerClass } from "../registry";
import { type BuiltSkin, buildSkin } from "../skin/build-skin";
import { createLayout } from "../skin/create-layout";
import type { LayoutData, SkinAttributes, SkinData } from "../skin/format";
import type { SkinAnimation } from "../skin/skin-animation";
import { StateBinding } from "../skin/state-binding";
import { defaultSkinOf, skinByName } from "../skin/theme";

/**
 * A group that a skin fills. The named parts of the skin become members, and so do its animations.
 * Without a skin of its own it takes the theme's for its class when it is first added to something.
 */
export class Component extends Group {
  animations: Record<string, SkinAnimation> = {};
  protected pressed = false;
  private wantedSkin: string | SkinData | null = null;
  private skin: BuiltSkin | null = null;
  private childrenCreated = false;
  private ownState: string | null = null;
  private shownState = "";
  private touchWhenEnabled: { self: boolean; children: boolean } | null = null;

  constructor() {
    super();
    this.touchEnabled = true;
    this.touchThrough = false;
    this.on(UIEvent.Added, this.complete, this);
  }

  /** A skin of the theme (an ending ".exml" is ignored) or a skin itself. Builds it at once; null takes it off. */
  get skinName(): string | SkinData | null {
    return this.wantedSkin;
  }

  set skinName(value: string | SkinData | null) {
    value ||= null;
    if (value === this.wantedSkin) return;
    this.wantedSkin = value;
    const data = typeof value === "string" ? skinByName(value) : value;
    if (value && !data) console.warn(`${classNameOf(this)}: no skin "${value}"`);
    this.applySkin(data ?? null);
    if (this.parent) this.complete();
  }

  /** Takes the skin that the class was made for (see `skinned`). */
  wearSkin(name: string): void {
    this.skinName = name;
  }

  /** A part whose name is put together at run time. */
  getPart<T extends Node = Node>(name: string): T | undefined {
    return this.skin?.parts.get(name) as T | undefined;
  }

  /** Called for each named part once it is a member. */
  protected partAdded(_name: string, _part: Node): void {}

  /** The skin goes: undo what `partAdded` did to things outside the skin. */
  protected partRemoved(_name: string, _part: Node): void {}

  /** Called once, when the component has its first skin and a parent. */
  protected createChildren(): void {}

  // ---- states

  /** The state that the skin shows. Set it to hold one; null leaves the choice to `getState`. */
  get state(): string {
    return this.ownState ?? this.getState();
  }

  set state(value: string | null) {
    this.ownState = value;
    this.updateState();
  }

  protected getState(): string {
    return this.enabled ? this.firstState("up") : this.firstState("disabled", "up");
  }

  /** The first of these states that the skin knows, else its first one. */
  protected firstState(...names: string[]): string {
    const states = this.skin?.data.states ?? [];
    return names.find((name) => states.includes(name)) ?? states[0] ?? "";
  }

  /** Call when something changed that `getState` depends on. */
  protected updateState(): void {
    const state = this.state;
    if (state === this.shownState) return;
    this.shownState = state;
    for (const binding of this.skin?.bindings ?? []) binding.apply(state);
  }

  /** Replaces all that the skin changes about one part in one state. */
  setStateAttributes(state: string, part: string, values: SkinAttributes): void {
    const node = this.getPart(part);
    if (!this.skin || !node) return;
    let binding = this.skin.bindings.find((other) => other.node === node);
    if (!binding) {
      binding = new StateBinding(node, {});
      this.skin.bindings.push(binding);
    }
    binding.override(state, values);
    if (state === this.shownState) binding.apply(state);
  }

  /** A disabled component takes no touches and shows its state "disabled"; taps raised by code still reach it. */
  get enabled(): boolean {
    return this.touchWhenEnabled === null;
  }

  set enabled(value: boolean) {
    if (value === this.enabled) return;
    if (this.touchWhenEnabled) {
      this.touchEnabled = this.touchWhenEnabled.self;
      this.touchChildren = this.touchWhenEnabled.children;
      this.touchWhenEnabled = null;
    } else {
      this.touchWhenEnabled = { self: this.touchEnabled, children: this.touchChildren };
      this.touchEnabled = this.touchChildren = false;
    }
    this.updateState();
  }

  /** For components that look different under a finger: keeps `pressed` and the state up to date. */
  protected followFinger(): void {
    const press = (pressed: boolean) => () => {
      this.pressed = pressed;
      this.updateState();
    };
    this.on(UIEvent.TouchBegin, press(true));
    const release = press(false);
    const ends = [UIEvent.TouchEnd, UIEvent.ReleaseOutside, UIEvent.TouchCancel, UIEvent.RemovedFromStage];
    for (const type of ends) this.on(type, release);
  }

  // ---- skin

  override measure(box: Box): void {
    super.measure(box);
    this.takeSkinSize(box);
  }

  /** Its skin or code sets this size, whatever it holds. */
  isFixed(side: "width" | "height"): boolean {
    const { explicitWidth, explicitHeight } = this.box;
    return (
      isSet(side === "width" ? explicitWidth : explicitHeight) || typeof this.skin?.data.attrs?.[side] === "number"
    );
  }

  private takeSkinSize(box: Box): void {
    const { width, height } = this.skin?.data.attrs ?? {};
    if (typeof width === "number") box.naturalWidth = width;
    if (typeof height === "number") box.naturalHeight = height;
  }

  override destroy(options?: Parameters<Group["destroy"]>[0]): void {
    for (const animation of Object.values(this.animations)) animation.stop();
    super.destroy(options);
  }

  private complete(): void {
    if (!this.wantedSkin && !this.skin) {
      const name = defaultSkinOf(this);
      if (name) this.applySkin(skinByName(name) ?? null);
    }
    if (!this.skin || this.childrenCreated) return;
    this.childrenCreated = true;
    this.createChildren();
  }

  private applySkin(data: SkinData | null): void {
    const members = this as Record<string, unknown>;
    if (this.skin) this.dropSkin(this.skin);
    if (!data) return;

    const skin = buildSkin(data);
    this.skin = skin;
    for (const [name, value] of Object.entries(data.attrs ?? {})) {
      if (name !== "width" && name !== "height") members[name] = value;
    }
    if (data.layout) this.layout = this.layoutOf(data.layout);
    skin.roots.forEach((root, index) => {
      this.addChildAt(root, index);
    });
    for (const animation of skin.animations) {
      this.animations[animation.id] = animation;
      this.setMember(animation.id, animation);
    }
    for (const [name, part] of skin.parts) this.setMember(name, part);
    for (const [name, part] of skin.parts) this.partAdded(name, part);
    this.shownState = this.state;
    for (const binding of skin.bindings) binding.apply(this.shownState);
    this.invalidate();
  }

  /** The skin's size goes before that of what the layout arranges. */
  private layoutOf(data: LayoutData): Layout {
    const layout = createLayout(data);
    const measure = layout.measure.bind(layout);
    layout.measure = (box) => {
      measure(box);
      this.takeSkinSize(box);
    };
    return layout;
  }

  private setMember(name: string, value: unknown): void {
    if (name in Component.prototype) console.warn(`Skin of ${classNameOf(this)}: "${name}" can't name a part`);
    else (this as Record<string, unknown>)[name] = value;
  }

  private dropSkin(skin: BuiltSkin): void {
    const members = this as Record<string, unknown>;
    this.skin = null;
    for (const animation of skin.animations) {
      animation.stop();
      delete members[animation.id];
    }
    this.animations = {};
    for (const [name, part] of skin.parts) {
      this.partRemoved(name, part);
      if (members[name] === part) delete members[name];
    }
    if (skin.data.layout) this.layout = null;
    for (const root of skin.roots) root.destroy();
  }
}

registerClass("Component", Component);
