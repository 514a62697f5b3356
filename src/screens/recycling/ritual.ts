import type { Group } from "#engine";
import { DragonBonesEvent, NewLogin } from "#framework";
import type { MDropList } from "#protocol";
import { REBIRTH_PRICE } from "#protocol/requests/recycling";
import type { DropDescriptor } from "#rules";
import { confirm, GlobalSystem, Purse, text, untilShown } from "#runtime";
import { EffectPlayer, showGained, type TabPage } from "#uikit";

type Stage = TabPage & { carttonGroup: Group; lightGroup: Group };

/**
 * The fire that takes, and the light that gives back. At its brightest the slots empty and what came is shown. They are
 * empty after a new login, too: what lay there may have gone.
 */
export function prepareRitual(page: Stage, empty: () => void): (returned: MDropList | null | undefined) => void {
  page.listen(NewLogin, empty);
  const fire = new EffectPlayer(page, page.carttonGroup, "ui_effect_spiritsresolve");
  const light = new EffectPlayer(page, page.lightGroup, "ui_effect_spiritslight");
  fire.visible = light.visible = false;
  let shine: (() => void) | undefined;
  const shineOnce = () => {
    const show = shine;
    shine = undefined;
    show?.();
  };
  light.on(DragonBonesEvent.FRAME_EVENT, shineOnce);
  return (returned) => {
    page.touchChildren = false;
    const shown = untilShown();
    // also when the player leaves before
    const giveBack = page.own(() => {
      page.touchChildren = true;
      shown(() => showGained(returned));
    });
    shine = () => {
      empty();
      giveBack();
    };
    fire.visible = light.visible = true;
    fire.playOnce("normal", () => {
      fire.visible = false;
    });
    light.playOnce("normal", () => {
      light.visible = false;
      shineOnce();
    });
  };
}

/** Asks before something precious goes, and says what comes back for all of it. */
export function askFarewell(names: string[], returns: readonly DropDescriptor[], yes: () => void): void {
  const gains = returns.map(({ name, count }) => `${name}×${count}`).join("、");
  confirm({ text: text("reforge.farewell", names.join("、"), gains), yes });
}

export const askRebirth = () =>
  GlobalSystem.CostCheck(Purse.Cash, REBIRTH_PRICE, text("reforge.rebornTip", String(REBIRTH_PRICE)));
