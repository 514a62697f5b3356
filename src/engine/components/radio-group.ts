import { Emitter } from "../events";
import type { RadioButton } from "./radio-button";

/** Radio buttons of which one is selected. Emits `UIEvent.Change` when a tap selects another. */
export class RadioGroup extends Emitter {
  readonly buttons = new Set<RadioButton>();

  get selected(): RadioButton | null {
    return [...this.buttons].find((button) => button.selected) ?? null;
  }

  set selected(chosen: RadioButton | null) {
    if (chosen) chosen.selected = true;
    else for (const button of this.buttons) button.selected = false;
  }

  /** The value of the selected button. Numbers and their texts are the same here: skins know only texts. */
  get selectedValue(): string | undefined {
    return this.selected?.value;
  }

  set selectedValue(value: string | number | boolean | undefined) {
    this.selected = [...this.buttons].find((button) => button.value === String(value)) ?? null;
  }
}

let named = new Map<string, RadioGroup>();

/** Group names hold within one skin. */
export function withOwnRadioGroups<T>(build: () => T): T {
  const outer = named;
  named = new Map();
  try {
    return build();
  } finally {
    named = outer;
  }
}

export function radioGroupNamed(name: string): RadioGroup {
  const group = named.get(name) ?? new RadioGroup();
  named.set(name, group);
  return group;
}
