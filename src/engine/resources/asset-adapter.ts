import { Texture } from "pixi.js";
import { loadPicture, loadResource } from "./loader";
import { Resources } from "./resources";

/** Where the pictures named in skins and code come from. */
export interface AssetAdapter {
  /** May answer within the call, later, or never; anything but a texture means that there is no picture. */
  getAsset(source: string, done: (asset: unknown, source: string) => void): void;
}

const ownAdapter: AssetAdapter = {
  getAsset(source, done) {
    const loaded = Resources.getTexture(source);
    if (loaded || !Resources.index.has(source)) return done(loaded, source);
    loadResource(source).then(
      () => done(Resources.getTexture(source), source),
      () => done(null, source),
    );
  },
};

let adapter = ownAdapter;

/** null brings the engine's own back. */
export function setAssetAdapter(other: AssetAdapter | null): void {
  adapter = other ?? ownAdapter;
}

const isAddress = (source: string): boolean => /^(https?:|data:|blob:|\/\/)/.test(source);

/** Asks for a picture by resource name, frame name or full address. */
export function getAsset(source: string, done: (texture: Texture | null, source: string) => void): void {
  const answer = (asset: unknown) => done(asset instanceof Texture ? asset : null, source);
  if (!isAddress(source)) adapter.getAsset(source, answer);
  else if (Resources.getTexture(source)) answer(Resources.getTexture(source));
  else loadPicture(source).then(answer, () => answer(null));
}
