import { type Adapter, DOMAdapter } from "pixi.js";

/** Runtimes without a page say here how canvases and pictures are made there, before anything is drawn. */
export function makeWithoutPage(createCanvas: Adapter["createCanvas"], createImage: Adapter["createImage"]): void {
  DOMAdapter.set({
    createCanvas,
    createImage,
    getCanvasRenderingContext2D: () => class {},
    // such a runtime has no such name; PixiJS asks by it which of the two kinds it has been given
    getWebGLRenderingContext: () => ({ [Symbol.hasInstance]: (gl: object) => !("createVertexArray" in gl) }),
    getNavigator: () => ({ userAgent: navigator.userAgent, gpu: null }),
    getBaseUrl: () => "",
    getFontFaceSet: () => null,
    fetch: (url: string, options: RequestInit) => fetch(url, options),
  } as unknown as Adapter);
}
