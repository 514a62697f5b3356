/*
 * Joins the lists of the plate modules into one, drawn afresh on each call, and passes QUALITIES
 * on to users outside this folder.
 */
import type { Picture } from "../raster";
import { badges } from "./badges";
import { battle } from "./battle";
import { frames } from "./frames";
import { guild } from "./guild";
import { meals } from "./meals";
import { numbers } from "./numbers";
import { chests, screens } from "./screens";
import { town } from "./town";

export { QUALITIES } from "./draw";

export const platePictures = (): Picture[] => [
  ...badges(),
  ...frames(),
  ...battle(),
  ...chests(),
  ...numbers(),
  ...screens(),
  ...guild(),
  ...town(),
  ...meals(),
];
