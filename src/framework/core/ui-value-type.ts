import type { ResizeAlign } from "../display/resize-align";
import { type ValueKey, valueKey } from "./value-store";

/** Plays on the target and calls `done` on it at the end. */
export type PanelEffect = (target: any, done?: () => void) => void;

/** What covers the display beneath an open panel. */
export enum ModalType {
  None = 0,
  /** Takes every touch meant for what lies beneath. */
  Block = 1,
  /** Only darkens. */
  Shade = 2,
  /** Blocks, and a tap beside the panel closes it. */
  TapToClose = 3,
}

export const UIValueType = {
  alignType: valueKey<ResizeAlign>(1),
  fadeInEffect: valueKey<PanelEffect>(2),
  fadeOutEffect: valueKey<PanelEffect>(3),
  data: valueKey<unknown>(5),
  /** The first element picks the tab or page; not-a-number stands for "no tab". */
  panelType: valueKey<readonly any[]>(6),
  /** 1: a close button at the bottom left of the mask. */
  closeType: valueKey<number>(7),
  modalType: valueKey<ModalType>(8),
  /** A released panel keeps its skin and resources for the next opening. */
  unDestroy: valueKey<boolean>(9),
};

type ValueOf<K> = K extends ValueKey<infer T> ? T : never;

/** Several settings at once, by the names of their keys. */
export type PanelValues = { [K in keyof typeof UIValueType]?: ValueOf<(typeof UIValueType)[K]> | null };
