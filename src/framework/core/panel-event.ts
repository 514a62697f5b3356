export const PanelEvent = {
  /** On the bus at each change of a panel's state that leaves Initial or Loading; on the panel itself once it is seen. */
  Open: "panel_open_event",
  /** On the bus when a panel has drawn what it shows, or has closed instead. */
  LoadComplete: "panel_Load_Complete",
  /** On the bus when a panel had to close because it failed to open. */
  Failed: "panel_failed",
} as const;
