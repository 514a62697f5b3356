/*
 * Measures what it costs the main thread to open ten panels on the home screen. The panels take
 * turns in one tab: each is opened once for its first time and three times more for a warm time,
 * and it is released after each opening. Pictures that are still unpacked are counted last, when
 * the whole round is over, so the count covers what all the panels leave together.
 */
import type { Game as GameHub, PanelName } from "../../src/runtime";
import { countAlive } from "../alive";
import { cpuTimeOf } from "../cpu-time";
import { onPhone } from "../phone";
import type { Bench } from "../run";

declare const Game: typeof GameHub;

/** Those that players open every day, and the heaviest ones. */
const PANELS = [
  "game.ui.bagSystem.BagMain",
  "game.ui.spiritsSystem.SpiritsMain",
  "game.ui.guardian.GuardianMain",
  "game.ui.illustrate.IllustratePanel",
  "game.ui.mail.MailPanel",
  "game.ui.rank.RankPanel",
  "game.ui.friend.FriendPanel",
  "game.ui.study.StudyMain",
  "game.ui.fuLiCenter.FuLiCenterPanel",
  "game.ui.incanter.IncanterTownMain",
] as const satisfies PanelName[];
const AGAIN = 3;
/**
 * With AGAIN at 3 this is index 1, the middle of the sorted warm times, so one slow opening
 * doesn't count. An even AGAIN would pick the upper of the two middle times.
 */
const HALF = Math.floor(AGAIN / 2);

/** What the main thread needs from the tap on a way into a panel to the panel's first picture, and what stays unpacked. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    const cpuTime = await cpuTimeOf(tab);
    const open = async (name: string) => {
      const spent = await cpuTime(() => tab.evaluate(openPanel, name));
      // Stands outside the measured call, so that closing adds nothing to the time of opening.
      await tab.evaluate((closed) => Game.Module.GetModule(closed as PanelName).Release(), name);
      await tab.waitForTimeout(300);
      return spent;
    };
    // the street still brings its own pictures
    await tab.waitForTimeout(3000);
    const times: { name: string; first: number; warm: number }[] = [];
    for (const name of PANELS) {
      // Has to come before the loop below: this is the one opening in which the panel hasn't been
      // loaded by this bench before.
      const first = await open(name);
      const again: number[] = [];
      for (let i = 0; i < AGAIN; i++) again.push(await open(name));
      times.push({ name: name.split(".").pop() ?? "", first, warm: again.sort((a, b) => a - b)[HALF] });
    }
    const [unpacked] = await countAlive(tab, ["ImageBitmap.prototype"]);
    return [
      { name: "pictures unpacked outside the graphics card", value: unpacked, unit: "", limit: 5 },
      ...times.flatMap(({ name, first, warm }) => [
        { name: `${name} opens for the first time`, value: first, limit: 100 },
        { name: `${name} opens again`, value: warm, limit: 50 },
      ]),
    ];
  });

export default bench;

/** Runs in the page. */
async function openPanel(name: string): Promise<void> {
  const panel = Game.Module.GetModule(name as PanelName);
  panel.Load();
  while (!panel.onStage) await new Promise(requestAnimationFrame);
  // Callbacks run before their frame is painted. The second one therefore comes after the first
  // picture has been drawn.
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
}
