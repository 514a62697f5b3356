import { type ClassMap, Clock, classByName } from "#engine";
import { Controller, ModuleManager, State } from "#framework";
import type { MessageHead, MessageName, MessageTypes } from "#protocol";
import { Game, type Request } from "#runtime";

/** The tutorial, while it runs. */
export function tutorial(): ClassMap["game.ui.newPlayerGuide.NewPlayerGuideUI2"] | undefined {
  return State.Guide.IsNewPlayer2 ? classByName("game.ui.newPlayerGuide.NewPlayerGuideUI2")?.Ins : undefined;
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

/** The guide to a feature that the last level has opened, while it runs. */
export function levelGuide(): ClassMap["game.ui.user.NewPlayerLevelUpGuide"] | undefined {
  return State.Guide.IsLevelGuide ? classByName("game.ui.user.NewPlayerLevelUpGuide")?.Ins : undefined;
}

/** Tells the level guide of a view once that is laid out, in these chapters or in all. */
export function showLevelGuide(view: object | string, isGuided = (_chapter: number) => true): void {
  const guide = levelGuide();
  if (guide && isGuided(guide.chapter)) Clock.nextFrame(() => announceView(view), view);
}
