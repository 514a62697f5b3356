import { Controller, ObjectState, sceneCurtain } from "#framework";

/**
 * Runs once scenes can be switched: at once, or when the switch under way is over. For what can't be asked again, such
 * as a battle that the server has sent.
 */
export function whenSceneIsFree(call: () => void): void {
  if ((sceneCurtain()?.State ?? ObjectState.Initial) === ObjectState.Initial) call();
  else Controller.once("OpenDoorEvent", () => whenSceneIsFree(call));
}
