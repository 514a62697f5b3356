import { Http, HttpError, skinByName } from "#engine";
import { busySpinner } from "#framework";
import { FloatUI } from "#uikit";

/** The envelope of every reply of the login web server. */
export interface WebReply<T = unknown> {
  /** 0 is success, -1 a failure on the way; all others are the server's. */
  code: number;
  msg: string;
  content: T;
}

const failure = (msg: string): WebReply<never> => ({ code: -1, msg, content: null as never });

/** Keys in the given order; every value is encoded here and nowhere else. */
export function query(values: Record<string, string | number>): string {
  return Object.entries(values)
    .map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
    .join("&");
}

/** Always answers. Addresses carry accounts and tokens, so only their paths are logged. */
export async function send<T>(
  address: string,
  body: string | null = null,
  method: "get" | "post" = "get",
  showError = true,
): Promise<WebReply<T>> {
  if (!address) return failure("ERROR_URL");
  let text: string;
  try {
    text = await (method === "post" ? Http.post(address, body ?? "") : Http.get(address));
  } catch (error) {
    const { status, message, body: answer } = error as HttpError;
    if (!(error instanceof HttpError) || status === 0) {
      if (showError) tellOfNoConnection(message);
      return failure("ERR_CONNECTION_TIMED_OUT");
    }
    if (status === 404 || status === 500) {
      console.warn("TAMSK ERR_CONNECTION =>", message);
      return failure(`TAMSK ERR_CONNECTION_${status} => `);
    }
    text = answer;
  }
  if (!text) return failure("NO RESPONSE");
  try {
    return JSON.parse(text) ?? failure("NO JSON");
  } catch {
    return failure("NO JSON");
  }
}

function tellOfNoConnection(what: string): void {
  console.warn("TAMSK ERR_CONNECTION_TIMED_OUT =>", what);
  // the first requests go out before there is anything to show a text with
  if (skinByName("float_line")) FloatUI.Ins.addErrorText("连接web服务器异常");
  busySpinner()?.stopLoading();
}
