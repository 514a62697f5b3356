import type { Stage } from "../stage";

/** Passes on what fingers and the mouse do on the page, where the canvas may be turned by quarters to the right. */
export function listenToPointers(canvas: HTMLCanvasElement, stage: Stage, quarterTurns: () => -1 | 0 | 1): void {
  const place = ({ clientX, clientY }: MouseEvent): [x: number, y: number] => {
    const { left, top, right, bottom, width, height } = canvas.getBoundingClientRect();
    const turns = quarterTurns();
    const scale = stage.width / (turns ? height : width);
    if (turns < 0) return [(bottom - clientY) * scale, (clientX - left) * scale];
    if (turns > 0) return [(clientY - top) * scale, (right - clientX) * scale];
    return [(clientX - left) * scale, (clientY - top) * scale];
  };
  canvas.addEventListener("pointerdown", (event) => {
    if (event.button === 0) stage.touches.down(event.pointerId, ...place(event));
  });
  // on the window: a finger may leave the canvas
  addEventListener("pointermove", (event) => stage.touches.move(event.pointerId, ...place(event)));
  addEventListener("pointerup", (event) => stage.touches.up(event.pointerId, ...place(event)));
  addEventListener("pointercancel", (event) => stage.touches.cancel(event.pointerId, ...place(event)));

  const wheel = (event: WheelEvent) => {
    if (event.ctrlKey) return; // two fingers on a trackpad that zoom
    event.preventDefault(); // sideways it would leave the page
    const scale = stage.width / canvas.clientWidth;
    stage.touches.wheel(...place(event), event.deltaX * scale, event.deltaY * scale);
  };
  canvas.addEventListener("wheel", wheel, { passive: false });
}
