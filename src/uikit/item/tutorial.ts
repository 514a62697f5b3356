import { classByName } from "#engine";
import { Controller, ModuleManager, State } from "#framework";

/** What guided panels ask of the tutorial. */
interface TutorialDriver {
  readonly chapter: number;
  sendMsg(chapter: number, step: number): void;
  updateChaperStep(): void;
  setBattle(stepAside?: boolean): void;
}

/** The tutorial, while it runs. */
export function tutorial(): TutorialDriver | undefined {
  if (!State.Guide.IsNewPlayer2) return undefined;
  const Driver = classByName("game.ui.newPlayerGuide.NewPlayerGuideUI2") as { Ins?: TutorialDriver } | undefined;
  return Driver?.Ins;
}

/** Tells the guides which panel or scene holds the next control to point at. */
export function announceView(view: object | string): void {
  const shown = typeof view === "string" ? ModuleManager.Ins.GetModule(view) : view;
  Controller.SendName("ViewCompleteEvent", shown);
}
