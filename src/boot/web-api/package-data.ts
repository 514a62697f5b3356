import { Config } from "#framework";
import { edition } from "../editions/edition";

/**
 * The publisher's names for this client, as requests carry them; nothing in editions that log in directly, which
 * therefore send no such requests.
 */
export async function getPlatformData() {
  const data = Config.IsLocatLogin ? null : await edition().getPlatformData?.();
  if (!data) return null;
  const packagename = String(data.pkgName);
  // the service decodes this one twice
  return { pId: data.pId, packagename, package_channel: encodeURIComponent(`${packagename}|${data.pId}`) };
}
