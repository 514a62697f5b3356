/*
 * Draws a person's head as three SVG fragments: hair behind, face with neck, hair in front. hairOf
 * takes the hair outlines out of a rendered library avatar, while skull, eyes, brows and mouth are
 * drawn here in the same units. The look chooses a mood for eyes and brows, a mouth and the
 * colours; portraitHead paints each fragment from back to front and moves all three by one
 * transform. The front hair uses a filter that the back fragment defines, so both have to end up
 * in the same document.
 */
import { createAvatar } from "@dicebear/core";
import * as lorelei from "@dicebear/lorelei";
import type { PersonLook } from "../cast";
import { ellipse, INK, mix } from "../sketch";
import { HEAD_VOLUME } from "./light";

/** From the face library's units to the figure's. */
const PLACE = "translate(-93.4 -313.6) scale(0.21)";

const SKULL =
  "M252,520C236,330 340,240 480,238C620,238 704,330 708,470C712,560 710,612 696,652Q676,716 612,756Q572,778 530,768Q420,750 350,696Q322,672 306,636Z";
const NECK = "M352,700Q356,800 336,850Q316,890 262,906L300,1010L660,1010L704,896Q640,880 590,852L588,780Z";
const EAR = ellipse(276, 602, 56, 62);

interface Hair {
  behind: string;
  front: string;
}

/** The library's hair, parted into what hangs behind the head and what falls over it. */
function hairOf(name: string): Hair {
  // The two odd colours are markers, not colours to be seen: they let the paths of hair and skin
  // be told apart in the finished SVG text. The zero probabilities keep beard, glasses and other
  // extras out of that text.
  const marked = createAvatar(lorelei, {
    hair: [name],
    hairColor: ["0a0b0c"],
    skinColor: ["0d0e0f"],
    beardProbability: 0,
    glassesProbability: 0,
    frecklesProbability: 0,
    earringsProbability: 0,
    hairAccessoriesProbability: 0,
    // biome-ignore lint/suspicious/noExplicitAny: the style's option names are wider than its published type
  } as any).toString();
  // The first skin-coloured path is the dividing line: what is painted before it lies behind the
  // head, what follows it lies in front. Pieces after a second skin path are dropped.
  const [behind = "", front = ""] = marked.split(/<path[^>]*fill="#0d0e0f"[^>]*>/);
  // Joins the outlines of all hair paths into one string of path data, so that a single element
  // can fill, outline or clip the whole layer. The pattern needs d to stand before fill in the
  // tag.
  const shapes = (svg: string) =>
    [...svg.matchAll(/<path[^>]* d="([^"]+)"[^>]*fill="#0a0b0c"/g)].map(([, d]) => d).join("");
  return { behind: shapes(behind), front: shapes(front) };
}

type Mood = "bright" | "sharp" | "calm" | "closed" | "hurt";

/**
 * Variants that aren't listed count as "bright"; "hurt" never comes from here but from the mien.
 */
const EYES: Record<string, Mood> = {
  variant03: "calm",
  variant08: "calm",
  variant11: "sharp",
  variant12: "sharp",
  variant07: "sharp",
  variant17: "sharp",
  variant19: "closed",
  variant23: "calm",
  variant10: "calm",
};

/**
 * Drawn once, with the outer corner at positive x; side -1 mirrors it through the negative
 * horizontal scale. The width stretches only sideways: 144 gives a scale of 1.44, while the height
 * stays near 1.5.
 */
function eye(x: number, y: number, width: number, side: -1 | 1, iris: string, mood: Mood): string {
  // The turn is applied after the mirroring, so its sign has to follow the side. Sharp gives 7
  // degrees on side -1 and -7 on side 1, which lifts both outer corners.
  const turn = side * { bright: 0, sharp: -7, calm: 3, closed: 0, hurt: 0 }[mood];
  const lash = mix(INK, "#000000", 0.2);
  const place = `translate(${x} ${y}) rotate(${turn}) scale(${(width / 100) * side} ${side < 0 ? 1.5 : 1.46})`;
  if (mood === "hurt")
    return `<g transform="${place}"><path d="M46,-34L-34,2L48,30" fill="none" stroke="${lash}" stroke-width="15" stroke-linecap="round" stroke-linejoin="round"/><path d="M52,34Q66,50 54,60Q40,58 52,34Z" fill="#8fdcff" stroke="${lash}" stroke-width="4"/></g>`;
  if (mood === "closed")
    return (
      `<g transform="${place}" fill="none" stroke="${lash}" stroke-linecap="round"><path d="M-50,-2Q-4,44 50,4" stroke-width="15"/>` +
      `<path d="M46,6L66,2M34,16L52,22" stroke-width="8"/></g>`
    );
  // Height of the upper lid, where less negative means more closed. The iris reaches up to -42, so
  // a calm lid at -22 cuts off its top through the clip path.
  const top = { bright: -46, sharp: -32, calm: -22 }[mood];
  const white = `M-46,8Q-40,${top} 2,${top - 4}Q42,${top} 50,6Q42,44 4,46Q-34,44 -46,8Z`;
  // Each eye needs a clip path of its own, because the side also changes the shape's place: the
  // ids are "eye-1" and "eye1".
  const id = `eye${side}`;
  // Multiplied by side here and mirrored by the scale again, the shift goes to the right in both
  // eyes, so they look the same way. The highlights below undo the mirroring for the same reason
  // and sit at the upper left in both.
  const gaze = side * 5;
  return (
    `<defs><clipPath id="${id}"><path d="${white}"/></clipPath><linearGradient id="iris" x2="0" y2="1"><stop offset="0.1" stop-color="${mix(iris, INK, 0.78)}"/><stop offset="0.55" stop-color="${iris}"/><stop offset="1" stop-color="${mix(iris, "#ffffff", 0.6)}"/></linearGradient></defs>` +
    `<g transform="${place}"><path d="${white}" fill="#fffdf8"/><g clip-path="url(#${id})"><path d="${ellipse(gaze, 0, 33, 42)}" fill="url(#iris)" stroke="${mix(iris, INK, 0.8)}" stroke-width="5"/>` +
    `<path d="${ellipse(gaze, -2, 14, 20)}" fill="${mix(iris, INK, 0.9)}"/><path d="M-60,${top - 20}H60V${top + 22}Q0,${top + 4} -60,${top + 26}Z" fill="#4a2a6a" opacity="0.32"/></g>` +
    `<g transform="translate(${gaze} 0) scale(${side} 1)"><path d="${ellipse(-12, -15, 11, 13)}" fill="#fff"/><path d="${ellipse(13, 17, 6, 7)}" fill="#fff" opacity="0.9"/></g>` +
    `<path d="M-54,14Q-46,${top - 12} 2,${top - 14}Q46,${top - 12} 60,2L74,-8Q70,14 52,12Q40,${top + 6} 2,${top + 3}Q-38,${top + 4} -46,14Z" fill="${lash}"/>` +
    `<path d="M-22,46Q6,54 36,40" fill="none" stroke="${lash}" stroke-width="5" stroke-linecap="round" opacity="0.75"/><path d="M-30,${top - 26}Q6,${top - 38} 42,${top - 22}" fill="none" stroke="#8a4a4a" stroke-width="5" stroke-linecap="round" opacity="0.5"/></g>`
  );
}

function brow(x: number, y: number, width: number, side: -1 | 1, color: string, mood: Mood): string {
  // The angle is negated in the transform, unlike in eye. Sharp on side -1 gives 13 and so
  // rotate(-13), which raises the inner end; hurt lowers it.
  const turn = side * { bright: 4, sharp: -13, calm: -2, closed: 8, hurt: 20 }[mood];
  return `<path transform="translate(${x} ${y}) rotate(${-turn}) scale(${(width / 100) * side} 1)" d="M-48,6Q-6,-22 54,2Q8,-8 -46,18Q-56,14 -48,6Z" fill="${color}"/>`;
}

/**
 * The clip keeps tongue and teeth inside the lips, and the ink line comes last so that it covers
 * their cut edges.
 */
const OPEN = (d: string, tongue: string, teeth: string) =>
  `<clipPath id="mouth"><path d="${d}"/></clipPath><g clip-path="url(#mouth)"><path d="${d}" fill="#7c2338"/><path d="${tongue}" fill="#f0808a"/><path d="${teeth}" fill="#fffdf8"/></g><path d="${d}" fill="none" stroke="${INK}" stroke-width="10" stroke-linejoin="round"/>`;
const CURVE = (d: string) =>
  `<path d="${d}" fill="none" stroke="${INK}" stroke-width="11" stroke-linecap="round" stroke-linejoin="round"/>`;

const grin = OPEN(
  "M506,674Q566,690 640,662Q632,738 574,742Q522,738 506,674Z",
  ellipse(580, 748, 44, 30),
  "M500,660H650L636,690Q570,704 512,690Z",
);
const MOUTHS: Record<string, string> = {
  happy01: CURVE("M524,690Q566,716 612,684"),
  happy02: CURVE("M508,688Q560,716 622,676M622,676L632,666"),
  happy05: grin,
  happy06: grin,
  happy07: OPEN("M498,676Q570,690 646,662Q640,726 574,734Q514,730 498,676Z", "", "M490,650H660V760H490Z"),
  happy08: OPEN("M542,682Q576,670 606,678Q604,724 576,726Q548,722 542,682Z", ellipse(576, 734, 30, 20), ""),
  happy13: CURVE("M540,694Q584,708 616,678"),
  happy14: CURVE("M536,696Q572,698 612,690"),
  sad09: CURVE("M530,700Q574,684 614,698"),
};

const CRY = OPEN(
  "M528,712Q540,666 582,668Q620,672 622,706Q600,692 574,696Q546,698 528,712Z",
  "",
  "M540,666H612V682H540Z",
);

/** They leave no light on the crown. */
const HATS = new Set(["hood", "starhat", "douli", "scholar", "judge"]);

/** The head by layers: what lies behind the body, the face with its neck, and the hair over it. */
export function portraitHead(look: PersonLook): { back: string; face: string; hair: string } {
  const { behind, front } = hairOf(look.hair);
  // Being hurt overrides the eyes of the look; any other mien leaves them and changes brows or
  // mouth.
  const mood = look.mien === "hurt" ? "hurt" : (EYES[look.eyes] ?? "bright");
  // their inner ends rise
  const brows = look.mien === "upset" ? "sharp" : mood;
  const { skin, hairColor, iris } = look;
  // Red alone decides on pale and green alone on dark, so colours must be written as #rrggbb.
  // "#f0e8ff" has red 240 and is pale; "#c02040" has red 192 and green 32 and counts as dark.
  const pale = Number.parseInt(hairColor.slice(1, 3), 16) > 200;
  const dark = Number.parseInt(hairColor.slice(3, 5), 16) < 72 && !pale;
  const deep = mix(hairColor, pale ? "#6a6fae" : INK, pale ? 0.45 : 0.5);
  const gloss = mix(mix(hairColor, "#ffffff", pale ? 0.9 : 0.42), "#9aa6ff", dark ? 0.3 : 0);
  const shadow = mix(skin, "#a03c4c", 0.42);
  const browColor = mix(hairColor, INK, pale ? 0.35 : 0.45);
  // Meant to lie under the filled shape, which hides the inner half of the stroke: a width of 20
  // shows as a line of 10.
  const outline = (d: string, width: number) =>
    `<path d="${d}" fill="${INK}" stroke="${INK}" stroke-width="${width}" stroke-linejoin="round"/>`;
  // The spread comes from remainders, not from chance, so the same look gives the same text, which
  // sketchOf uses as a key. Strand 1 runs from the crown at (532, 216) to x = 198 + 12 = 210, y =
  // 610 - 14 = 596.
  const strands = Array.from({ length: 15 }, (_, i) => {
    const x = 150 + i * 48 + ((i * 37) % 5) * 6;
    return `M532,216Q${Math.round(532 + (x - 532) * 0.84)},${240 + Math.abs(i - 8) * 3} ${x},${610 - ((i * 29) % 7) * 14}`;
  }).join("");
  const back =
    `<defs>${HEAD_VOLUME}</defs>` +
    outline(behind, 22) +
    `<g filter="url(#volume-head)"><path d="${behind}" fill="${mix(hairColor, deep, 0.55)}"/></g><clipPath id="hairBack"><path d="${behind}"/></clipPath>` +
    `<g clip-path="url(#hairBack)" fill="none" stroke-linecap="round"><path d="M200,480Q150,700 210,960M240,560Q200,720 250,960M690,500Q740,700 700,960M730,460Q790,700 750,960" stroke="${deep}" stroke-width="7" opacity="0.6"/><path d="M222,520Q176,700 232,930M712,480Q764,700 726,930" stroke="${gloss}" stroke-width="5" opacity="0.4"/></g>`;
  // Ear and skull are outlined together before either is filled, so no ink line parts them. The
  // front hair appears here once more, moved down by 30 and clipped to the skull, as its shadow on
  // the forehead. Any mien replaces the mouth by the crying one.
  const face =
    `<defs><linearGradient id="skin" x1="0.7" y1="0" x2="0.3" y2="1"><stop offset="0" stop-color="${mix(skin, "#ffffff", 0.35)}"/><stop offset="0.6" stop-color="${skin}"/><stop offset="1" stop-color="${mix(skin, "#e07a70", 0.28)}"/></linearGradient><radialGradient id="blush"><stop offset="0" stop-color="#f2604f" stop-opacity="0.5"/><stop offset="1" stop-color="#f2604f" stop-opacity="0"/></radialGradient><clipPath id="skull"><path d="${SKULL}"/></clipPath><clipPath id="neck"><path d="${NECK}"/></clipPath></defs>` +
    `${outline(NECK, 20)}<path d="${NECK}" fill="${mix(skin, shadow, 0.25)}"/><path d="${SKULL}" transform="translate(-6 58)" clip-path="url(#neck)" fill="${shadow}" opacity="0.7"/>` +
    `${outline(EAR + SKULL, 20)}<path d="${EAR}" fill="${mix(skin, shadow, 0.18)}"/><path d="M262,580Q290,576 286,602Q266,612 290,628" fill="none" stroke="${mix(skin, "#7a2a3a", 0.6)}" stroke-width="8" stroke-linecap="round"/>` +
    `<path d="${SKULL}" fill="url(#skin)"/><g clip-path="url(#skull)"><path d="${front}" transform="translate(4 30)" fill="${shadow}" opacity="0.55"/>` +
    `<path d="M300,640Q330,760 530,806L520,840L280,760Z" fill="${shadow}" opacity="0.35"/><path d="${ellipse(420, 634, 62, 34)}" fill="url(#blush)"/><path d="${ellipse(676, 626, 46, 32)}" fill="url(#blush)"/>` +
    `<path d="M398,626l-9,16M420,626l-9,16M442,626l-9,16M668,620l-7,14M688,620l-7,14" stroke="#e0585a" stroke-width="5" stroke-linecap="round" opacity="0.55"/></g>` +
    brow(446, 426, 104, -1, browColor, brows) +
    brow(640, 420, 84, 1, browColor, brows) +
    eye(448, 532, 144, -1, iris, mood) +
    eye(644, 527, 115, 1, iris, mood) +
    `<path d="M586,616Q600,620 596,630" fill="none" stroke="${mix(skin, "#7a2a3a", 0.75)}" stroke-width="9" stroke-linecap="round"/><path d="${ellipse(584, 600, 7, 10)}" fill="#fff" opacity="0.5"/>` +
    `<g transform="translate(574 690) scale(0.82) translate(-574 -704)">${look.mien ? CRY : (MOUTHS[look.mouth] ?? MOUTHS.happy01)}</g>`;
  const ring = HATS.has(look.top ?? "")
    ? ""
    : `<path d="M268,424Q290,330 366,296L352,330L372,344L346,362L350,384L316,386L310,410L284,406ZM396,284Q486,256 584,276L574,306L548,322L528,304L508,336L482,312L458,340L436,314L412,334ZM622,290Q690,316 716,388L694,364L682,372L668,344L650,350L642,322L618,322Z" fill="${gloss}" opacity="0.6"/>`;
  const over =
    outline(front, 20) +
    `<defs><linearGradient id="hair" x1="0.6" y1="0" x2="0.4" y2="1"><stop offset="0" stop-color="${mix(hairColor, "#fff0d8", 0.18)}"/><stop offset="0.5" stop-color="${hairColor}"/><stop offset="1" stop-color="${mix(hairColor, deep, 0.5)}"/></linearGradient><clipPath id="hairFront"><path d="${front}"/></clipPath></defs>` +
    `<g filter="url(#volume-head)"><path d="${front}" fill="url(#hair)"/></g><g clip-path="url(#hairFront)"><path d="${strands}" fill="none" stroke="${deep}" stroke-width="6" opacity="0.42"/>${ring}</g>`;
  // Scales first, then moves: the eye at (448, 532) comes to about (0.7, -201.9) in the figure.
  // All three fragments need the same transform to fit together.
  const placed = (svg: string) => `<g transform="${PLACE}">${svg}</g>`;
  return { back: placed(back), face: placed(face), hair: placed(over) };
}
