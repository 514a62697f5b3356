import { Effect, ModalType, type PanelValues, ResizeAlign } from "#framework";

/** How most dialogs open: in the middle, over a mask. A tap beside them closes them, or the button at the bottom left. */
export const dialog: PanelValues = {
  alignType: ResizeAlign.CENTER,
  modalType: ModalType.TapToClose,
  closeType: 1,
  fadeInEffect: Effect.uiScaleFadeIn,
};
