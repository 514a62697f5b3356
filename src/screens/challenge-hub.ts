import { classByName } from "#engine";
import { Game } from "#runtime";
import { playMusic } from "#uikit";

// What all modes of the challenge hub need of it, whichever feature they belong to.

const HUB = "game.ui.challenge.ChallengeEntrance";

/** A mode has closed: the town has its music back, and the hub its light. */
export function backToHub(): void {
  playMusic("main.mp3");
  if (classByName(HUB)) Game.Module.GetModule(HUB).TryActiveEffect();
}
