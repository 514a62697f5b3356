import { User } from "#rules";
import { openPanel } from "#runtime";

/** Shows whoever was tapped: the player's own page, or the card of somebody else. */
export function openCard(uid: string): void {
  if (uid === User.User().info.uid) openPanel("game.ui.user.UserMain");
  else openPanel("game.ui.user.OtherPlayerUI", {}, (card) => Object.assign(card, { userId: uid }));
}
