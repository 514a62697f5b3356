import { type Floor, field } from "./arenas";
import { cast } from "./cast";
import { described } from "./described";
import { figure } from "./figure";
import { bough } from "./home";
import { type PropName, props } from "./journey/props";
import { building, type Feature, garland, gradient, landscape, town, tree } from "./land";
import { type Mood, moods } from "./moods";
import type { Picture } from "./raster";
import { dice, INK } from "./sketch";

const FLOORS = new Set(["water", "court", "meadow", "melons", "ice", "embers"]);

/** "mood seed size feature" or "mood seed size floor top". A name with a folder is a picture of its own. */
function ground(name: string, line: string): Picture {
  const [moodName, number, size, place, top = 120] = line.split(" ");
  const [width, height] = size.split("x").map(Number);
  const [mood, seed] = [moods[moodName], Number(number)];
  const open = place === "bamboo" || place === "falls";
  const svg = FLOORS.has(place)
    ? `<svg viewBox="40 ${top} ${width} ${height}" width="${width}" height="${height}">${field({ mood: moodName, floor: place as Floor, seed })}</svg>`
    : landscape(
        width,
        height,
        mood,
        seed,
        open ? tree(width * 0.14, height * 0.86, height * 0.5, mood, seed) : town(width, height, mood, seed),
        place as Feature,
      );
  return { path: `assets/${name.includes("/") ? name : `stage/${name}`}.jpg`, width, height, svg };
}

/** Takes shadows and halos away and runs the cast's ink line around what is left: what can be tapped stands out so. */
const INKED = `<defs><filter id="inked" x="-10%" y="-10%" width="120%" height="120%"><feComponentTransfer in="SourceAlpha" result="solid"><feFuncA type="linear" slope="4" intercept="-2.4"/></feComponentTransfer><feMorphology in="solid" operator="dilate" radius="1.7" result="wide"/><feGaussianBlur in="wide" stdDeviation="0.7" result="soft"/><feComponentTransfer in="soft" result="fat"><feFuncA type="linear" slope="3" intercept="-0.6"/></feComponentTransfer><feFlood flood-color="${INK}"/><feComposite in2="fat" operator="in" result="line"/><feComposite in="SourceGraphic" in2="solid" operator="in" result="clean"/><feMerge><feMergeNode in="line"/><feMergeNode in="clean"/></feMerge></filter></defs>`;

/** "prop mood size seed". A prop stands at (0, 0), is about 100 high and at most 150 wide. */
function thing(name: string, line: string): Picture {
  const [prop, mood, size, seed] = line.split(" ");
  const [width, height] = size.split("x").map(Number);
  const svg = `${INKED}<ellipse cx="${width / 2}" cy="${height * 0.94}" rx="${width * 0.4}" ry="${width * 0.07}" fill="${INK}" opacity="0.4"/><g transform="translate(${width / 2} ${height * 0.94}) scale(${width / 160})"><g filter="url(#inked)">${props[prop as PropName](moods[mood], Number(seed))}</g></g>`;
  return { path: `assets/stage/thing_${name}.png`, width, height, svg };
}

/** "look height [left]": one of the cast, by its number or the end of its model's name. A name may hold a folder. */
function person(name: string, line: string): Picture {
  const [who, size, side] = line.split(" ");
  const found = [...cast.spirits, ...cast.suits, ...cast.heads].find(
    (one) => String(one.id) === who || ("model" in one && one.model.endsWith(who)),
  );
  if (!found) throw new Error(`nobody is called "${who}"`);
  const height = Number(size);
  const parts = figure(found.look)
    .parts.map(({ sketch }) => sketch.svg())
    .join("");
  const k = height / 370;
  return {
    path: name.includes("/") ? `${name}.png` : `assets/stage/who_${name}.png`,
    width: height,
    height,
    svg: `<ellipse cx="${height / 2}" cy="${height * 0.95}" rx="${height * 0.24}" ry="${height * 0.05}" fill="${INK}" opacity="0.35"/><g transform="translate(${height / 2} ${height * 0.95}) scale(${side ? -k : k} ${k})">${parts}</g>`,
    scale: 1.5,
  };
}

/** Somebody's head, to look over the edge of a sheet: "look [left] [bare]", bare without what they hold. */
function peek(name: string, line: string): Picture {
  const [who, ...how] = line.split(" ");
  const found = cast.spirits.find(({ id }) => String(id) === who);
  if (!found) throw new Error(`nobody is called "${who}"`);
  const { parts, face } = figure(found.look);
  const shown = parts.filter(({ bone }) => bone !== "weapon" || !how.includes("bare"));
  const k = 58 / face[2];
  return {
    path: `assets/stage/peek_${name}.png`,
    // wings, hats and tails have room at both sides
    width: 310,
    height: 180,
    svg: `<g transform="translate(155 112) scale(${how.includes("left") ? -k : k} ${k}) translate(${-face[0]} ${-face[1]})">${shown.map(({ sketch }) => sketch.svg()).join("")}</g>`,
  };
}

const WIDTH = 720;

/** The roofs of the town: lit at night behind the feet of panels, and as a pale drawing at the foot of a sheet. */
function skylines(): Picture[] {
  const row = (mood: Mood) =>
    [
      [40, 150, 1],
      [168, 120, 2],
      [292, 160, 1],
      [420, 96, 3],
      [532, 150, 1],
      [660, 136, 2],
    ]
      .map(([x, width, floors]) => building(x, 170, width, floors, mood))
      .join("");
  const picture = (name: string, svg: string): Picture => ({
    path: `assets/stage/roofs_${name}.png`,
    width: WIDTH,
    height: 170,
    svg,
    scale: 1,
    groups: ["common"],
  });
  const night = { ...moods.night, roof: "#261f4e", wall: "#3a3066" };
  const ink = { ...moods.day, roof: "#ffffff", wall: "#8a8a8a" };
  return [
    // dark at its foot, where some panels have a line of text
    picture(
      "night",
      `${row(night)}<defs>${gradient("foot", [
        [0, "#1c1639", 0],
        [1, "#1c1639", 0.85],
      ])}</defs><rect y="60" width="${WIDTH}" height="110" fill="url(#foot)"/>`,
    ),
    picture(
      "ink",
      `<defs><filter id="tone"><feColorMatrix type="luminanceToAlpha" result="tone"/><feFlood flood-color="#fff"/><feComposite in2="tone" operator="in"/></filter></defs><g filter="url(#tone)">${row(ink)}</g>`,
    ),
  ];
}

/** What hangs into a picture from above. */
function hangings(): Picture[] {
  const roll = dice(6);
  const strands = Array.from({ length: 26 }, (_, i) => {
    const [x, length] = [(i + 0.5) * (WIDTH / 26) + roll() * 10, 40 + roll() * 110 * (0.4 + Math.abs(i - 12.5) / 13)];
    const color = ["#b58af0", "#c9a4f7", "#9c7ae0"][i % 3];
    const bells = Array.from({ length: Math.round(length / 11) }, (_, k) => {
      const r = 8.5 * (1 - (k * 11) / (length * 1.25));
      return `<circle cx="${(x + (k % 2 ? 4 : -4)).toFixed(1)}" cy="${18 + k * 11}" r="${r.toFixed(1)}"/>`;
    }).join("");
    return `<g fill="${color}">${bells}</g>`;
  }).join("");
  const leaves = Array.from({ length: 44 }, (_, i) => {
    const x = i * 17 + roll() * 8;
    return `<ellipse cx="${x.toFixed(0)}" cy="${(8 + roll() * 16).toFixed(0)}" rx="17" ry="8" transform="rotate(${(roll() * 70 - 35).toFixed(0)} ${x.toFixed(0)} 12)" fill="${["#4f9c7c", "#3d8270", "#6cb588"][i % 3]}"/>`;
  }).join("");
  const picture = (name: string, height: number, svg: string): Picture => ({
    path: `assets/stage/hang_${name}.png`,
    width: WIDTH,
    height,
    svg,
    scale: 1,
  });
  // the lanterns' light is higher than the picture
  const edges = gradient("edges", [
    [0, "#fff", 0],
    [0.14, "#fff", 1],
    [0.84, "#fff", 1],
    [1, "#fff", 0],
  ]);
  const soft = `<defs>${edges}<mask id="soft"><rect width="${WIDTH}" height="150" fill="url(#edges)"/></mask></defs>`;
  return [
    picture("lanterns", 150, `${soft}<g mask="url(#soft)">${garland(-20, 6, 740, 14, 34, 7, 20)}</g>`),
    picture("wisteria", 190, strands + leaves),
    picture(
      "blossom",
      230,
      `<g transform="translate(-24 30) rotate(-4) scale(1.1)">${bough(4, 260)}</g><g transform="translate(744 20) scale(-1.2 1.2) rotate(-2)">${bough(9, 300)}</g>`,
    ),
  ];
}

/** Light from behind, in white for a tint; one pixel for two units, as nothing in it is sharp. */
function rays(): Picture {
  const roll = dice(11);
  const beams = Array.from({ length: 24 }, (_, i) => {
    const [angle, wide] = [((i + roll() * 0.7) / 24) * Math.PI * 2, 0.02 + roll() * 0.06];
    const at = (turn: number) =>
      `${(Math.cos(angle + turn) * 256).toFixed(1)},${(Math.sin(angle + turn) * 256).toFixed(1)}`;
    return `<path d="M0,0L${at(-wide)}L${at(wide)}Z" opacity="${(0.2 + roll() * 0.4).toFixed(2)}"/>`;
  }).join("");
  const stops = (list: [number, number][]) =>
    list.map(([at, alpha]) => `<stop offset="${at}" stop-color="#fff" stop-opacity="${alpha}"/>`).join("");
  return {
    path: "assets/stage/rays.png",
    width: 512,
    height: 512,
    svg:
      `<defs><radialGradient id="b" gradientUnits="userSpaceOnUse" r="256" cx="0" cy="0">${stops([
        [0, 1],
        [0.5, 0.55],
        [1, 0],
      ])}</radialGradient>` +
      `<radialGradient id="g">${stops([
        [0, 0.95],
        [0.2, 0.6],
        [0.5, 0.2],
        [1, 0],
      ])}</radialGradient></defs>` +
      `<g transform="translate(256 256)"><g fill="url(#b)">${beams}</g><circle r="220" fill="url(#g)"/></g>`,
    scale: 1,
  };
}

export function stagePictures(): Picture[] {
  const { grounds, things, people, peeks } = described();
  const draw = (list: Record<string, string>, make: (name: string, line: string) => Picture) =>
    Object.entries(list).map(([name, line]) => make(name, line));
  return [
    ...draw(grounds, ground),
    ...draw(things, thing),
    ...draw(people, person),
    ...draw(peeks, peek),
    ...skylines(),
    ...hangings(),
    rays(),
  ];
}
