import { Clock, classByName } from "#engine";
import { Controller, ModuleManager, State } from "#framework";
import type { MessageHead, MessageName, MessageTypes } from "#protocol";
import { Game, Protobuf } from "#runtime";

/** What guided panels ask of the tutorial. */
interface TutorialDriver {
  readonly chapter: number;
  readonly step: number;
  sendMsg(chapter: number, step: number): void;
  /** Sends a finished step together with the request that finishes it. */
  sendMessage(request: Uint8Array, messageId: number, chapter: number, step: number, stepAside?: boolean): void;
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

/** Sends a request; in that chapter of the tutorial it finishes a step, and both go together. */
export function sendGuided<N extends MessageName>(
  head: MessageHead<N>,
  fields: Partial<MessageTypes[N]>,
  chapter: number,
  step: number,
): void {
  const request = Game.getNewMsg(head, fields);
  const guide = tutorial();
  if (guide?.chapter === chapter) guide.sendMessage(Protobuf.Class2ByteArray(request), head.id, chapter, step);
  else request.send();
}

interface LevelGuide {
  readonly chapter: number;
  setCover(isShown: boolean): void;
  Release(): void;
}

/** The guide to a feature that the last level has opened, while it runs. */
export function levelGuide(): LevelGuide | undefined {
  if (!State.Guide.IsLevelGuide) return undefined;
  return (classByName("game.ui.user.NewPlayerLevelUpGuide") as { Ins?: LevelGuide } | undefined)?.Ins;
}

/** Tells the level guide of a view once that is laid out, in these chapters or in all. */
export function showLevelGuide(view: object | string, isGuided = (_chapter: number) => true): void {
  const guide = levelGuide();
  if (guide && isGuided(guide.chapter)) Clock.nextFrame(() => announceView(view), view);
}

/** Opening this view is what the tutorial waits for in that chapter. */
export function guideOpened(view: object, chapter: number, step: number): void {
  const guide = tutorial();
  // a view that opens again on the way back has been explained
  if (guide?.chapter !== chapter || guide.step > step) return;
  announceView(view);
  guide.sendMsg(chapter, step);
  guide.updateChaperStep();
}

/** The tutorial goes on at the home screen; nothing is to be touched until it has pointed there. */
export function guideClosed(chapter: number, step: number): void {
  const guide = tutorial();
  if (guide?.chapter !== chapter) return;
  guide.setBattle(false);
  announceView("game.scene.MainScene");
  guide.sendMsg(chapter, step);
}
