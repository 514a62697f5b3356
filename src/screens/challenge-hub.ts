import { classByName } from "#engine";
import { audio } from "#framework";
import { Game } from "#runtime";

// What all modes of the challenge hub need of it, whichever feature they belong to.

const HUB = "game.ui.challenge.ChallengeEntrance";

export function playMusic(name: string): void {
  audio.play(audio.AudioEnum.music, name, name, null, { loop: true, autoplay: true, loadTimePlay: 5000 });
}

/** A mode has closed: the town has its music back, and the hub its light. */
export function backToHub(): void {
  playMusic("main.mp3");
  if (classByName(HUB)) (Game.Module.GetModule(HUB) as unknown as { TryActiveEffect(): void }).TryActiveEffect();
}
