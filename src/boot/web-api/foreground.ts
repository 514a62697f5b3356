import { Clock } from "#engine";
import { audio, Config, Controller, callShell } from "#framework";
import { GameMessage } from "#runtime";

/** Keeps the device's screen on, or lets it sleep again. */
export function setScreenOn(on: boolean, done?: () => void, owner?: unknown): void {
  callShell(() => done?.call(owner), null, "Insomnia", on ? "keepAwake" : "allowSleepAgain", []);
}

/** The app goes to the background: everything rests. */
export function onPause(): void {
  Config.isMaxScene = false;
  Controller.SendName(GameMessage.MinimizationEvent);
  console.log("TAMSK => onPause");
  audio.pause(audio.AudioEnum.music);
  audio.pause(audio.AudioEnum.effect);
  Clock.pause();
}

export function onResume(): void {
  Config.isMaxScene = true;
  Controller.SendName(GameMessage.MaximizationEvent);
  console.log("TAMSK => onResume");
  audio.resume();
  Clock.resume();
}
