/*
 * Lays out animated figures in a scrolling grid, four to a row, with a caption under each. The
 * resource names decide which figures exist; their skeletons and atlases are loaded first, and
 * then each cell builds a figure of its own from them.
 */
import { Group, Label, loadResource, Scroller, SkeletonFactory, type Texture } from "#engine";

/**
 * Holds the parsed data of every figure loaded so far; a figure can be built only after its files
 * have been parsed into it.
 */
const factory = new SkeletonFactory();
const CELL = 170;
/** More at once take long to load; a part of the name finds the others. */
const MOST = 40;

/** The figure of that name with all its clips; or those whose name contains it, with one clip each. */
export async function figureSheet(files: string[], name: string): Promise<Group> {
  const scroller = new Scroller();
  scroller.left = scroller.right = scroller.top = scroller.bottom = 0;
  const sheet = new Group();
  scroller.viewport = sheet;
  const skeletons = files
    .filter((file) => file.endsWith("_ske.json"))
    .map((file) => file.slice(0, -"_ske.json".length));
  // The slash demands the whole file name, so "fox" finds "a/fox" but not "a/redfox". An empty
  // name matches nothing here and then, as a part of every name, brings up the first 40.
  const chosen = skeletons.filter((path) => path.endsWith(`/${name}`));
  const cells: { path: string; clip: number }[] = [];
  const shown = chosen.length ? chosen : skeletons.filter((path) => path.includes(name)).slice(0, MOST);
  await Promise.all(shown.map((path) => loadFigure(path, files)));
  for (const path of shown) {
    // The single placeholder gives a searched figure one cell, which plays its first clip.
    const clips = chosen.length ? build(path).animation.names : [""];
    cells.push(...clips.map((_, clip) => ({ path, clip })));
  }
  cells.forEach(({ path, clip }, index) => {
    // Index 5 is the second cell of the second row: x is 176 + 85 + 8 = 269 and y is 210 + 170 =
    // 380.
    const x = (index % 4) * (CELL + 6) + CELL / 2 + 8;
    const y = Math.floor(index / 4) * (CELL + 40) + CELL;
    const figure = build(path);
    const clips = figure.animation.names;
    const bounds = figure.getLocalBounds();
    // Large figures shrink to fit 160 units, small ones keep their size: 320 by 200 gives 0.5. The
    // 1 among the bounds prevents a division by zero for an empty figure.
    const scale = Math.min(1, (CELL - 10) / Math.max(bounds.width, bounds.height, 1));
    Object.assign(figure, { x, y, scaleX: scale, scaleY: scale });
    figure.animation.play(clips[clip], 0);
    const caption = new Label(chosen.length ? clips[clip] : `${path.split("/").at(-1)} (${clips.length})`);
    Object.assign(caption, { size: 16, color: "#b5addb", x: x - CELL / 2, y: y + 8, width: CELL, align: "center" });
    sheet.addChild(figure);
    sheet.addChild(caption);
  });
  return scroller;
}

/** An atlas of several pages has them as "_tex_0", "_tex_1" and on. */
async function loadFigure(path: string, files: readonly string[]): Promise<void> {
  factory.parseSkeleton(await loadResource(`${path}_ske.json`));
  for (const page of files.filter((file) => file.startsWith(`${path}_tex`) && file.endsWith(".json"))) {
    factory.parseAtlas(await loadResource(page), await loadResource<Texture>(page.replace(".json", ".png")));
  }
}

function build(path: string) {
  const name = path.split("/").at(-1) ?? "";
  const armatures = factory.armatureNames(name);
  // A file may hold several armatures; one called "Sprite" is preferred, then "MovieClip", then
  // whichever comes first.
  return factory.build(["Sprite", "MovieClip"].find((one) => armatures.includes(one)) ?? armatures[0], name);
}
