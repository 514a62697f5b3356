import { Controller, type Notification, Scenes } from "#framework";
import type { MDropList } from "#protocol";
import { isLookedAt } from "#rules/drop";
import { ActEvent } from "#runtime";
import { showGained } from "./bag-manager";

const isDropList = (value: unknown): value is MDropList => Array.isArray((value as MDropList | null)?.drops);

/** Whoever has left before the answer still sees what it has brought: nobody who is open has looked at it. */
Controller.Add(ActEvent.Shown, ({ Body: answer }: Notification<object>) => {
  for (const list of Object.values(answer))
    if (isDropList(list) && !isLookedAt(list)) afterFight(() => showGained(list));
});

function afterFight(show: () => void): void {
  if (Scenes.isStringScene("game.scene.BattleScenes")) Controller.once("OpenDoorEvent", () => afterFight(show));
  else show();
}
