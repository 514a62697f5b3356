import { registered } from "#engine";
import { OneInMoreMain } from "./one-in-more-main";

/** What is in a box with spirits, without taking any. */
@registered("game.ui.oneInMore.OneInMoreTip")
export class OneInMoreTip extends OneInMoreMain {
  override isTips = true;
}
