/*
 * Runs a gallery page for looking at skins, pictures, figures and widgets outside the normal
 * course of the game. The address's query chooses what is shown, and the menu is made of links
 * that change this query, so every choice loads the page anew. Theme and resource index are read
 * first, then the widget modules and the common pictures, and only then is the menu built and the
 * chosen view drawn. Picture pages are plain HTML; all others start the engine.
 */
import {
  addTheme,
  Component,
  loadResource,
  pageView,
  type ResourceIndexJson,
  Resources,
  startEngine,
  type ThemeData,
} from "#engine";
import { figureSheet } from "./figures";
import { fillSamples } from "./samples";
import { skinSheet } from "./skin-sheet";

/** Named here too, because the widgets' own modules are the whole game. */
const widgetPages = `cells cards bars lists wheels tips rewards manyRewards question notice npcQuestion purchase preview
  received messages busy curtain startUp`.split(/\s+/);
const ROOT = "resource/";
const query = new URLSearchParams(location.search);
const view = document.getElementById("view") as HTMLElement;

const json = (name: string) => fetch(ROOT + name).then((answer) => answer.json());

async function start(): Promise<void> {
  const index: ResourceIndexJson = await json("default.res.json");
  const theme: ThemeData = await json("default.thm.json");
  // Skins from the second file are added to the theme and replace those of the same name.
  Object.assign(theme.skins, ((await json("skins.json")) as ThemeData).skins);
  // Resources are found through this index, so it has to be read before the first of them is
  // loaded.
  Resources.index.read(index, ROOT);
  addTheme(theme);
  // Skins name widgets; one that is just being written shall not keep the others from being seen.
  const widgets = import.meta.glob(["/src/uikit/index.ts", "/src/screens/*/**/*.ts", "!**/*.test.ts"]);
  // Modules load one after another, and a failing one leaves only a warning in the console.
  for (const [file, load] of Object.entries(widgets)) await load().catch((error) => console.warn(file, error));
  const pictures = ["preload", "common"].flatMap((group) => Resources.index.group(group));
  // These pictures are awaited so that skins which use them don't appear with gaps.
  await Promise.all(pictures.map(({ name }) => loadResource(name)));

  document.body.classList.toggle("bare", query.has("bare"));
  const folders = skinFolders(theme);
  showMenu(theme, folders);
  if (query.get("page") === "pictures") showPictures(index);
  else await showStage(index, theme, folders);
  // Set only after the chosen view has been built, so a script can wait for it; if something above
  // throws, the mark stays absent.
  document.documentElement.dataset.ready = "yes";
}

async function showStage(index: ResourceIndexJson, theme: ThemeData, folders: Folders): Promise<void> {
  const stage = await startEngine({ view: pageView(view) });
  const skin = query.get("skin");
  // A skin in the address goes before any page, and a sheet of skins is what remains when neither
  // is asked for.
  if (skin) {
    const host = showSkin(theme, skin);
    stage.addChild(host);
    // With "plain" the skin stays as it was written, without sample content.
    if (query.has("plain")) return;
    fillSamples(host, theme);
    // lists make their rows with the first layout
    stage.validateNow();
    // The second pass reaches the rows that now exist; labels and images filled by the first keep
    // what they have.
    fillSamples(host, theme);
  } else if (query.get("page") === "figures") {
    const files = index.resources.map(({ name }) => name);
    stage.addChild(await figureSheet(files, query.get("name") ?? ""));
  } else if (query.get("page") === "widgets") {
    // Imported only when this page is asked for, so the other pages don't load it.
    const { showWidgets } = await import("./widgets");
    await showWidgets(stage, query.get("name") ?? "cells");
  } else {
    const names = folders.get(query.get("sheet") ?? "buttons") ?? [];
    // "from" starts the sheet at a later skin of the folder; without it the sheet starts at the
    // first.
    const first = names.indexOf(query.get("from") ?? names[0]);
    stage.addChild(skinSheet(theme, names.slice(first), query.get("ground") ?? "paper"));
  }
}

function showSkin(theme: ThemeData, name: string): Component {
  const host = new Component();
  host.skinName = name;
  const { width, height } = theme.skins[name]?.attrs ?? {};
  // A skin made for a full screen, at least 720 by 1280, is stretched over the stage. Smaller ones
  // are centred, as are those without a size, because a missing width becomes NaN and fails the
  // comparison.
  if (Number(width) >= 720 && Number(height) >= 1280) host.left = host.right = host.top = host.bottom = 0;
  else host.centerX = host.centerY = 0;
  const state = query.get("state");
  if (state) host.state = state;
  return host;
}

/** Names of the skins by their folders. */
type Folders = Map<string, string[]>;

function skinFolders(theme: ThemeData): Folders {
  const found: Folders = new Map();
  // Only the paths are used, so no skin file is loaded here. Sorting them fixes the order of
  // folders and names in the menu.
  for (const file of Object.keys(import.meta.glob("/resource/skins/**/*.xml")).sort()) {
    // The last two parts of the path count: "/resource/skins/buttons/round.xml" gives the folder
    // "buttons" and the name "round".
    const [folder, name] = file.replace(".xml", "").split("/").slice(-2);
    // A file whose skin the theme doesn't have is left out, so entriesOf can read each listed skin
    // without a check.
    if (theme.skins[name]) found.set(folder, [...(found.get(folder) ?? []), name]);
  }
  return found;
}

function showMenu(theme: ThemeData, folders: Folders): void {
  const menu = document.getElementById("menu") as HTMLElement;
  const search = document.createElement("input");
  search.placeholder = "skin";
  const list = document.createElement("div");
  const link = (text: string, address: string) => {
    const anchor = document.createElement("a");
    anchor.textContent = text;
    anchor.href = `?${address}`;
    // Marks the link to the page that is open now. The whole query is compared, so an added option
    // such as "plain" leaves no link marked.
    anchor.classList.toggle("open", location.search === anchor.search);
    return anchor;
  };
  const heading = (text: string) => Object.assign(document.createElement("h2"), { textContent: text });
  // The plain link stands for the first state, which is why only the later ones get links of their
  // own.
  const entriesOf = (name: string) => [
    link(name, `skin=${name}`),
    ...(theme.skins[name].states ?? []).slice(1).map((state) => link(`– ${state}`, `skin=${name}&state=${state}`)),
  ];
  // Runs again with each key typed. An empty search is part of every name and lists everything;
  // folders without a match lose their heading too.
  const fill = () => {
    const entries = [...folders].flatMap(([folder, names]) => {
      const found = names.filter((name) => name.includes(search.value));
      return found.length ? [heading(folder), ...found.flatMap(entriesOf)] : [];
    });
    list.replaceChildren(...entries);
  };
  search.addEventListener("input", fill);
  fill();
  menu.append(
    heading("Sheets"),
    ...["buttons", "common", "rows", "cells", "map"].flatMap((folder) => [
      link(folder, `sheet=${folder}`),
      link("– on indigo", `sheet=${folder}&ground=indigo`),
    ]),
    link("Icons", "page=pictures&name=assets/icon"),
    link("All pictures", "page=pictures&name=assets"),
    link("Figures", "page=figures"),
    heading("Widgets"),
    ...widgetPages.map((name) => link(name, `page=widgets&name=${name}`)),
    search,
    list,
  );
}

function showPictures(index: ResourceIndexJson): void {
  const filter = query.get("name") ?? "assets/icon";
  const grid = document.createElement("div");
  grid.className = "pictures";
  for (const { name, url, type } of index.resources) {
    // The filter is matched against the resource's name, while the picture is fetched by its url.
    if (type !== "image" || !name.includes(filter)) continue;
    const figure = document.createElement("figure");
    // Lazy loading keeps a list of many pictures from fetching them all at once.
    const image = Object.assign(document.createElement("img"), { src: ROOT + url, loading: "lazy" });
    const caption = Object.assign(document.createElement("figcaption"), { textContent: name.replace(/^assets\//, "") });
    figure.append(image, caption);
    grid.append(figure);
  }
  view.append(grid);
}

start();
