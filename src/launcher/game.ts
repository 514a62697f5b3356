/*
 * Puts the game's start on the page for the launcher, which passes in the shell's exec; the
 * editions are imported for their effects alone, and the features are loaded when Main asks for
 * them.
 */
import "../older-engines";
import { Main } from "#boot";
import { pageView, startEngine } from "#engine";
import "#boot/editions/apple-pay";
import "#boot/editions/attribution";
import "#boot/editions/platform-android-fenwy-re-view";
import "#boot/editions/platform-android-marlux";
import "#boot/editions/platform-ios-marlux";
import type {} from "./launcher";

/** What the launcher calls once this script has come. */
globalThis.startGame = async (shell) => {
  const stage = await startEngine({ view: pageView(document.getElementById("game") as HTMLElement) });
  stage.addChild(new Main({ shell, features: () => import("../features") }));
};
