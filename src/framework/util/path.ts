import { Config } from "./config";

/** Where the resources lie, and how their addresses carry the build's version. */
export const Path = {
  /** Resource host; empty for addresses relative to the page. */
  resPath: "",
  /** Names the packaged resource folder of the native app; never shown or logged. */
  secKey: "",

  getRoot(separator = "/"): string {
    const folder = String(Config.GetQueryString("gameResource") ?? "resource");
    return Path.resPath + folder.replace(/\/$/, "") + separator; // the app's page says "resource/"
  },

  _getUrlVer(name: string): string {
    return `${Path.getRoot()}${name.includes(".exml") ? "skins/" : ""}${name}?v=${Config.V()}`;
  },

  /** Splits a cached file's name, "bg_main_5f3a9c.jpg", into the name "bg_main.jpg" and its version. */
  getPathInfo(fileName: string): { name: string; v: string | null; ext: string } {
    const dot = fileName.lastIndexOf(".");
    const ext = fileName.slice(dot + 1);
    const stem = fileName.slice(0, Math.max(dot, 0));
    const cut = stem.lastIndexOf("_");
    const v = stem.slice(cut + 1);
    return { name: `${stem.slice(0, Math.max(cut, 0))}.${ext}`, v: v === "null" ? null : v, ext };
  },
};
