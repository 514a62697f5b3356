export const PanelEvent = {
  /** On the bus at each change of a panel's state that leaves Initial or Loading; on the panel itself once it is seen. */
  Open: "panel_open_event",
  /** On the panel itself once it has drawn what it shows; on the bus also when it has closed instead. */
  LoadComplete: "panel_Load_Complete",
  /** On the bus when a panel had to close because it failed to open. */
  Failed: "panel_failed",
} as const;
