/*
 * Draws numerals as gold lettering: a sharp and a blurred strip of ten digits, single counting
 * numbers, and the "x" words for multiples. Two local helpers do the drawing, and the returned
 * list gives them paths and sizes.
 */
import { centred } from "../lettering";
import type { Picture } from "../raster";
import { picture, range, word } from "./draw";

export function numbers(): Picture[] {
  // The text is centred on (0, 0), hence the move to the middle of the picture.
  const digit = (path: string, text: string, width: number, height: number, size: number) =>
    picture(
      path,
      width,
      height,
      `<g transform="translate(${width / 2} ${height / 2})">${centred(text, size, "gold")}</g>`,
    );
  // Ten cells of 90 make up the height of 900, so digit 0 sits at y 45 and digit 9 at 855. The
  // blur is 14 down the strip but only 1 across, which looks like fast vertical motion.
  const strip = (blurred: boolean): Picture =>
    picture(
      `ui/lucky_cat/ui_lucky_cat_number${blurred ? 2 : 1}`,
      64,
      900,
      `${blurred ? '<defs><filter id="b" x="-20%" y="-5%" width="140%" height="110%"><feGaussianBlur stdDeviation="1 14"/></filter></defs>' : ""}<g${blurred ? ' filter="url(#b)"' : ""}>${range(10, (i) => `<g transform="translate(32 ${i * 90 + 45})">${centred(String(i), 78, "gold")}</g>`).join("")}</g>`,
    );
  return [
    strip(false),
    strip(true),
    ...range(7, (i) => digit(`ui/continue_online/ui_continue_online_number${i + 1}`, "一二三四五六七"[i], 64, 64, 56)),
    ...range(6, (i) => digit(`ui/town/town_count_${i + 1}`, String(i + 1), 52, 64, 58)),
    ...range(3, (i) => digit(`ui/town_turnup/town_countdown_${i + 1}`, String(i + 1), 120, 140, 130)),
    ...range(3, (i) => digit(`ui/landmice/landmice_countdown_${i + 1}`, String(i + 1), 120, 140, 130)),
    ...[2, 6, 30].map((times) => word(`ui/luck_double/luck_double_bj${times}`, `x${times}`, 90)),
  ];
}
