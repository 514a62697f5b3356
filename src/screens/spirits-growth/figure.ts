import type { Group } from "#engine";
import type { BaseControl } from "#framework";
import type { SpiritData } from "#rules";
import { playSound, SpiritsMC, SpiritsUtils } from "#uikit";

export function addFigure(group: Group): SpiritsMC {
  const figure = new SpiritsMC();
  figure.init();
  return group.addChild(figure);
}

export function showFigure(figure: SpiritsMC, { config }: SpiritData, model = config.model.SpiritsModel): void {
  figure.refreshData(model);
  figure.scaleX = figure.scaleY = config.spiritScale;
  figure.position.copyFrom(config.offsetSpiritPoint);
}

/** A figure that speaks when it is tapped and ends with the panel. */
export function placeFigure(
  panel: Pick<BaseControl, "own" | "onTap">,
  group: Group,
  spirit: SpiritData,
  model?: string,
): SpiritsMC {
  const figure = addFigure(group);
  panel.own(() => {
    figure.Release();
    figure.destroy();
  });
  panel.onTap(figure, () => SpiritsUtils.playSpiritVoice(spirit));
  showFigure(figure, spirit, model);
  return figure;
}

/** When the noise of a success is over, the spirit has a word to say. */
export function thank(panel: Pick<BaseControl, "after">, { config }: SpiritData): void {
  panel.after(2000, () => playSound(config.model.SummonDubbing));
}

export function cheer(panel: Pick<BaseControl, "after">, spirit: SpiritData): void {
  playSound("upgrade_success.mp3");
  thank(panel, spirit);
}
