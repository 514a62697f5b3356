/*
 * Checks how a component takes on a skin, follows its states, changes to another skin and plays
 * the skin's animations. Most cases start from `showCard`, which puts a `Card` with the skin
 * `card` on a test stage; the expected positions and times follow from the numbers in that skin.
 * The theme is added once for the whole file, so its skin data is shared by all cases, and changes
 * made to one component must not show in another.
 */
import { afterEach, describe, expect, it, vi } from "vitest";
import type { Node } from "../display/displayable";
import type { Image } from "../display/image";
import { UIEvent } from "../events";
import type { SkinData } from "../skin/format";
import { addTheme } from "../skin/theme";
import { createTestStage } from "../testing";
import "../index";
import type { Button } from "./button";
import { Component } from "./component";
import type { Label } from "./label";

const card: SkinData = {
  attrs: { width: 200, height: 100 },
  states: ["up", "down", "disabled"],
  children: [
    { tag: "Label", id: "title", attrs: { text: "友" }, stateAttrs: { disabled: { text: "无", alpha: 0.5 } } },
    {
      tag: "Group",
      id: "row",
      attrs: { top: 40 },
      layout: { type: "horizontal", gap: 10 },
      children: [
        { tag: "Group", id: "first", attrs: { width: 30, height: 30 }, visibleIn: ["up"] },
        { tag: "Group", id: "second", attrs: { width: 30, height: 30 } },
      ],
    },
    {
      tag: "Button",
      id: "go",
      attrs: { panelClass: "game.ui.Friends", name: "tab_1", right: 0, width: 40, height: 40 },
    },
  ],
  animations: [
    {
      id: "shine",
      steps: [
        { target: "row", ms: 100, props: { alpha: 0 } },
        { target: "row", ms: 100 },
        { target: "title", ms: 50, props: { x: 80 } },
      ],
    },
  ],
};
addTheme({ defaults: { Component: "empty" }, skins: { card, empty: { attrs: { width: 7, height: 7 } } } });

class Card extends Component {
  /**
   * `declare` only gives the types: the members themselves are set by the component when the skin
   * is applied, and deleted when it goes.
   */
  declare title: Label;
  declare row: Node;
  declare first: Node;
  declare second: Node;
  declare go: Button & { panelClass: string };
  created = 0;
  seen: string[] = [];

  protected override partAdded(name: string): void {
    this.seen.push(name);
  }

  protected override createChildren(): void {
    this.created++;
  }
}

function showCard() {
  const stage = createTestStage();
  const view = new Card();
  // The skin is built here, before there is a parent. `createChildren` therefore waits for the
  // `Added` event that `addChild` raises.
  view.skinName = "card.exml";
  stage.addChild(view);
  return { stage, view };
}

afterEach(() => vi.restoreAllMocks());

describe("a skin", () => {
  it("gives members, size, free attributes and layout", () => {
    const { view } = showCard();
    expect([view.width, view.height]).toEqual([200, 100]);
    expect(view.title.text).toBe("友");
    // `right: 0` puts the button at 200 - 40 = 160. The part is found by its id "go", while `name`
    // and the unknown `panelClass` arrive as ordinary members.
    expect([view.go.x, view.go.name, view.go.panelClass]).toEqual([160, "tab_1", "game.ui.Friends"]);
    expect(view.second.x).toBe(40);
    // Parts are reported in the order of the skin data, a group before its children.
    expect(view.seen).toEqual(["title", "row", "first", "second", "go"]);
    expect(view.created).toBe(1);
  });

  it("changes with the state and back, keeping what code has set", () => {
    const { stage, view } = showCard();
    view.title.text = "小明";
    view.enabled = false;
    expect([view.title.text, view.title.alpha, view.first.visible]).toEqual(["无", 0.5, false]);
    // The hidden `first` gives up its place in the row: `second` moves from 30 + 10 = 40 to 0.
    expect(view.second.x).toBe(0);
    view.enabled = true;
    // The text comes back as "小明", set by code, and not as the "友" of the skin.
    expect([view.title.text, view.title.alpha, view.first.visible]).toEqual(["小明", 1, true]);
    // The point lies in the button, which spans 160 to 200 across and 0 to 40 down. Hitting it
    // shows that enabling has restored touches for the children too.
    expect(stage.touchedAt(180, 20)).toBe(view.go);
  });

  it("can get other values for one state of one part", () => {
    const { view } = showCard();
    view.setStateAttributes("disabled", "title", { text: "关" });
    view.enabled = false;
    // The new values replace the whole set for that state, so the skin's alpha of 0.5 no longer
    // applies.
    expect([view.title.text, view.title.alpha]).toEqual(["关", 1]);
    const { view: other } = showCard();
    other.enabled = false;
    expect(other.title.text).toBe("无");
  });

  it("keeps its size when a layout arranges its children", () => {
    const { view } = showCard();
    view.skinName = {
      attrs: { width: 300, height: 80 },
      layout: { type: "horizontal", gap: 5 },
      children: ["a", "b"].map((id) => ({ tag: "Group", id, attrs: { width: 20, height: 20 } })),
    };
    // The row itself needs only 20 + 5 + 20 = 45 by 20, but the size in the skin goes first. `b`
    // stands at 20 + 5 = 25.
    expect([view.width, view.height, view.getPart("b")?.x]).toEqual([300, 80, 25]);
  });

  it("leaves nothing behind when another one comes", () => {
    const { view } = showCard();
    // Kept in a variable because the member is gone once the skin has changed.
    const { title } = view;
    view.skinName = { children: [{ tag: "Image", id: "picture" }] };
    expect([title.destroyed, view.title, view.children.length]).toEqual([true, undefined, 1]);
    expect((view.getPart("picture") as Image).source).toBe(null);
    // A second skin doesn't run `createChildren` again.
    expect(view.created).toBe(1);
  });

  it("that is missing is reported and leaves a usable component", () => {
    const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
    const { stage } = showCard();
    const view = new Component();
    view.skinName = "nowhere";
    stage.addChild(view);
    expect(warn).toHaveBeenCalledOnce();
    expect(view.getPart("title")).toBeUndefined();
    // A wanted skin that isn't found still counts as a choice, so the theme's default, 7 wide, is
    // not taken in its place.
    expect(view.width).toBe(0);
  });

  it("comes from the theme if none was set", () => {
    const { stage } = showCard();
    expect(stage.addChild(new Component()).width).toBe(7);
  });
});

describe("an animation of a skin", () => {
  it("moves its parts side by side and reports its end", () => {
    const { stage, view } = showCard();
    const ends = vi.fn();
    view.animations.shine.on(UIEvent.Complete, ends);
    view.animations.shine.play();
    // Steps of one part follow each other, while different parts run together: `row` takes 100 +
    // 100 ms, `title` 50. At 120 ms both have reached their values, but the end comes only after
    // 200.
    stage.step(120);
    expect([view.row.alpha, view.title.x]).toEqual([0, 80]);
    expect(ends).not.toHaveBeenCalled();
    stage.step(120);
    expect(ends).toHaveBeenCalledOnce();
  });

  it("repeats until it is stopped, also from its own end", () => {
    const { stage, view } = showCard();
    const { shine } = view.animations;
    let ends = 0;
    shine.on(UIEvent.Complete, () => {
      // Stopping inside the listener must prevent the next round; 2000 ms would otherwise be time
      // enough for ten rounds of 200.
      if (++ends === 3) shine.stop();
    });
    shine.play(true);
    stage.step(2000);
    expect([ends, shine.playing]).toEqual([3, false]);
  });
});
