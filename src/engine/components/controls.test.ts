/*
 * Checks buttons, toggles, radio buttons, text inputs and labels by way of the touches of a test
 * stage. The cases put a control on the stage, act on it by touch or by code, and compare its
 * state with what its listeners heard. Several of them rest on the difference between the two
 * ways: a change made by code stays silent, while one made by the player is reported. The label
 * cases check sizes and link areas that follow from the font size.
 */
import { describe, expect, it, vi } from "vitest";
import { Group } from "../display/group";
import { UIEvent } from "../events";
import type { SkinData } from "../skin/format";
import { createTestStage } from "../testing";
import "../index";
import type { TouchEvent } from "../touch/touch-event";
import { raiseTap } from "../touch/touches";
import { Button } from "./button";
import { Component } from "./component";
import { Label } from "./label";
import type { RadioButton } from "./radio-button";
import { TextInput } from "./text-input";
import { Toggle } from "./toggle";

/**
 * `labelDisplay` is the id under which a button looks for its text. The states change nothing in
 * the look; they have to be listed because a control only picks states that its skin knows.
 */
const skin: SkinData = {
  attrs: { width: 100, height: 80 },
  states: ["up", "down", "disabled", "upSelected"],
  children: [{ tag: "Label", id: "labelDisplay" }],
};

function sized<T extends Component>(control: T, x = 0): T {
  control.skinName = skin;
  control.x = x;
  return control;
}

describe("a button", () => {
  it("is down while it is pressed, and itself the target of the tap", () => {
    const stage = createTestStage();
    const button: Button = stage.addChild(sized(new Button()));
    button.label = "确定";
    const tapped = vi.fn();
    // The listener is on the stage, so it hears the tap as it comes up from below. The target must
    // be the button and not the label inside it, since the button takes no touches for its
    // children.
    stage.on(UIEvent.Tap, (event: TouchEvent) => tapped(event.target));
    stage.down(10, 10);
    expect(button.state).toBe("down");
    stage.up(10, 10);
    expect(button.state).toBe("up");
    expect(tapped).toHaveBeenCalledWith(button);
    expect(button.getPart<Label>("labelDisplay")?.text).toBe("确定");
  });

  it("comes up when the finger leaves or is taken away", () => {
    const stage = createTestStage();
    const button: Button = stage.addChild(sized(new Button()));
    stage.down(10, 10);
    stage.move(500, 500);
    // Letting go outside brings no `TouchEnd` on the button's own area; `followFinger` listens for
    // a release outside and for a cancelled touch as well.
    stage.up(500, 500);
    expect(button.state).toBe("up");
    stage.down(10, 10);
    stage.cancel();
    expect(button.state).toBe("up");
  });

  it("that is disabled leaves the tap to its row, but hears taps by code", () => {
    const stage = createTestStage();
    const row = stage.addChild(new Component());
    row.width = row.height = 200;
    const button = row.addChild(sized(new Button()));
    const heard: string[] = [];
    button.on(UIEvent.Tap, () => heard.push("button"));
    row.on(UIEvent.Tap, () => heard.push("row"));
    button.enabled = false;
    stage.tap(10, 10);
    // A disabled button is passed over by touches, so the row behind it is hit at the same point.
    expect([heard.join(), button.state]).toEqual(["row", "disabled"]);
    raiseTap(button);
    // A tap raised by code reaches the disabled button and goes on to its row, which adds
    // "button,row" to the first "row".
    expect(heard.join()).toBe("row,button,row");
    button.enabled = true;
    stage.tap(10, 10);
    expect(heard.join()).toBe("row,button,row,button,row");
  });
});

it("a toggle has flipped when the tap is heard, and reports only the player's changes", () => {
  const stage = createTestStage();
  const toggle = stage.addChild(sized(new Toggle()));
  const log: unknown[] = [];
  toggle.on(UIEvent.Tap, () => log.push(toggle.selected));
  toggle.on(UIEvent.Change, () => log.push("change"));
  toggle.selected = true;
  expect([log.length, toggle.state]).toEqual([0, "upSelected"]);
  stage.tap(toggle);
  // `Change` comes before the listener for the tap, which already reads false: the tap has flipped
  // the true that code set above.
  expect(log).toEqual(["change", false]);
});

it("radio buttons of one skin share the selection of their group", () => {
  const stage = createTestStage();
  const radio = (value: string) => ({
    tag: "RadioButton",
    id: `radio_${value}`,
    attrs: { group: "grade", value, x: Number(value) * 100, width: 80, height: 80 },
  });
  const panels = [0, 1].map((index) => {
    const panel: Component = stage.addChild(new Component());
    // The second button sits in a nested group, to show that the selection is shared across the
    // whole skin and not just among siblings.
    panel.skinName = { children: [radio("1"), { tag: "Group", children: [radio("2")] }] };
    panel.y = index * 100;
    return panel;
  });
  const [first, second] = ["radio_1", "radio_2"].map((name) => panels[0].getPart<RadioButton>(name) as RadioButton);
  const other = panels[1].getPart<RadioButton>("radio_1") as RadioButton;
  const changed = vi.fn();
  first.group.on(UIEvent.Change, () => changed(first.group.selectedValue));
  other.selected = true;
  first.group.selectedValue = 1;
  expect(changed).not.toHaveBeenCalled();
  stage.tap(second);
  // The second tap falls on the button already selected and must not be reported again.
  stage.tap(second);
  expect(changed.mock.calls).toEqual([["2"]]);
  // `other` has the same group name but belongs to another panel, so it keeps its selection.
  expect([first.selected, other.selected]).toEqual([false, true]);
});

it("a text input has the focus from a tap on it to a touch elsewhere", () => {
  const stage = createTestStage();
  const input = stage.addChild(new TextInput());
  Object.assign(input, { width: 300, height: 60, maxChars: 3, prompt: "名字" });
  const log: string[] = [];
  for (const type of [UIEvent.FocusIn, UIEvent.Change, UIEvent.FocusOut]) input.on(type, () => log.push(type));
  // Set before the focus and by code, so it must leave no `Change` in the log.
  input.text = "由代码";
  stage.tap(input);
  input.type("小明同学");
  stage.tap(600, 600);
  expect(log).toEqual([UIEvent.FocusIn, UIEvent.Change, UIEvent.FocusOut]);
  // Four characters were typed, and `maxChars` keeps the first three. They replace the earlier
  // text.
  expect([input.text, input.focused]).toEqual(["小明同", false]);
  // Nothing that listened on the stage during the focus may stay behind.
  expect(stage.ownListeners?.count()).toBe(0);
});

describe("a label", () => {
  it("has the size of its text, and wraps at a width from anywhere", () => {
    const stage = createTestStage();
    const label = stage.addChild(new Label("一二三四五六"));
    label.size = 20;
    // Six characters of 20 make 120.
    expect([label.width, label.height]).toEqual([120, 25]);
    label.width = 60;
    // At 60 wide, three characters fit on a line; two lines of 25 have the default spacing of 4
    // between them.
    expect([label.textWidth, label.textHeight]).toEqual([60, 25 + 4 + 25]);
    // NaN means that no width is set, so the wrapping falls back to `maxWidth`: four characters,
    // then two.
    label.width = Number.NaN;
    label.maxWidth = 80;
    expect([label.width, label.height]).toEqual([80, 54]);

    const box = stage.addChild(new Group());
    box.width = 60;
    const inside = box.addChild(new Label("一二三四五六"));
    Object.assign(inside, { size: 20, left: 10, right: 10 });
    // The margins leave 60 - 20 = 40, two characters to a line. Three lines and two gaps make 83,
    // and the group around them must grow to the height found after wrapping.
    expect([inside.width, inside.height, box.height]).toEqual([40, 25 * 3 + 8, 83]);
  });

  it("reports the link that was tapped", () => {
    const stage = createTestStage();
    const label = stage.addChild(new Label());
    label.size = 20;
    label.runs = [{ text: "去找" }, { text: "小明", href: "user:7", underline: true }, { text: "吧" }];
    const link = vi.fn();
    label.on(UIEvent.Link, link);
    stage.tap(10, 10);
    // The runs cover 0 to 40, 40 to 80 and 80 to 100. The tap at 10 meets a run without a link and
    // reports nothing; the one at 70 meets "小明", whose missing target arrives as undefined.
    stage.tap(70, 10);
    expect(link.mock.calls).toEqual([["user:7", undefined]]);
  });
});
