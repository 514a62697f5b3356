export interface HttpOptions {
  headers?: Record<string, string>;
  /** Milliseconds until the request is given up; without it the browser decides. */
  timeout?: number;
  signal?: AbortSignal;
  credentials?: RequestCredentials;
}

/** Text is sent as a form, an object as JSON, bytes as they are. */
export type HttpBody = string | Uint8Array<ArrayBuffer> | ArrayBuffer | object;

/** A request without a good answer. Names the path only: addresses may carry tokens. */
export class HttpError extends Error {
  override name = "HttpError";

  constructor(
    address: string,
    /** 0 when there was no answer at all. */
    readonly status: number,
    readonly reason: "status" | "network" | "timeout" | "abort",
    /** What the server said. */
    readonly body = "",
  ) {
    super(`${pathOf(address)}: ${reason === "status" ? status : reason}`);
  }
}

function pathOf(address: string): string {
  return address.replace(/^[a-z]+:\/\/[^/]*/i, "").replace(/[?#].*$/, "") || "/";
}

async function send<T>(
  address: string,
  request: RequestInit,
  read: (response: Response) => Promise<T>,
  { headers, timeout, signal, credentials }: HttpOptions = {},
): Promise<T> {
  const controller = new AbortController();
  let reason: HttpError["reason"] = "network";
  const giveUp = (why: HttpError["reason"]) => {
    reason = why;
    controller.abort();
  };
  const abort = () => giveUp("abort");
  if (signal?.aborted) abort();
  signal?.addEventListener("abort", abort);
  const timer = timeout ? setTimeout(() => giveUp("timeout"), timeout) : undefined;
  try {
    const response = await fetch(address, {
      ...request,
      headers: { ...request.headers, ...headers },
      credentials,
      signal: controller.signal,
    });
    if (!response.ok) throw new HttpError(address, response.status, "status", await response.text());
    return await read(response);
  } catch (error) {
    // Unreadable content is a fault of its own; everything else that fetch throws means "no answer".
    if (error instanceof HttpError || error instanceof SyntaxError) throw error;
    throw new HttpError(address, 0, reason);
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener("abort", abort);
  }
}

function post(body: HttpBody): RequestInit {
  if (typeof body === "string") {
    return { method: "POST", body, headers: { "Content-Type": "application/x-www-form-urlencoded" } };
  }
  if (body instanceof ArrayBuffer || body instanceof Uint8Array) return { method: "POST", body };
  return { method: "POST", body: JSON.stringify(body), headers: { "Content-Type": "application/json" } };
}

/** Requests that settle with the content, or fail with an `HttpError`. */
export const Http = {
  get: (address: string, options?: HttpOptions): Promise<string> =>
    send(address, {}, (response) => response.text(), options),

  binary: (address: string, options?: HttpOptions): Promise<ArrayBuffer> =>
    send(address, {}, (response) => response.arrayBuffer(), options),

  json: <T = unknown>(address: string, options?: HttpOptions): Promise<T> =>
    send(address, {}, (response) => response.json() as Promise<T>, options),

  post: (address: string, body: HttpBody, options?: HttpOptions): Promise<string> =>
    send(address, post(body), (response) => response.text(), options),
};
