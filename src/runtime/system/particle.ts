/*
 * Looks up a png and a plist, which share a name unless a second is given, and yields null with a
 * log line if either is missing.
 */
import { GravityParticles, type Texture } from "#engine";
import { Console, Load } from "#framework";

/** A particle effect from a loaded picture and its configuration. */
export function getParticle(textureName: string, configName = textureName): GravityParticles | null {
  const texture = Load.Ins().getRes<Texture>(`${textureName}.png`);
  const config = Load.Ins().getRes<string>(`${configName}.plist`);
  if (texture && config) return new GravityParticles(texture, config);
  Console.log("error particle , texture config is null!");
  return null;
}
