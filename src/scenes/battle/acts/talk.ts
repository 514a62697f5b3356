import { Ease, Group, Image, Label } from "#engine";
import { Config } from "#framework";
import { pictureOf } from "../numbers";
import type { Acts } from "./act";

/** Milliseconds from one character to the next. */
const PACE = 60;
const SIZE = 1.4;
/** What the bubble holds: the number of characters times the square of their size. */
const ROOM = 11600;
/** The bubble's size, and its tip, from the left. */
const BUBBLE = { width: 190, height: 150, tip: 64 };

/** Somebody says a line, which is written while it is said. */
export const talk: Acts["talk"] = async (field, { slot, text, ms, voice }) => {
  const speaker = field.units[slot];
  if (!speaker?.isStanding) return;
  const { time, top } = field;
  const { x, y } = speaker.at("head");
  // at the right edge it turns to the left
  const isTurned = x + SIZE * (BUBBLE.width - BUBBLE.tip) > Config.GameWidth;
  const picture = new Image(pictureOf("dialougebg"));
  Object.assign(picture, { x: isTurned ? BUBBLE.tip : -BUBBLE.tip, y: -BUBBLE.height, scaleX: isTurned ? -1 : 1 });
  const line = new Label();
  const left = isTurned ? BUBBLE.tip - BUBBLE.width : -BUBBLE.tip;
  Object.assign(line, { x: left + 14, y: picture.y + 12, width: BUBBLE.width - 28, height: 104 });
  // a long line is written smaller
  const size = Math.min(22, Math.floor(Math.sqrt(ROOM / text.length)));
  Object.assign(line, { size, bold: true, color: 0x5e3b3b, align: "center", verticalAlign: "middle" });
  const bubble = new Group();
  Object.assign(bubble, { x, y: speaker.isOwn ? y - 60 : y, scaleX: 0.6, scaleY: 0.6 });
  bubble.addChild(picture, line);
  top.addChild(bubble);
  time.move(bubble, { scaleX: SIZE, scaleY: SIZE }, 180, Ease.backOut);
  field.say(voice);
  const typed = { count: 1 };
  const onChange = () => {
    line.text = text.slice(0, Math.floor(typed.count));
  };
  const length = Math.min(ms, text.length * PACE);
  await time.play(typed, (tween) => tween.to({ count: text.length }, length).wait(ms - length), { onChange });
  bubble.destroy();
  field.say();
};
