import { audio } from "#framework";

export function playSound(file: string): void {
  audio.play(audio.AudioEnum.effect, file);
}

/** In place of the music before it, over and over. */
export function playMusic(file: string): void {
  audio.play(audio.AudioEnum.music, file, file, null, { loop: true, autoplay: true, loadTimePlay: 5000 });
}
