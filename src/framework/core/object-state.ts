/** Life state of panels, scenes, actions, skeletal players and the busy spinner. */
export enum ObjectState {
  Initial = 0,
  Loading = 1,
  Ready = 2,
  Locked = 3,
  Disabled = 4,
}
