import { Label, registered, Storage } from "#engine";
import { Config } from "#framework";
import { Game, text } from "#runtime";

const FILM = "resource/web/res/cg.mp4";
const POSTER = "resource/web/res/cg.jpg";

/** A film over the game, with a word on how to leave it. Both go at a tap, at the end, and when nothing can be played. */
@registered("game.ui.VideoUI")
export class VideoUI {
  private video: HTMLVideoElement | null = null;
  private hint: Label | null = null;

  Load(): void {
    this.Release();
    Storage.set("VideoUI.isPlay", "true");
    this.hint = new Label(text("LoadingRes.skipvideo"));
    Object.assign(this.hint, { size: 24, stroke: 2, strokeColor: 0x000000 });
    this.hint.x = Config.GameWidth - this.hint.textWidth;
    this.hint.y = Config.GameHeight - this.hint.textHeight - 10;
    Game.Layer.Uilayout.addChild(this.hint);

    const video = document.createElement("video");
    Object.assign(video.style, { position: "absolute", left: 0, top: 0, width: "100%" });
    const end = () => this.Release();
    Object.assign(video, { src: FILM, poster: POSTER, playsInline: true, onclick: end, onended: end, onerror: end });
    document.querySelector("#game canvas")?.after(video);
    this.video = video;
    video.play().catch(end);
  }

  Release(): void {
    this.hint?.removeFromParent();
    this.video?.pause();
    this.video?.remove();
    this.hint = this.video = null;
  }
}
