import { readFileSync } from "node:fs";

export interface Mien {
  /** A face for the moment. */
  mien?: "hurt" | "upset";
}

export interface PersonLook extends Mien {
  body: "person";
  /** Names of the face library's variants. */
  hair: string;
  eyes: string;
  iris: string;
  mouth: string;
  hairColor: string;
  skin: string;
  costume: string;
  /** Main, second, accent. */
  colors: [string, string, string];
  back?: string;
  tail?: string;
  locks?: string;
  top?: string;
  weapon?: string;
}

export interface CreatureLook extends Mien {
  body: "creature";
  shape: string;
  colors: [string, string, string];
}

export interface BeastLook extends Mien {
  body: "beast";
  kind: string;
  /** Nobody would pat it. */
  fierce?: boolean;
  colors: [string, string, string];
}

export type Look = PersonLook | CreatureLook | BeastLook;

interface Member {
  id: number;
  name: string;
  /** Skeleton. */
  model: string;
  look: Look;
}

export interface Spirit extends Member {
  title: string;
  /** 1 N, 2 R, 3 SR, 4 SSR, 5 UR. */
  grade: number;
  type: number;
  role: string;
  element: string;
  /** Pictures: square_<head>, circle_<head>, head_face_<head>; half/<half>. */
  head: string;
  half: string;
  /** What its awakened form wears instead. */
  awakened?: Partial<Pick<PersonLook, "hairColor" | "colors">>;
}

export interface Guardian extends Member {
  quality: number;
  element: string;
  head: string;
  half: string;
}

export interface Suit extends Member {
  /** Skeleton on the town's path. */
  runner: string;
  half: string;
  datum: string;
}

/** A face that players can choose as theirs. */
export interface Head {
  id: number;
  name: string;
  look: PersonLook;
}

export interface Cast {
  spirits: Spirit[];
  guardians: Guardian[];
  suits: Suit[];
  bosses: Member[];
  heads: Head[];
}

export function readJson<T>(file: string): T {
  return JSON.parse(readFileSync(new URL(`../../../resource/art/${file}`, import.meta.url), "utf8")) as T;
}

export const cast = readJson<Cast>("cast.json");

/** The awakened forms, with numbers and pictures of their own. */
export const awakenedForms = cast.spirits.flatMap(({ awakened, ...spirit }): Spirit[] => {
  if (!awakened) return [];
  const id = spirit.id + 1;
  const look: Look = { ...spirit.look, ...awakened };
  return [{ ...spirit, id, look, model: `${spirit.model}_awakened`, head: String(id), half: `half_${id}` }];
});

const stories = readFileSync(new URL("../../../resource/tables/stories.txt", import.meta.url), "utf8");

/** Whoever is sad or frightened in a conversation doesn't smile there. */
export const upsetForms = cast.spirits.flatMap(({ look, ...spirit }): Spirit[] => {
  const isSeen = look.body === "person" && ["哀", "惊"].some((mood) => stories.includes(`\n${spirit.name}(${mood})`));
  return isSeen ? [{ ...spirit, look: { ...look, mien: "upset" } }] : [];
});

/** Whom players can look like, by the number of the face that they chose. */
export const faces: Pick<Head, "id" | "look">[] = [
  ...cast.suits.map(({ id, look }) => ({ id: 100 + id, look: look as PersonLook })),
  ...cast.heads,
];

/** Everybody's companion from the first scene on. */
export const whiteWolf = ((): BeastLook => {
  const look = cast.spirits.find(({ model }) => model === "a31000bailang")?.look;
  if (look?.body !== "beast") throw new Error("The cast has lost its white wolf");
  return look;
})();
