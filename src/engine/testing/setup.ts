import type { Adapter } from "pixi.js";
import { afterEach, vi } from "vitest";

// PixiJS asks for it while it loads; Node 20 has none
globalThis.navigator ??= { userAgent: "node" } as Navigator;
const { DOMAdapter } = await import("pixi.js");

// each test file has the same luck on every machine
let luck = 2027;
Math.random = () => {
  luck = (luck * 48_271) % 0x7fffffff;
  return luck / 0x7fffffff;
};

// PixiJS in Node: a canvas that draws nothing and measures texts by a simple rule, so that layouts are the same on
// every machine. Chinese characters are as wide as they are high, all others half as wide.
const WIDE = /[⺀-￿]/g;

function createContext(canvas: object): object {
  const state: Record<string, unknown> = { canvas, font: "10px sans-serif" };
  const measureText = (text: string) => {
    const size = Number(/([\d.]+)px/.exec(String(state.font))?.[1] ?? 10);
    const wide = text.match(WIDE)?.length ?? 0;
    const width = (wide + (text.length - wide) / 2) * size;
    return {
      width,
      actualBoundingBoxLeft: 0,
      actualBoundingBoxRight: width,
      actualBoundingBoxAscent: size * 0.8,
      actualBoundingBoxDescent: size * 0.2,
      fontBoundingBoxAscent: size * 0.8,
      fontBoundingBoxDescent: size * 0.2,
    };
  };
  const getImageData = (_x: number, _y: number, width: number, height: number) => ({
    width,
    height,
    data: new Uint8ClampedArray(width * height * 4),
  });
  const doNothing = () => ({ addColorStop() {} });
  return new Proxy(state, {
    get: (_, key: string) => {
      if (key === "measureText") return measureText;
      if (key === "getImageData") return getImageData;
      return key in state ? state[key] : doNothing;
    },
    set: (_, key: string, value) => {
      state[key] = value;
      return true;
    },
  });
}

function createCanvas(width = 1, height = 1) {
  let context: object | undefined;
  const canvas = {
    width,
    height,
    style: {},
    getContext() {
      context ??= createContext(canvas);
      return context;
    },
    addEventListener() {},
    removeEventListener() {},
    toDataURL: () => "data:,",
  };
  return canvas;
}

/** A picture that has the size of its PNG, and no pixels. */
function createImage() {
  const image = { width: 1, height: 1, onload() {} };
  return Object.defineProperty(image, "src", {
    set(address: string) {
      const bytes = Buffer.from(address.slice(address.indexOf(",") + 1), "base64");
      if (bytes.length >= 24 && bytes.toString("latin1", 1, 4) === "PNG") {
        Object.assign(image, { width: bytes.readUInt32BE(16), height: bytes.readUInt32BE(20) });
      }
      queueMicrotask(() => image.onload());
    },
  });
}

DOMAdapter.set({
  createCanvas,
  createImage,
  getCanvasRenderingContext2D: () => class {},
  getWebGLRenderingContext: () => class {},
  getNavigator: () => ({ userAgent: "node", gpu: null }),
  getBaseUrl: () => "http://localhost/",
  getFontFaceSet: () => null,
  fetch: (...args: Parameters<typeof fetch>) => fetch(...args),
  parseXML: () => {
    throw new Error("There is no XML parser here.");
  },
} as unknown as Adapter);

// What the code reports and goes on after fails the test all the same, unless the test watches the console.
let failure: unknown;
globalThis.reportError = (error) => {
  console.error(error);
  if (!vi.isMockFunction(console.error)) failure ??= error;
};

afterEach(() => {
  vi.useRealTimers();
  const reported = failure;
  failure = undefined;
  if (reported) throw reported;
});
