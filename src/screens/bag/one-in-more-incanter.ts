import { registered } from "#engine";
import { OneInMoreEquip } from "./one-in-more-equip";

/** A box with incanters to choose from. */
@registered("game.ui.oneInMore.OneInMoreIncanter")
export class OneInMoreIncanter extends OneInMoreEquip {}
