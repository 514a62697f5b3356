import { Controller, NewLogin, type Notification, Scenes } from "#framework";
import type { MDropList } from "#protocol";
import { belongings, gainedSince } from "#rules/belongings";
import { isLookedAt } from "#rules/drop";
import { ActEvent, Game, Socket } from "#runtime";
import { showGained } from "./bag-manager";

const isDropList = (value: unknown): value is MDropList => Array.isArray((value as MDropList | null)?.drops);

/** At once, or when the fight is over that the player is in. */
export function afterFight(show: () => void): void {
  if (Scenes.isStringScene("game.scene.BattleScenes")) Controller.once("OpenDoorEvent", () => afterFight(show));
  else show();
}

/** Whoever has left before the answer still sees what it has brought: nobody who is open has looked at it. */
Controller.Add(ActEvent.Shown, ({ Body: answer }: Notification<object>) => {
  const unseen = Object.values(answer).filter((value) => isDropList(value) && !isLookedAt(value));
  for (const list of unseen) afterFight(() => showGained(list));
});

/** What the player had when an answer was lost with the connection. */
let before: ReturnType<typeof belongings> | undefined;

function dropped(): void {
  if (Game.SocketC.underWay.isActing) before ??= belongings();
}
Controller.Add(Socket.SocketClose, dropped);
Controller.Add(Socket.SocketIO_ERROR, dropped);

/** The answer won't come any more, but the login has told what came of it. */
Controller.Add(NewLogin, () => {
  const gained = before ? gainedSince(before) : [];
  before = undefined;
  afterFight(() => showGained(gained));
});
