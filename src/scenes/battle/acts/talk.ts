import { Image, Label } from "#engine";
import { audio } from "#framework";
import { pictureOf } from "../numbers";
import type { Acts } from "./act";

/** Milliseconds from one character to the next. */
const PACE = 60;

/** Somebody says a line, which is written while it is said. */
export const talk: Acts["talk"] = async (field, { slot, text, ms, voice }) => {
  const speaker = field.units[slot];
  if (!speaker?.isStanding) return;
  const { time, top } = field;
  const { x, y } = speaker.at("head");
  const bubble = new Image(pictureOf("dialougebg"));
  const line = new Label();
  Object.assign(line, { size: 24, bold: true, color: 0x5e3b3b, width: 210, align: "center", verticalAlign: "middle" });
  Object.assign(bubble, { x: x - 64, y: y - 132 + (speaker.isOwn ? -30 : 70) });
  Object.assign(line, { x: bubble.x + 18, y: bubble.y + 20 });
  top.addChild(bubble, line);
  if (voice) audio.play(audio.AudioEnum.effect, voice);
  const typed = { count: 1 };
  const onChange = () => {
    line.text = text.slice(0, Math.floor(typed.count));
  };
  const length = Math.min(ms, text.length * PACE);
  await time.play(typed, (tween) => tween.to({ count: text.length }, length).wait(ms - length), { onChange });
  bubble.destroy();
  line.destroy();
};
