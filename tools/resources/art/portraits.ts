/*
 * Describes the small heads, names and places, and writes the large likenesses itself.
 * portraitPictures returns paths, sizes and SVG text for others to render. writePortraits goes
 * through the sittings, each a sitter with the cuts wanted: sketchOf builds the SVG text at once,
 * but rasterises it only when a cut asks for it, and the cut then crops or resizes that bitmap or
 * sets it before a backdrop. The map of drawings is shared by the module, so cuts of the same
 * document use one bitmap.
 */
import sharp, { type Sharp } from "sharp";
import type { Cache, Output } from "../output";
import { awakenedForms, cast, upsetForms } from "./cast";
import { type Figure, figure } from "./figure";
import { lettering } from "./lettering";
import { QUALITIES } from "./plates";
import { backdrop, cloudBanks, ELEMENTS, portrait, type Sitter, sparks } from "./portrait";
import { type Picture, pngOf, svgDocument } from "./raster";
import { ellipse, mix } from "./sketch";

type Box = [number, number, number, number];

function view(subject: Figure, [x, y, width, height]: Box): string {
  const drawing = subject.parts.map((part) => part.sketch.svg()).join("");
  // The nested svg has its own viewBox, so the figure keeps its coordinates; "slice" fills the
  // square and crops what reaches over.
  return `<svg width="100%" height="100%" viewBox="${x} ${y} ${width} ${height}" preserveAspectRatio="xMidYMid slice">${drawing}</svg>`;
}

function closeUp({ face: [x, y, radius] }: Figure): Box {
  // The face sits at 56 percent of the height, which leaves more room above for the hair. With a
  // radius of 50 at (0, -200) the square is 115 wide and starts at (-57.5, -264.4).
  const size = radius * 2.3;
  return [x - size / 2, y - size * 0.56, size, size];
}

function ground(color: string): string {
  return (
    `<defs><radialGradient id="ground" cx="0.5" cy="0.35" r="0.8"><stop offset="0" stop-color="${mix(color, "#fff6dc", 0.62)}"/><stop offset="1" stop-color="${mix(color, "#3a2c6e", 0.45)}"/></radialGradient></defs>` +
    `<rect width="100%" height="100%" fill="url(#ground)"/>`
  );
}

/** The face on a coloured ground, up to the edges. */
const square = (path: string, subject: Figure, color: string, size: number): Picture => ({
  path,
  width: size,
  height: size,
  svg: ground(color) + view(subject, closeUp(subject)),
});

const round = (path: string, subject: Figure, color: string, size: number): Picture => ({
  path,
  width: size,
  height: size,
  svg: `<clipPath id="disc"><path d="${ellipse(size / 2, size / 2, size / 2 - 1)}"/></clipPath><g clip-path="url(#disc)">${ground(color)}${view(subject, closeUp(subject))}</g>`,
});

/** Heads, names and places. */
export function portraitPictures(): Picture[] {
  const spirits = cast.spirits.flatMap(({ id, name, grade, element, head, look }): Picture[] => {
    const subject = figure(look);
    const color = ELEMENTS[element][1];
    return [
      {
        ...square(`assets/spirits/square/square_${head}.png`, subject, color, 104),
        also: [`assets/icon/head_face/head_face_${head}.png`],
      },
      round(`assets/spirits/circle/circle_${head}.png`, subject, color, 100),
      ...(grade >= 4
        ? [
            { path: `assets/spirits/limit_summon/limit_summon_name${id}.png`, ...lettering(name, 60, "title") },
            { path: `assets/ui/spirits_fall/spirits_fall_title_${id}.png`, ...lettering(name, 60, "gold") },
          ]
        : []),
    ];
  });
  // These share the path pattern of the spirits, so their head values have to differ from those,
  // or two entries would name one file.
  const awakened = awakenedForms.flatMap(({ element, head, look }): Picture[] => {
    const [subject, color] = [figure(look), ELEMENTS[element][1]];
    return [
      square(`assets/spirits/square/square_${head}.png`, subject, color, 104),
      round(`assets/spirits/circle/circle_${head}.png`, subject, color, 100),
    ];
  });
  // Quality counts from 1, the list of colours from 0. The round picture takes the colour of the
  // element instead.
  const guardians = cast.guardians.flatMap(({ id, quality, element, head, look }): Picture[] => {
    const subject = figure(look);
    return [
      square(`assets/icon/guardian/head_${head}.png`, subject, QUALITIES[quality - 1], 100),
      square(`assets/icon/guardian/head_${head}.jpg`, subject, QUALITIES[quality - 1], 140),
      round(`assets/icon/battle_guardian/battle_guardian_${id}.png`, subject, ELEMENTS[element][1], 120),
    ];
  });
  const suits = cast.suits.flatMap(({ id, look }): Picture[] => {
    const subject = figure(look);
    return [
      square(`assets/icon/head_face/head_face_10${id}.png`, subject, "#8f86c8", 110),
      square(`assets/icon/suit_half/suit_icon_${id}.png`, subject, "#8f86c8", 100),
    ];
  });
  const heads = cast.heads.map(({ id, look }) =>
    square(`assets/icon/head_face/head_face_${id}.png`, figure(look), mix(look.colors[0], "#c8c0e8", 0.4), 110),
  );
  const places = Object.keys(ELEMENTS).map(
    (element): Picture => ({
      path: `assets/icon/guardian/bg_${element}.jpg`,
      width: 720,
      height: 620,
      svg: backdrop(element, 720, 620),
    }),
  );
  return [...spirits, ...awakened, ...guardians, ...suits, ...heads, ...places];
}

/** One large drawing of somebody, in pixels. All other sizes are cut from it, because drawing takes long. */
const LARGE = { width: 660, height: 690 };
/**
 * Pixels per layout unit: 660 x 690 pixels are 440 x 460 units, and at a height of 460 portrait
 * works without further scaling.
 */
const SCALE = 1.5;

/**
 * Holds promises, not finished buffers, so that a second request during the drawing waits for the
 * same one. The key is the whole SVG text, hence any change of the sitter's drawing makes a new
 * entry.
 */
const drawings = new Map<string, Promise<Buffer>>();

/** What the large drawing is made from, and the drawing as soon as somebody asks for it. `above`: a share of its height. */
export function sketchOf(sitter: Sitter, above = 0): { document: string; draw(): Promise<Buffer> } {
  const [width, height] = [LARGE.width / SCALE, LARGE.height / SCALE];
  const room = above * height;
  const svg = portrait(sitter, width, height, room);
  // The additional room lies at negative y, so the figure stays where it is. With `above` 0.1 the
  // room is 46 units, and the picture becomes 506 units or 759 pixels high.
  const document = svgDocument({ x: 0, y: 0 - room, width, height: height + room, svg }, SCALE);
  const draw = () => {
    const drawing = drawings.get(document) ?? sharp(Buffer.from(document)).png({ compressionLevel: 1 }).toBuffer();
    drawings.set(document, drawing);
    return drawing;
  };
  return { document, draw };
}

type Cut = (drawing: Sharp, sitter: Sitter) => Promise<Sharp>;

const layer = (width: number, height: number, svg: string) =>
  sharp(Buffer.from(svgDocument({ x: 0, y: 0, width, height, svg })));

/** Wide things are cut off there. */
const softSides = async (width: number, height: number) => {
  // Only the first and last stop are transparent, since i % 3 is 0 for 0 and 3. At a width of 510
  // each side fades over about 31 pixels.
  const stops = [0, 0.06, 0.94, 1].map((at, i) => `<stop offset="${at}" stop-opacity="${i % 3 ? 1 : 0}"/>`).join("");
  const soft = `<linearGradient id="sides">${stops}</linearGradient><rect width="100%" height="100%" fill="url(#sides)"/>`;
  // With "dest-in" the drawing keeps its own colours and only its opacity is multiplied by that of
  // the mask.
  return { input: await layer(width, height, soft).png().toBuffer(), blend: "dest-in" as const };
};

/**
 * The middle.
 * Cards take a column of 150 x 230 at (95, 20) out of 340 x 460, so the face sits there.
 */
const half: Cut = async (drawing) => {
  const [width, height] = [510, LARGE.height];
  const middle = drawing.extract({ left: (LARGE.width - width) / 2, top: 0, width, height });
  return middle.composite([await softSides(width, height)]);
};

/**
 * By default resize crops what doesn't fit the proportions, so width and height should stay close
 * to 660 : 690, as in 220 x 230.
 */
const whole =
  (width: number, height: number): Cut =>
  async (drawing) =>
    drawing.resize(width, height).composite([await softSides(width, height)]);

/** Before a place of the element, up to the edges. */
const scene =
  (width: number, height: number, shift = 0): Cut =>
  async (drawing, { element = "fire" }) => {
    // The width follows from the height: 300 gives 287. With a width of 640 and a shift of 150 the
    // figure then starts at 327 and ends at 614, still inside the picture.
    const size = { width: Math.round((height * LARGE.width) / LARGE.height), height };
    const figure = await drawing.resize(size).png().toBuffer();
    const front = await layer(width, height, sparks(element, width, height))
      .png()
      .toBuffer();
    const left = Math.round((width - size.width) / 2 + shift);
    return layer(width, height, backdrop(element, width, height)).composite([
      { input: figure, left, top: 0 },
      { input: front },
    ]);
  };

const FIELD = { width: 560, height: 840, clouds: 516 };

const banks = (element: string) => cloudBanks(element, FIELD.width, FIELD.clouds, FIELD.height);

/** As tall as a screen: what a panel has to say stands on the clouds. */
const onClouds: Cut = async (drawing, { element = "fire" }) => {
  const { width, height, clouds } = FIELD;
  // The two sizes depend on each other: at a height of 585 the drawing becomes 559.6, rounded 560,
  // pixels wide, just what extract asks for. A smaller height would leave too little width, and
  // extract would fail.
  const figure = await drawing
    .resize({ height: 585 })
    .extract({ left: 0, top: 0, width, height: 585 })
    .png()
    .toBuffer();
  // Sparks and clouds share one layer over the figure, so the clouds can cover its lower edge.
  const front = await layer(width, height, sparks(element, width, clouds) + banks(element))
    .png()
    .toBuffer();
  return layer(width, height, backdrop(element, width, clouds + 60)).composite([
    { input: figure, left: 0, top: 0 },
    { input: front },
  ]);
};

interface Sitting {
  sitter: Sitter;
  /**
   * All paths of one entry receive the same bytes. The first path alone decides on JPEG or PNG and
   * on whether there is a small copy, so the others should be of the same kind.
   */
  cuts: [cut: Cut, ...paths: string[]][];
}

function sittings(): Sitting[] {
  const spirits = cast.spirits.map((sitter): Sitting => {
    // Renamed because `half` is also the name of the cut used below.
    const { id, grade, half: photo } = sitter;
    const cuts: Sitting["cuts"] = [
      [half, `assets/spirits/half/${photo}.png`],
      [onClouds, `assets/spirits/collect_hd/hd_${id}.png`],
      [
        whole(560, 585),
        `assets/spirits/story_hd/story_${id}.png`,
        `assets/spirits/spirits_falls/spirits_falls_${id}.png`,
      ],
    ];
    if (grade >= 4) cuts.push([whole(220, 230), `assets/spirits/limit_summon/limit_summon_piece${id}.png`]);
    return { sitter, cuts };
  });
  const awakened = awakenedForms.map(
    (sitter): Sitting => ({
      sitter,
      cuts: [
        [half, `assets/spirits/half/${sitter.half}.png`],
        [onClouds, `assets/spirits/collect_hd/hd_${sitter.id}.png`],
      ],
    }),
  );
  const upset = upsetForms.map(
    (sitter): Sitting => ({
      sitter,
      cuts: [[whole(560, 585), `assets/spirits/story_hd/story_${sitter.id}_upset.png`]],
    }),
  );
  const guardians = cast.guardians.map(
    (sitter): Sitting => ({
      sitter,
      cuts: [
        [half, `assets/spirits/half/${sitter.half}.png`],
        [whole(520, 545), `assets/icon/guardian/model_${sitter.id}.png`],
        [whole(300, 314), `assets/icon/datum_model/datum_${sitter.id}.png`],
      ],
    }),
  );
  const suits = cast.suits.map((sitter): Sitting => {
    const cuts: Sitting["cuts"] = [
      [half, `assets/icon/suit_half/${sitter.half}.png`],
      [whole(300, 314), `assets/icon/datum_model/${sitter.datum}.png`],
      [scene(640, 300, 150), `assets/icon/suit_reward/suit_reward${sitter.id}.jpg`],
    ];
    // in conversations the player wears what everybody begins with
    if (sitter.id === 1) cuts.push([whole(560, 585), "assets/spirits/story_hd/story_player.png"]);
    return { sitter, cuts };
  });
  // Bosses get the element "shadow" here and no role, so portrait falls back to its default role.
  const bosses = cast.bosses.map(
    ({ id, look }): Sitting => ({
      sitter: { look, element: "shadow" },
      cuts: [
        [whole(360, 377), `assets/ui/world_boss/boss_${id}.png`],
        [half, `assets/ui/three_boss/ui_three_boss_img${id}.png`],
      ],
    }),
  );
  return [...spirits, ...awakened, ...upset, ...guardians, ...suits, ...bosses];
}

/** Cards show the half-length picture at less than half its size. */
const SMALL = { width: 272 };

/** The half-length pictures. */
export async function writePortraits(out: Output, cache: Cache): Promise<void> {
  // Tiny samples of the backgrounds, used only as part of the cache keys: when the drawing of a
  // backdrop or of sparks changes, so do the keys, although the sitter's own document stays the
  // same.
  const places = Object.keys(ELEMENTS).map((element) => backdrop(element, 9, 9) + sparks(element, 9, 9));
  const fields = [places, Object.keys(ELEMENTS).map(banks)];
  const write = async ({ sitter, cuts }: Sitting) => {
    const { document, draw } = sketchOf(sitter);
    for (const [cut, ...paths] of cuts) {
      const data = await cache(["likeness", document, paths, cut === onClouds ? fields : places], async () => {
        // Runs only if the cache calls for it, so the large drawing isn't made for nothing. Every
        // cut gets a sharp object of its own, because the calls on it change it.
        const picture = await cut(sharp(await draw()), sitter);
        return paths[0].endsWith(".jpg") ? picture.jpeg({ quality: 82, mozjpeg: true }).toBuffer() : pngOf(picture);
      });
      // Determined before anything is written, because the small copies further down go by the
      // same list.
      const missing = paths.filter((path) => !out.has(path));
      await Promise.all(missing.map((path) => out.write(path, data)));
      if (!paths[0].startsWith("assets/spirits/half/")) continue;
      // Made from the finished cut, not from the large drawing, so the soft sides are already in
      // it: 510 x 690 becomes 272 x 368.
      const small = await cache(["small", SMALL, document, paths, places], () => pngOf(sharp(data).resize(SMALL)));
      await Promise.all(missing.map((path) => out.write(`small/${path}`, small)));
    }
  };
  // Sitters run side by side, while the cuts of one sitter follow one another.
  await Promise.all(sittings().map(write));
}
