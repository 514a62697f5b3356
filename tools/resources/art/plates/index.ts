import type { Picture } from "../raster";
import { badges, medals } from "./badges";
import { battle } from "./battle";
import { frames } from "./frames";
import { numbers } from "./numbers";
import { chests, screens } from "./screens";

export { QUALITIES } from "./draw";

export const platePictures = (): Picture[] => [
  ...badges(),
  ...frames(),
  ...battle(),
  ...medals(),
  ...chests(),
  ...numbers(),
  ...screens(),
];
