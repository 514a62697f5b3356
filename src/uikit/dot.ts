import { Image, registered, UIEvent } from "#engine";
import { Config, Controller } from "#framework";
import { MsgHead } from "#protocol";
import { onMessage } from "#runtime";

export interface DotStateEntry {
  /** The badge is due. */
  dot: boolean;
  news: boolean;
}

/** Ids come in two kinds with number spaces of their own. */
export enum DotKind {
  Function = 1,
  Activity = 2,
}

/**
 * The red badge. It shows while its panel lights it, or by itself while any of the ids in its `data` ("10,69") is due.
 * Whether players see badges at all is asked here, for all of them.
 */
@registered("aui.Dot")
export class Dot extends Image {
  /** On the bus: [id, whether it is due]. */
  static readonly DotEventChange = "DotEventChange";
  static readonly FuncStateData = new Map<string, DotStateEntry>();
  static readonly StateData = new Map<string, DotStateEntry>();
  /** The badges on the stage. */
  static readonly DotList = new Set<Dot>();

  private isLit = true;

  constructor() {
    super("assets/common/common_redpoint.png");
    this.on(UIEvent.AddedToStage, () => {
      Dot.DotList.add(this);
      Dot.upDate(this);
    });
    this.on(UIEvent.RemovedFromStage, () => Dot.DotList.delete(this));
    let ids: string | null = null;
    // `data` is a plain field of every display object; rows of lists set it while they are on the stage
    Object.defineProperty(this, "data", {
      get: () => ids,
      set: (value: string | null) => {
        ids = value;
        this.isLit = false;
        Dot.upDate(this);
      },
    });
  }

  override get visible(): boolean {
    return super.visible;
  }

  override set visible(isLit: boolean) {
    this.isLit = isLit;
    super.visible = isLit && Config.IsShowDot && !Config.IsAudit;
  }

  static SetDotState(kind: DotKind, id: string | number, dot: boolean, news = false): void {
    Dot.states(kind).set(String(id), { dot, news });
    Dot.upDateAll();
    Controller.SendName(Dot.DotEventChange, [id, dot]);
  }

  static GetDotState(kind: DotKind, id: string | number): DotStateEntry {
    return Dot.states(kind).get(String(id)) ?? { dot: false, news: false };
  }

  private static states(kind: DotKind): Map<string, DotStateEntry> {
    return kind === DotKind.Function ? Dot.FuncStateData : Dot.StateData;
  }

  static upDateAll(): void {
    for (const badge of Dot.DotList) Dot.upDate(badge);
  }

  static upDate(badge: Dot): void {
    const isDue = (id: string) => Dot.FuncStateData.get(id)?.dot || Dot.StateData.get(id)?.dot;
    badge.visible = badge.data ? String(badge.data).split(",").some(isDue) : badge.isLit;
  }
}

onMessage(MsgHead.DseRedDotInfo, (_id, { reddotactivelist, reddotfunclist }) => {
  for (const { index, state, ifnew } of reddotactivelist) Dot.SetDotState(DotKind.Activity, index, state, ifnew);
  for (const { index, state, ifnew } of reddotfunclist) Dot.SetDotState(DotKind.Function, index, state, ifnew);
});
