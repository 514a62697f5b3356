import { Texture } from "pixi.js";
import { BitmapFont } from "../text/bitmap-font";
import { loadPicture, loadResource } from "./loader";
import { Resources } from "./resources";

/** Where the pictures and bitmap fonts named in skins and code come from. */
export interface AssetAdapter {
  /** May answer within the call, later, or never; with anything of another kind when there is none. */
  getAsset(source: string, done: (asset: unknown, source: string) => void): void;
}

const ownAdapter: AssetAdapter = {
  getAsset(source, done) {
    const loaded = Resources.get(source);
    if (loaded || !Resources.index.has(source)) return done(loaded, source);
    loadResource(source).then(
      (asset) => done(asset, source),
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

export function getFont(name: string, done: (font: BitmapFont | null) => void): void {
  adapter.getAsset(name, (asset) => done(asset instanceof BitmapFont ? asset : null));
}
