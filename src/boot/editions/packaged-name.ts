import * as MD5 from "#framework/text/md5";

/** Builds for a store's review name these by themselves and not by their contents. */
const REVIEWED = new Set(
  `common_sheet.png common_sheet.json common_sheet2.png common_sheet2.json loading_tex.png loading_tex.json
  loading_ske.json main_bg.jpg mian.png mian.json recharge.png recharge.json title_recharge.png head_face_101.png`.split(
    /\s+/,
  ),
);

/** The name that a packaged file has in the app: with a resource key nobody can tell what it is. */
export function packagedName(shortName: string, version: string, key: string, isForReview = false): string {
  if (!key) return version;
  return MD5.hex_md5((isForReview && REVIEWED.has(shortName) ? shortName : version) + key);
}
