/*
 * Compiles short skin texts held in memory and compares the plain data, the parts and the exact
 * messages that come out. Every test goes through one helper, which stands in for the picture,
 * widget and panel lookups and gathers the reported problems in a fresh list per call. The tests
 * therefore share nothing but the constant theme.
 */
import { expect, test } from "vitest";
import { compileSkins, type SkinContext } from "./skins";

/**
 * `body` has to be here: a label without a style falls back to it, and its absence would add a
 * problem to such tests.
 */
const theme = {
  colors: { gold: "#f0b84a" },
  numbers: { margin: 24 },
  labels: { body: { size: 24 }, title: { size: 36, bold: true }, ink: { color: "#3b2c52", onPaper: true } },
  defaults: {},
};

function compile(files: Record<string, string>) {
  const problems: string[] = [];
  const context: SkinContext = {
    theme,
    // Gives all three possible answers: borders, null for a picture that has none, and undefined
    // for one that does not exist.
    picture: (source) => (source === "card.png" ? [8, 8, 8, 8] : source === "icon.png" ? null : undefined),
    hasWidget: (name) => name === "aui.Button",
    hasPanel: (name) => name === "game.ui.Bag",
    report: (message) => problems.push(message),
  };
  const sources = Object.entries(files).map(([name, text]) => ({ name, file: `${name}.xml`, text }));
  return { skins: compileSkins(sources, context), problems };
}

// Written attributes win over the style, so size 30 replaces 36 while bold stays. "12" and "7"
// stay text because `text` and `panelParam` are textual. The grid comes from the base source
// alone, so the down state gets none.
test("resolves the theme, states and sizes into plain data", () => {
  const { skins, problems } = compile({
    row: `<Skin width="640" states="up,down">
      <Image source="card.png" source.down="icon.png" width="50%"/>
      <Label id="title" style="title" size="30" color="@gold" text="12" left="@margin"/>
      <Group layout="tile" columns="3" gap="4"><aui.Button id="btn" panelParam="7" visibleIn="down"/></Group>
    </Skin>`,
  });
  expect(problems).toEqual([]);
  expect(skins.get("row")?.data).toEqual({
    attrs: { width: 640 },
    states: ["up", "down"],
    children: [
      {
        tag: "Image",
        attrs: { source: "card.png", percentWidth: 50, grid: [8, 8, 8, 8] },
        stateAttrs: { down: { source: "icon.png" } },
      },
      { tag: "Label", id: "title", attrs: { size: 30, bold: true, color: "#f0b84a", text: "12", left: 24 } },
      {
        tag: "Group",
        layout: { type: "tile", columns: 3, gap: 4 },
        children: [{ tag: "aui.Button", id: "btn", attrs: { panelParam: "7" }, visibleIn: ["down"] }],
      },
    ],
  });
});

test("a way leads to a panel that is there or to come", () => {
  const way = (panel: string) => `<Skin><aui.Button panelClass="${panel}"/></Skin>`;
  const { problems } = compile({ good: way("game.ui.Bag"), bad: way("game.ui.Bug") });
  expect(problems).toEqual(['bad.xml:1: there is no panel "game.ui.Bug"']);
});

// The gold has a luminance of about 0.53, above the limit of 0.35, so the second label loses
// `onPaper`; the ink colour, at about 0.03, keeps it.
test("a label on paper has dark letters", () => {
  const { skins } = compile({ row: `<Skin><Label style="ink"/><Label style="ink" color="@gold"/></Skin>` });
  expect(skins.get("row")?.data.children?.map(({ attrs }) => attrs?.onPaper)).toEqual([true, false]);
});

// The override `top_title` loses `top_` on its way into the ribbon and meets `title` there, while
// the part itself is named "a_" + "top_" + "title". Giving an id replaces that whole name, hence
// `second`.
test("takes pieces in through pieces, with their parts renamed and filled", () => {
  const { skins, problems } = compile({
    ribbon: `<Skin width="440" height="84"><Label id="title"/></Skin>`,
    dialog: `<Skin width="640" height="600"><Use skin="ribbon" prefix="top_" centerX="0"/></Skin>`,
    panel: `<Skin>
      <Use skin="dialog" prefix="a_" top_title.text="One" left="8" right="8"><Image id="own" source="icon.png"/></Use>
      <Use skin="dialog" top_title.id="second"/>
    </Skin>`,
  });
  expect(problems).toEqual([]);
  const panel = skins.get("panel");
  expect([...(panel?.parts ?? [])]).toEqual([
    ["a_top_title", "Label"],
    ["own", "Image"],
    ["second", "Label"],
  ]);
  const [first] = panel?.data.children ?? [];
  // Left and right together fix the width, so the dialog's 640 is not taken over, but its height
  // is.
  expect(first.attrs).toEqual({ left: 8, right: 8, height: 600 });
  expect(first.children?.[0].children?.[0].attrs).toEqual({ size: 24, text: "One" });
});

test.each([
  ["<Skin>\n<Imagee/></Skin>", "a.xml:2: unknown tag <Imagee>"],
  ["<Skin>\n\n<Image sorce='x'/></Skin>", 'a.xml:3: unexpected "<"'],
  ['<Skin>\n<Image colour="1"/></Skin>', 'a.xml:2: <Image> has no attribute "colour"'],
  ['<Skin><Image id="a"/>\n<Label id="a"/></Skin>', 'a.xml:2: id "a" is given twice'],
  ['<Skin><Image id="parent"/></Skin>', 'a.xml:1: id "parent" is a member of every component'],
  ['<Skin><Image source="no.png"/></Skin>', 'a.xml:1: there is no picture "no.png"'],
  ["<Skin><aui.Nothing/></Skin>", "a.xml:1: unknown tag <aui.Nothing>"],
  ['<Skin><Image alpha.over="1"/></Skin>', 'a.xml:1: unknown state "over"'],
  ['<Skin><Label color="@goldd"/></Skin>', 'a.xml:1: the theme has no "@goldd"'],
  ['<Skin><Use skin="a"/></Skin>', "a.xml:1: a takes itself in"],
  ['<Skin><Use skin="b" titel.text="x"/></Skin>', 'a.xml:1: b has no part "titel"'],
  ["<Skin>\n<Group>\n</Skin>", "a.xml:3: </Skin> closes nothing"],
])("refuses %s", (text, problem) => {
  // The whole list is compared, so a mistake must give exactly one message, without others in its
  // wake.
  expect(compile({ a: text, b: "<Skin/>" }).problems).toEqual([problem]);
});
