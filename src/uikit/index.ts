export { ConfirmUI, ConfirmUI1 } from "./alert/confirm-ui";
export { FloatUI, FloatUIInfo, FloatUIItem } from "./alert/float-ui";
export { Button } from "./button";
export { Dot, DotKind, type DotStateEntry } from "./dot";
