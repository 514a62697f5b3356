/**
 * Sent in `action`; neither is listed as asking, so both act.
 */
export enum GuardianDevelop {
  Fight = 1,
  Star = 2,
}
