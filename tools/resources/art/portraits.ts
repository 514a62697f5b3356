import { cast } from "./cast";
import { type Figure, figure } from "./figure";
import { lettering } from "./lettering";
import { QUALITIES } from "./plates";
import type { Picture } from "./raster";
import { moods, ridge, sky } from "./scenery";
import { ellipse, mix } from "./sketch";

type Box = [number, number, number, number];

const ELEMENTS: Record<string, string> = {
  fire: "#e8704c",
  water: "#5aa4e0",
  wind: "#5fc0a0",
  earth: "#c09a5a",
  thunder: "#e8b83c",
  shadow: "#8a68c8",
};

function view(subject: Figure, [x, y, width, height]: Box, fit: "slice" | "meet" = "slice"): string {
  const drawing = subject.parts.map((part) => part.sketch.svg()).join("");
  return `<svg width="100%" height="100%" viewBox="${x} ${y} ${width} ${height}" preserveAspectRatio="xMidYMid ${fit}">${drawing}</svg>`;
}

function closeUp({ face: [x, y, radius] }: Figure): Box {
  const size = radius * 2.3;
  return [x - size / 2, y - size * 0.56, size, size];
}

function ground(color: string): string {
  return (
    `<defs><radialGradient id="ground" cx="0.5" cy="0.35" r="0.8"><stop offset="0" stop-color="${mix(color, "#fff6dc", 0.62)}"/><stop offset="1" stop-color="${mix(color, "#3a2c6e", 0.45)}"/></radialGradient></defs>` +
    `<rect width="100%" height="100%" fill="url(#ground)"/>`
  );
}

/** The face on a coloured ground, up to the edges. */
const square = (path: string, subject: Figure, color: string, size: number): Picture => ({
  path,
  width: size,
  height: size,
  svg: ground(color) + view(subject, closeUp(subject)),
});

const round = (path: string, subject: Figure, color: string, size: number): Picture => ({
  path,
  width: size,
  height: size,
  svg: `<clipPath id="disc"><path d="${ellipse(size / 2, size / 2, size / 2 - 1)}"/></clipPath><g clip-path="url(#disc)">${ground(color)}${view(subject, closeUp(subject))}</g>`,
});

/** Cards cut a column of 150 x 230 at (95, 20) out of it, so the face sits there. */
function half(path: string, subject: Figure): Picture {
  const [x, y, radius] = subject.face;
  const width = radius * 3.5;
  const height = (width * 460) / 340;
  return {
    path,
    width: 340,
    height: 460,
    svg: view(subject, [x - width / 2, y - height * 0.3, width, height]),
    scale: 1.5,
  };
}

const whole = (path: string, subject: Figure, width: number, height: number): Picture => ({
  path,
  width,
  height,
  svg: view(subject, [-175, -352, 350, 366], "meet"),
  scale: 1,
});

export function portraitPictures(): Picture[] {
  const spirits = cast.spirits.flatMap(({ id, name, grade, element, head, half: photo, look }): Picture[] => {
    const subject = figure(look);
    const color = ELEMENTS[element];
    return [
      {
        ...square(`assets/spirits/square/square_${head}.png`, subject, color, 104),
        also: [`assets/icon/head_face/head_face_${head}.png`],
      },
      round(`assets/spirits/circle/circle_${head}.png`, subject, color, 100),
      half(`assets/spirits/half/${photo}.png`, subject),
      {
        ...whole(`assets/spirits/collect_hd/hd_${id}.png`, subject, 560, 585),
        also: [`assets/spirits/story_hd/story_${id}.png`, `assets/spirits/spirits_falls/spirits_falls_${id}.png`],
      },
      ...(grade >= 4
        ? [
            whole(`assets/spirits/limit_summon/limit_summon_piece${id}.png`, subject, 220, 230),
            { path: `assets/spirits/limit_summon/limit_summon_name${id}.png`, ...lettering(name, 60, "title") },
            { path: `assets/ui/spirits_fall/spirits_fall_title_${id}.png`, ...lettering(name, 60, "gold") },
          ]
        : []),
    ];
  });
  const guardians = cast.guardians.flatMap(({ id, quality, element, head, half: photo, look }): Picture[] => {
    const subject = figure(look);
    const color = ELEMENTS[element];
    return [
      square(`assets/icon/guardian/head_${head}.png`, subject, QUALITIES[quality - 1], 100),
      square(`assets/icon/guardian/head_${head}.jpg`, subject, QUALITIES[quality - 1], 140),
      whole(`assets/icon/guardian/model_${id}.png`, subject, 520, 545),
      round(`assets/icon/battle_guardian/battle_guardian_${id}.png`, subject, color, 120),
      half(`assets/spirits/half/${photo}.png`, subject),
      whole(`assets/icon/datum_model/datum_${id}.png`, subject, 300, 314),
    ];
  });
  const suits = cast.suits.flatMap(({ id, half: photo, datum, look }): Picture[] => {
    const subject = figure(look);
    return [
      square(`assets/icon/head_face/head_face_10${id}.png`, subject, "#8f86c8", 110),
      half(`assets/icon/suit_half/${photo}.png`, subject),
      square(`assets/icon/suit_half/suit_icon_${id}.png`, subject, "#8f86c8", 100),
      whole(`assets/icon/datum_model/${datum}.png`, subject, 300, 314),
      whole(`assets/spirits/story_hd/story_suit_${id}.png`, subject, 520, 545),
      {
        path: `assets/icon/suit_reward/suit_reward${id}.jpg`,
        width: 640,
        height: 300,
        svg: ground("#8f86c8") + view(subject, [-340, -330, 680, 320]),
      },
    ];
  });
  const bosses = cast.bosses.flatMap(({ id, look }): Picture[] => {
    const subject = figure(look);
    return [
      whole(`assets/ui/world_boss/boss_${id}.png`, subject, 360, 377),
      half(`assets/ui/three_boss/ui_three_boss_img${id}.png`, subject),
    ];
  });
  const places = Object.entries(ELEMENTS).map(([element, color], i): Picture => {
    const mood = Object.values(moods)[i];
    return {
      path: `assets/icon/guardian/bg_${element}.jpg`,
      width: 720,
      height: 620,
      svg: sky(720, 620, mood) + ridge(720, 620, 480, 190, i + 3, mix(mood.far, color, 0.3), color),
    };
  });
  return [...spirits, ...guardians, ...suits, ...bosses, ...places];
}
