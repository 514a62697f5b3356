import { registered, UIEvent } from "#engine";
import { skinned } from "#framework";
import { Incanter, type IncanterData } from "#rules";
import { openPanel } from "#runtime";
import { Dialog } from "#uikit";

/** What a list of incanters keeps: a quality, a type (`buff`) and a suit (`type`); 0 for all of them. */
export interface IncanterFilter {
  grade: number;
  buff: number;
  type: number;
}

export const NO_FILTER: IncanterFilter = { grade: 0, buff: 0, type: 0 };

export function filterIncanters(incanters: IncanterData[], { grade, buff, type }: IncanterFilter): IncanterData[] {
  const kept = Incanter.getIncanterArrayByIncanterType(Incanter.getIncanterArrayByQuality(incanters, grade), buff);
  return Incanter.getIncanterArrayBySuit(kept, type);
}

/** Narrows a list of incanters. It always begins with all of them. */
@registered("game.ui.incanter.IncanterChooseMain")
export class IncanterChooseMain extends skinned(Dialog, "ui_incanter_choose") {
  private filter = NO_FILTER;
  private chosen?: (filter: IncanterFilter) => void;

  setCall(owner: unknown, chosen: (filter: IncanterFilter) => void): void {
    this.chosen = chosen.bind(owner);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.filter = NO_FILTER;
    for (const kind of ["grade", "buff", "type"] as const) this.offer(kind);
    this.onTap(this.confirmBtn, () => {
      this.chosen?.(this.filter);
      this.Release();
    });
  }

  /** The buttons of a group are named after what they choose: `grade3`. */
  private offer(kind: keyof IncanterFilter): void {
    const { group } = this[`${kind}0`];
    group.selectedValue = 0;
    this.listenTo(group, UIEvent.Change, () => {
      this.filter = { ...this.filter, [kind]: Number(group.selectedValue) };
    });
  }
}

/** Lets the player narrow a list. */
export function askFilter(owner: unknown, chosen: (filter: IncanterFilter) => void): void {
  openPanel("game.ui.incanter.IncanterChooseMain", {}, (panel) => panel.setCall(owner, chosen));
}
