/*
 * Collects the pictures and rigs of the other modules and writes them out together with portraits,
 * covers, fonts, emitters, land and sounds. A picture takes one of two ways: it is rendered and
 * written as a file of its own, or it is rendered as a frame and packed into one of the SHEETS.
 * sheetOf alone makes that choice, and both halves of buildArt ask it, so that no picture is lost
 * or written both ways. The single files and rigs run side by side; the sheets follow one after
 * another.
 */
import type { Cache, Output } from "../output";
import { writeSheet } from "../sheet";
import { arenaPictures } from "./arenas";
import { awakenedForms, cast, faces, whiteWolf } from "./cast";
import { challengePictures } from "./challenges";
import { writeCovers } from "./covers";
import { effects } from "./effects";
import { bossClips, fighterClips, marchClips, runnerClips, visitorClips, wandererClips } from "./figure/clips";
import { figureRig } from "./figure/rig";
import { writeFonts } from "./fonts";
import { helpPictures } from "./help";
import { homePictures } from "./home";
import { iconPictures } from "./icons";
import { journeyPictures } from "./journey";
import { unwritable, wordPictures } from "./lettering";
import { particlePictures, writeEmitters } from "./particles";
import { platePictures } from "./plates";
import { portraitPictures, writePortraits } from "./portraits";
import { type Picture, renderPicture } from "./raster";
import { sceneryPictures } from "./scenery";
import { buildRig, type Rig } from "./skeleton";
import { writeSounds } from "./sounds";
import { stagePictures } from "./stages";
import { summoningPictures } from "./summoning";
import { worldPictures, writeLand } from "./world";
import { previewPictures } from "./world-preview";

/** The start-up shows these before anything else is there. */
const FIRST = new Set(["loading"]);

/**
 * The first argument is the name a rig is built under. A suit gives two rigs with the same look,
 * one with the fighter's clips and one with the runner's. The first boss lends its look to
 * world_boss_replace, so the list of bosses can't be empty. Where march and wanderer clips share a
 * name, the wanderer's wins.
 */
function fighters(): Rig[] {
  return [
    ...[...cast.spirits, ...awakenedForms, ...cast.guardians].map(({ model, look }) =>
      figureRig(model, look, fighterClips, { scale: 1.5 }),
    ),
    ...cast.suits.flatMap(({ model, runner, look }) => [
      figureRig(model, look, fighterClips, { scale: 1.5 }),
      figureRig(runner, look, runnerClips, { scale: 1 }),
    ]),
    ...faces.map(({ id, look }) => figureRig(`who_${id}`, look, visitorClips, { scale: 0.8 })),
    ...cast.bosses.map(({ model, look }) => figureRig(model, look, bossClips, { scale: 1.8, size: 1.6 })),
    figureRig("world_boss_replace", cast.bosses[0].look, bossClips, { scale: 0.6 }),
    figureRig("ui_boss_bailang_qingren", whiteWolf, { ...marchClips, ...wandererClips }, { scale: 1 }),
  ];
}

/**
 * A picture sheet and the rule for what goes into it.
 */
interface Sheet {
  path: string;
  /**
   * Tested against the picture's output path. The first sheet in SHEETS that matches gets the
   * picture, so their order matters if two patterns overlap.
   */
  holds: RegExp;
  groups: string[];
  /** Pixels for each unit of the layout. */
  scale?: number;
}

/** Small pictures that are seen together travel together. */
const SHEETS: Sheet[] = [
  // the progress screen asks for it by name
  { path: "assets/ui/loadingres/loadingress.json", holds: /^assets\/ui\/loadingres\/loadingres/, groups: [] },
  {
    path: "assets/common/common_sheet2.json",
    holds: /^assets\/(common\/(?!ui_tip)|icon\/currency\/)/,
    groups: ["common"],
  },
  {
    path: "assets/icon/entry/entry_sheet.json",
    holds: /^assets\/icon\/(entry|activity_entrance)\//,
    groups: ["ui_main"],
    // they are shown at two thirds of their size
    scale: 1.5,
  },
  {
    path: "assets/battle_ui/battle_ui_sheet.json",
    holds: /^assets\/battle_ui\/(?!battle_shadow)/,
    groups: ["ui_battle"],
  },
];
/**
 * In layout units, and inclusive: the entry icons are exactly 100 high and still go into their
 * sheet.
 */
const HIGHEST_IN_SHEET = 100;

/**
 * A picture with its own scale stays single, because a sheet has one scale for all its frames; so
 * does one with further paths, which are written as copies. The result is the very object from
 * SHEETS, which buildArt relies on when it compares with ===.
 */
function sheetOf({ path, height, scale, also }: Picture): Sheet | undefined {
  const fits = height <= HIGHEST_IN_SHEET && !scale && !also;
  return fits ? SHEETS.find(({ holds }) => holds.test(path)) : undefined;
}

/** Draws, animates and plays everything that is not part of the interface's own frames and buttons. */
export async function buildArt(out: Output, cache: Cache): Promise<void> {
  // Paths that the output already has are left out here, before anything is rendered, so what was
  // written earlier stays.
  const pictures = [
    ...iconPictures(),
    ...wordPictures(),
    ...platePictures(),
    ...portraitPictures(),
    ...helpPictures(),
    ...challengePictures(),
    ...homePictures(),
    ...sceneryPictures(),
    ...journeyPictures(),
    ...arenaPictures(),
    ...worldPictures(),
    ...previewPictures(),
    ...particlePictures(),
    ...summoningPictures(),
    ...stagePictures(),
  ].filter(({ path }) => !out.has(path));
  const single = pictures.filter((picture) => !sheetOf(picture));
  const rigs = [...fighters(), ...effects()];
  await Promise.all([
    ...single.map(async (picture) => {
      // Rendered once, then written under the main path and each further one.
      const data = await renderPicture(picture, cache);
      const { path, also = [], groups } = picture;
      await Promise.all([path, ...also].map((name) => out.write(name, data, { groups })));
    }),
    ...rigs.map((rig) => buildRig(rig, out, cache, FIRST.has(rig.name) ? ["loading"] : undefined)),
    writePortraits(out, cache),
    writeCovers(out, cache),
    writeFonts(out, cache),
    writeEmitters(out),
    writeLand(out, cache),
    writeSounds(out, cache),
  ]);
  // A sheet that gets no pictures is still handed to writeSheet, with an empty list.
  for (const sheet of SHEETS) {
    const { path, groups, scale = 2 } = sheet;
    // Frames of one sheet render at the same time. The sheet's scale goes both to the rendering
    // and to writeSheet and has to agree: an entry icon of 100 units at 1.5 comes to 150 pixels, a
    // currency icon of 56 at the usual 2 to 112.
    const frames = pictures
      .filter((picture) => sheetOf(picture) === sheet)
      // the sheet brings them to one palette
      .map(async (picture) => ({
        ...picture,
        data: await renderPicture({ ...picture, scale, trueColor: true }, cache),
      }));
    await writeSheet(path, await Promise.all(frames), scale, out, cache, { groups });
  }
  // Checked last, so that one message names all the characters gathered by then; the files are
  // already written when it fails.
  if (unwritable.size) throw new Error(`the brush can't write "${[...unwritable].join("")}"`);
}
