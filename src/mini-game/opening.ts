/*
 * Lays the packaged picture under everything on the stage and gives the boot code two global
 * hooks, one for messages and one that ends the opening.
 */
import { decodePicture, Image, type Stage } from "#engine";
import { runtime } from "./runtime";

const PATIENCE = 15_000;

/** The package's own picture, until the game has fetched a screen. It doesn't stay silent for ever. */
export function showOpening(stage: Stage): void {
  const picture = new Image();
  stage.addChildAt(picture, 0);
  const page = globalThis as { closeLoadingView?(): void; tellInLoadingView?(text: string): void };
  page.tellInLoadingView = (title) => runtime.showToast({ title, icon: "none", duration: 3000, mask: false });
  const slow = setInterval(page.tellInLoadingView, PATIENCE, "网络有些慢，请再等等。");
  page.closeLoadingView = () => {
    clearInterval(slow);
    picture.removeFromParent();
    // Both hooks go, so a second optional call does nothing.
    page.closeLoadingView = page.tellInLoadingView = undefined;
  };
  runtime.getFileSystemManager().readFile({
    filePath: "opening.jpg",
    encoding: "base64",
    async success({ data }) {
      picture.source = await decodePicture(data as string);
      // covers the stage, whatever its shape
      const scale = Math.max(stage.width / picture.width, stage.height / picture.height);
      // The larger ratio wins: a 400×600 picture on a 600×1200 stage gets scale 2 and x = -100,
      // centred sideways and aligned to the top.
      Object.assign(picture, { scaleX: scale, scaleY: scale, x: (stage.width - picture.width * scale) / 2 });
    },
    fail: ({ errMsg }) => console.warn("no opening picture:", errMsg),
  });
}
