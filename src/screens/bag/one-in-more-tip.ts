import { registered } from "#engine";
import { Controller } from "#framework";
import { MainWindow } from "#runtime";
import { OneInMoreMain } from "./one-in-more-main";

/** What is in a box with spirits, without taking any. */
@registered("game.ui.oneInMore.OneInMoreTip")
export class OneInMoreTip extends OneInMoreMain {
  override isTips = true;

  override OnLoad(): void {
    // previews of other things give way
    Controller.SendName(MainWindow.WindowCloseEvent);
    super.OnLoad();
  }
}
