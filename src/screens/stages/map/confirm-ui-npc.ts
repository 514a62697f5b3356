import { registered } from "#engine";
import { ConfirmUI1 } from "#uikit";

/** A figure that tells why the way is closed. */
@registered("game.ui.alert.ConfirmUINPC")
export class ConfirmUINPC extends ConfirmUI1 {}
