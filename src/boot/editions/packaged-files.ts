/*
 * Serves files from the app's own package instead of the network. The list v.json is read into a
 * map from file name to version first; until then, or if it is empty, requests for packaged files
 * come back as null.
 */
import { Config, HttpRequest, type HttpRequestItem, Path, platform } from "#framework";
import { packagedName } from "./packaged-name";

/** The files that an app brings along, by logical name. */
const packaged = new Map<string, string>();

export async function readPackagedList(): Promise<void> {
  const text = (await HttpRequest.getVersionFile("v.json", "text")) as string | null;
  if (!text || text === "null") return;
  for (const { f, v } of Object.values(JSON.parse(text) as Record<string, { f: string; v: string }>))
    packaged.set(f, v);
}

function isForReview(): boolean {
  const server = Config.GetQueryString("gameWebServer") as { isUiNew?: boolean } | undefined;
  return platform.osType === "ios" && Config.IsAudit && !!server?.isUiNew;
}

/** Nothing when the app has none, or another version. */
export async function packagedFile(item: HttpRequestItem): Promise<unknown> {
  const { file, fileName, v } = item;
  // The version must match exactly: with "a" listed and "b" asked for, the answer is null. A file
  // that isn't listed gives undefined, which differs from any version string as well.
  if (v === null || packaged.get(file.name) !== v) return null;
  const { responseType } = item.getResponseType();
  // pictures come as Base64 text
  const isText = responseType === "text" || file.type === "image";
  return HttpRequest.getVersionFile(
    packagedName(fileName, v, Path.secKey, isForReview()),
    file.name.endsWith(".plist") ? "xml" : file.type,
    isText ? "text" : "arraybuffer",
  );
}
