import type { Page } from "playwright-core";
import type { Node } from "../src/engine";
import { MsgHead } from "../src/protocol/message-head";
import type { Game as GameHub } from "../src/runtime";
import { hurry } from "./play";

declare const Game: typeof GameHub;

interface Guide extends Node {
  chapter: number;
  step: number;
  mode: "aside" | "hold" | "point" | "message" | "tap" | "drag";
  area: { x: number; y: number; width: number; height: number };
  missing: string;
}

export interface Turn {
  chapter: number;
  step: number;
  does: "waits" | "taps" | "draws" | "ends";
  x: number;
  y: number;
  shown: string;
}

/** What a player does next who only knows what the tutorial points at, and goes on where a screen says so. */
function nextTurn(tutorialId: number): Turn {
  const isOpen = (name: string) =>
    "Game" in globalThis && !!Game.Module.GetModule(name as "game.ui.bagSystem.BagMain").onStage;
  const guide = ("Game" in globalThis ? Game.Layer?.NewPlayerLayout?.children[0] : undefined) as Guide | undefined;
  const screen = document.documentElement.dataset.screen ?? "";
  // on a desktop the game stands in the middle
  const { left, top, width } = document.querySelector("canvas")?.getBoundingClientRect() ?? {
    left: 0,
    top: 0,
    width: 360,
  };
  const scale = width / ((guide?.stage as { width: number } | undefined)?.width ?? 720);
  const { chapter = 0, step = 0, mode = "aside", missing = "" } = guide ?? {};
  const turn = (does: Turn["does"], x = 360, y = 1200): Turn => ({
    chapter,
    step,
    does,
    x: left + x * scale,
    y: top + y * scale,
    shown: `${screen} ${chapter}.${step} ${mode} ${missing}`,
  });
  if ("Game" in globalThis && Game.GameData.getValue({ id: tutorialId } as typeof MsgHead.DseTutorialOpt)?.finish)
    return turn("ends");
  if (guide && ["point", "tap", "drag"].includes(mode)) {
    const { x, y, width, height } = guide.area;
    return turn(mode === "drag" ? "draws" : "taps", x + width / 2, y + height / 2);
  }
  if (mode === "message") return turn("taps");
  if (isOpen("game.ui.login.LoginProloguePanel") || isOpen("game.ui.storyDialogue.StoryDialogueUI"))
    return turn("taps");
  if (isOpen("game.ui.user.UserLevelup")) return turn("taps", 360, 30);
  return turn("waits");
}

const STROKE = [
  [150, 340],
  [220, 300],
  [250, 380],
  [180, 420],
];

/** On a busy machine a whole fight goes by before there is something to tap. */
const PATIENCE = 120_000;

/**
 * Plays a new account by the hand that points, until the tutorial has reached that place (or has ended). `onTurn` hears of
 * each sub-step at which something is done.
 */
export async function follow(
  page: Page,
  isThere: (turn: Turn) => boolean,
  onTurn: (turn: Turn) => Promise<void> | void = () => {},
): Promise<void> {
  let last = "";
  let since = Date.now();
  let tapped = 0;
  while (true) {
    const turn = await page.evaluate(nextTurn, Number(MsgHead.DseTutorialOpt.id)).catch(() => undefined);
    if (!turn) continue;
    if (isThere(turn) || turn.does === "ends") return;
    if (turn.shown.startsWith("battle")) await hurry(page, 4).catch(() => {});
    const now = JSON.stringify(turn);
    if (now !== last) {
      last = now;
      tapped = 0;
      since = Date.now();
    } else if (Date.now() - since > PATIENCE) throw new Error(`stuck: ${turn.shown}`);
    else if (turn.does !== "waits" && tapped < (Date.now() - since) / 900) {
      if (!tapped) {
        await onTurn(turn);
        since = Date.now();
      }
      tapped++;
      if (turn.does === "taps") await page.touchscreen.tap(turn.x, turn.y);
      else await draw(page, turn);
    }
    await page.waitForTimeout(100);
  }
}

async function draw(page: Page, { x, y }: Turn): Promise<void> {
  await page.mouse.move(x, y);
  await page.mouse.down();
  for (const [toX, toY] of STROKE) await page.mouse.move(toX, toY, { steps: 4 });
  await page.mouse.up();
}
