import { type ClassMap, Clock, classByName } from "#engine";
import { Controller, ModuleManager, State } from "#framework";
import type { MessageHead, MessageName, MessageTypes } from "#protocol";
import { Game, type Request } from "#runtime";

/** What guided panels ask of the tutorial. Which chapter and step they serve is its own business. */
interface Tutorial {
  opened(view: object): void;
  closed(view: object): void;
  failed(view: object): void;
  acted(view: object): void;
  send(view: object, request: Request): boolean;
  guides(view: object | keyof ClassMap): boolean;
  /** Holds the screen, or steps aside. */
  setBattle(stepAside?: boolean): void;
}

/** The tutorial, while it runs. */
export function tutorial(): Tutorial | undefined {
  if (!State.Guide.IsNewPlayer2) return undefined;
  const Driver = classByName("game.ui.newPlayerGuide.NewPlayerGuideUI2") as { Ins?: Tutorial } | undefined;
  return Driver?.Ins;
}

/** A view stands in its place: the tutorial may point at its controls. */
export const guideOpened = (view: object): void => tutorial()?.opened(view);

/** A view goes: the tutorial leads on from what lies below. */
export const guideClosed = (view: object): void => tutorial()?.closed(view);

/** A view goes, and the player hasn't reached here what the tutorial wants: the chapter begins again. */
export const guideFailed = (view: object): void => tutorial()?.failed(view);

/** The player has done here what the tutorial may have waited for. */
export const guideActed = (view: object): void => tutorial()?.acted(view);

/** Whether the chapter that runs leads over this view. */
export const isGuided = (view: object | keyof ClassMap): boolean => tutorial()?.guides(view) ?? false;

/** As `send`, for a request of a view; if it finishes a step of the tutorial, both travel together. */
export function sendGuided<N extends MessageName>(
  view: object,
  head: MessageHead<N>,
  fields: Partial<MessageTypes[N]>,
): boolean {
  const request = Game.getNewMsg(head, fields);
  return tutorial()?.send(view, request as Request) ?? request.send();
}

/** Tells the guides which panel or scene holds the next control to point at. */
export function announceView(view: object | string): void {
  const shown = typeof view === "string" ? ModuleManager.Ins.GetModule(view) : view;
  Controller.SendName("ViewCompleteEvent", shown);
}

interface LevelGuide {
  readonly chapter: number;
  Load(): void;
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
