/*
 * Sets up the stepper of a use dialog with the smallest of three limits, and tells the player
 * which limit was met.
 */
import type { SkinParts } from "#engine/skin/format";
import type { Component } from "#framework";
import { CfgHead } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import { Notice } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { option, Prop } from "#rules";
import { floatError, floatText, Game, text } from "#runtime";
import { type AmountStepper, amountStepper } from "#uikit";

/** Lets the player choose how many of an item to use: no more than there are, than are allowed at once, or today. */
export function amountToUse(
  panel: Component & SkinParts["stepper_ten"],
  itemId: number,
  first?: number,
): AmountStepper {
  const { Type = 0 } = Game.ConfigData.getValue(CfgHead.item, itemId) ?? {};
  const atOnce = () => option(Option.MostUsedAtOnce);
  // -1 stands for no limit today, which `most` turns into infinity so that it never wins the
  // minimum.
  const usesLeft = () => Prop.getServerUsePropNum(Type, itemId);
  // Worked out anew on each call, as stock and uses can change while the panel is open. With 5
  // owned, 50 at once and 2 uses left it gives 2.
  const most = () => {
    const uses = usesLeft();
    return Math.min(Prop.getPropItemCount(itemId), atOnce(), uses === -1 ? Number.POSITIVE_INFINITY : uses);
  };
  const stepper = amountStepper(panel, most, (wanted) => {
    if (Type === ItemType.Food && usesLeft() === most()) floatText(text("common.useLimit", usesLeft()));
    // From 45, a step of ten wants 55; with 50 allowed at once that floats the error.
    if (wanted > atOnce()) floatError(Notice.TooManyAtOnce);
  });
  if (first && first > 1) stepper.choose(first);
  return stepper;
}
