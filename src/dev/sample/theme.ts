/*
 * Describes the sample's look as plain data: trees of nodes with attributes, changes for each
 * state, layouts and one animation. Two helpers, plate and section, build the pieces that recur,
 * and the exported theme gathers the skins under their names. The sources must match pictures
 * stored in Resources, and the ids must match the parts that the sample's page reads.
 */
import type { SkinData, SkinNode, ThemeData } from "#engine";

const grid = "24,24,24,24";
/**
 * Zero on all four sides stretches a node over its parent.
 */
const fill = { left: 0, right: 0, top: 0, bottom: 0 };
/**
 * A stretched background picture. What is in more is spread last and at the top level, so attrs
 * given there would replace all of these instead of adding to them; the skins below pass
 * stateAttrs.
 */
const plate = (source: string, more: Partial<SkinNode> = {}): SkinNode => ({
  tag: "Image",
  attrs: { source, grid, ...fill },
  ...more,
});

/**
 * The plate comes before the label, so the text is drawn over it. The disabled look also marks the
 * open tab, since the sample's page disables that one.
 */
const button: SkinData = {
  attrs: { width: 200, height: 76 },
  states: ["up", "down", "disabled"],
  children: [
    plate("gold", { stateAttrs: { down: { source: "pressed" }, disabled: { source: "dark" } } }),
    {
      tag: "Label",
      id: "labelDisplay",
      attrs: { centerX: 0, centerY: 0, size: 28, bold: true, color: "#4a2f10" },
      stateAttrs: { disabled: { color: "#f0b84a" } },
    },
  ],
};

/**
 * stateAttrs list just what differs from the plain state. The knob, 48 wide, moves from x 8 to 64
 * and so keeps 8 free at either end: 64 + 48 = 112 of 120.
 */
const toggle: SkinData = {
  attrs: { width: 120, height: 72 },
  states: ["up", "upSelected"],
  children: [
    {
      tag: "Image",
      attrs: { source: "track", grid: "31,31,31,31", left: 0, right: 0, centerY: 0, height: 64 },
      stateAttrs: { upSelected: { source: "trackOn" } },
    },
    { tag: "Image", attrs: { source: "knob", x: 8, centerY: 0 }, stateAttrs: { upSelected: { x: 64 } } },
  ],
};

/**
 * The dot is shown in upSelected alone. At x 8 it sits in the middle of the knob: 8 + 28 + 8 = 44.
 */
const radio: SkinData = {
  attrs: { width: 130, height: 72 },
  states: ["up", "upSelected"],
  children: [
    { tag: "Image", attrs: { source: "knob", width: 44, height: 44, centerY: 0 } },
    { tag: "Image", attrs: { source: "dot", x: 8, centerY: 0 }, visibleIn: ["upSelected"] },
    { tag: "Label", id: "labelDisplay", attrs: { x: 56, centerY: 0, size: 26 } },
  ],
};

/**
 * In the text's attrs fill has to be spread first, so that left and right of 20 win over its zeros
 * and keep the text off the plate's edge.
 */
const input: SkinData = {
  attrs: { width: 400, height: 76 },
  states: ["up", "focus"],
  children: [
    plate("paper"),
    {
      tag: "Label",
      id: "textDisplay",
      attrs: { ...fill, left: 20, right: 20, verticalAlign: "middle", size: 26, color: "#3a2a18", maxLines: 1 },
    },
  ],
};

/**
 * Sets no width, because the page's list justifies its rows. The button's name, greet, is what the
 * page's tap listener compares, so the two must change together.
 */
const row: SkinData = {
  attrs: { height: 88 },
  states: ["up", "down", "upSelected"],
  children: [
    plate("dark", { stateAttrs: { down: { source: "panel" }, upSelected: { source: "coral" } } }),
    { tag: "Label", id: "title", attrs: { left: 24, centerY: 0, size: 26 } },
    {
      tag: "Button",
      id: "greet",
      attrs: { name: "greet", label: "问好", right: 12, centerY: 0, width: 120, height: 64 },
    },
  ],
};

/**
 * The height of 80 equals that of the strip that holds the cards, so they fit without vertical
 * scrolling.
 */
const card: SkinData = {
  attrs: { width: 110, height: 80 },
  states: ["up", "down"],
  children: [
    plate("paper"),
    { tag: "Label", id: "title", attrs: { centerX: 0, centerY: 0, size: 30, color: "#6b4a1d" } },
  ],
};

/**
 * A panel with 20 free on both sides. Positions of the children count from the section's corner,
 * not the page's. Sections don't push each other: they are set by hand at 92 to 392 and 408 to
 * 704, and the list's scroller starts at 720, which keeps gaps of 16. A change of height means
 * moving what follows.
 */
const section = (top: number, height: number, children: SkinNode[]): SkinNode => ({
  tag: "Group",
  attrs: { left: 20, right: 20, top, height },
  children: [plate("panel"), ...children],
});

/**
 * The strip scrolls sideways and the reader around it up and down, each with the other direction
 * off, so they don't compete for a drag.
 */
const reading: SkinNode[] = [
  { tag: "Label", id: "story", attrs: { size: 24, maxLines: 4 } },
  {
    tag: "Scroller",
    id: "strip",
    attrs: { height: 80, vertical: "off" },
    children: [{ tag: "List", id: "cards", layout: { type: "horizontal", gap: 8 } }],
  },
  { tag: "Label", id: "styled", attrs: { size: 26, stroke: 3, strokeColor: "#1b1538" } },
];

/**
 * The tab and level ids are made from the index, so the order of the labels decides which button
 * is tab_0. The animation finds star and heading by id. Its four steps of 250 ms add up to a
 * second and return scale and alpha to 1, so it can be played again from the same look.
 */
const page: SkinData = {
  children: [
    {
      tag: "Label",
      id: "heading",
      attrs: {
        text: "组件一览",
        centerX: 0,
        top: 24,
        size: 40,
        bold: true,
        color: "#f0b84a",
        stroke: 6,
        strokeColor: "#3a1d10",
      },
    },
    section(92, 300, [
      {
        tag: "Scroller",
        id: "reader",
        attrs: { left: 24, top: 16, width: 428, height: 268, horizontal: "off" },
        children: [{ tag: "Group", layout: { type: "vertical", gap: 12, align: "justify" }, children: reading }],
      },
      {
        tag: "BitmapLabel",
        id: "digits",
        attrs: { right: 24, top: 24, width: 200, align: "right", font: "digits" },
      },
      { tag: "Image", id: "star", attrs: { source: "coral", width: 64, height: 64, right: 92, bottom: 116 } },
      { tag: "Button", id: "shineButton", attrs: { label: "动画", right: 24, bottom: 20 } },
    ]),
    section(408, 296, [
      {
        tag: "Group",
        attrs: { left: 24, top: 20 },
        layout: { type: "horizontal", gap: 12 },
        children: ["全部", "好友", "申请"].map((label, index) => ({
          tag: "Button",
          id: `tab_${index}`,
          attrs: { name: `tab_${index}`, label },
        })),
      },
      { tag: "Toggle", id: "sound", attrs: { left: 24, top: 110 } },
      {
        tag: "Group",
        attrs: { left: 176, top: 110 },
        layout: { type: "horizontal", gap: 16 },
        children: ["简单", "普通", "困难"].map((label, index) => ({
          tag: "RadioButton",
          id: `level_${index}`,
          attrs: { group: "level", value: String(index), label },
        })),
      },
      { tag: "TextInput", id: "nameInput", attrs: { left: 24, top: 198, prompt: "输入名字", maxChars: 12 } },
      { tag: "Button", id: "addButton", attrs: { label: "加入", right: 24, top: 198 } },
    ]),
    {
      tag: "Scroller",
      id: "scroller",
      attrs: { left: 20, right: 20, top: 720, bottom: 92, horizontal: "off" },
      children: [
        {
          tag: "List",
          id: "list",
          layout: { type: "vertical", gap: 8, align: "justify" },
        },
      ],
    },
    {
      tag: "Label",
      id: "status",
      attrs: { left: 20, right: 20, bottom: 28, align: "center", size: 26, color: "#f7ecd6" },
    },
  ],
  animations: [
    {
      id: "shine",
      steps: [
        { target: "star", ms: 250, ease: "backOut", props: { scaleX: 1.4, scaleY: 1.4 } },
        { target: "star", ms: 250, props: { scaleX: 1, scaleY: 1 } },
        { target: "heading", ms: 250, props: { alpha: 0.3 } },
        { target: "heading", ms: 250, props: { alpha: 1 } },
      ],
    },
  ],
};

/**
 * defaults gives the skin for components that name none; the sample_ skins are asked for by name
 * in the page's classes. The shorthand entries take their names from the constants, so renaming
 * the constant button would also break its entry in defaults.
 */
export const theme: ThemeData = {
  defaults: { Button: "button", Toggle: "toggle", RadioButton: "radio", TextInput: "input" },
  skins: { button, toggle, radio, input, sample_row: row, sample_card: card, sample_page: page },
};
