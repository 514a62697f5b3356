import {
  colorBitGl,
  compileHighShaderGlProgram,
  DefaultBatcher,
  generateTextureBatchBitGl,
  getBatchSamplersUniformGroup,
  roundPixelsBitGl,
  Shader,
  type ViewContainer,
} from "pixi.js";
import type { Node } from "./displayable";

// Grey costs no filter: PixiJS gives each vertex 16 bits for "round to pixels" and uses one of them. The second one
// says grey. This leans on PixiJS's internals, whose version is pinned for that reason.
const GREY = 2;

const greyBit = {
  name: "grey-bit",
  vertex: { header: "out float vGrey;", main: "vGrey = step(1.5, aTextureIdAndRound.x);" },
  fragment: {
    header: "in float vGrey;",
    end: "finalColor.rgb = mix(finalColor.rgb, vec3(dot(finalColor.rgb, vec3(0.3, 0.6, 0.1))), vGrey);",
  },
};

let shader: Shader | undefined;

function batchShader(maxTextures: number): Shader {
  shader ??= Object.assign(
    new Shader({
      glProgram: compileHighShaderGlProgram({
        name: "batch-grey",
        bits: [colorBitGl, generateTextureBatchBitGl(maxTextures), roundPixelsBitGl, greyBit],
      }),
      resources: { batchSamplers: getBatchSamplersUniformGroup(maxTextures) },
    }),
    { maxTextures },
  );
  return shader;
}

/** Once, before the first WebGL renderer is made. */
export function installGreyShader(): void {
  Object.defineProperty(DefaultBatcher.prototype, "shader", {
    configurable: true,
    get(this: DefaultBatcher & { maxTextures: number }) {
      return batchShader(this.maxTextures);
    },
    set() {},
  });
}

type View = Pick<ViewContainer, "_roundPixels" | "_gpuData"> & { onViewUpdate(): void };
type Drawn = { roundPixels?: number; batches?: { roundPixels: number }[] };

function setBit(view: View, on: boolean): void {
  const apply = (value: number) => (on ? value | GREY : value & ~GREY);
  view._roundPixels = apply(view._roundPixels) as 0 | 1;
  for (const drawn of Object.values(view._gpuData) as Drawn[]) {
    if (drawn?.roundPixels !== undefined) drawn.roundPixels = apply(drawn.roundPixels);
    for (const batch of drawn?.batches ?? []) batch.roundPixels = apply(batch.roundPixels);
  }
  view.onViewUpdate();
}

/** Passes the grey of a parent on to an object and all below it. */
export function inheritGrey(node: Node, fromParent: boolean): void {
  const grey = fromParent || !!node.ownGrey;
  if (node.greyed === grey) return;
  node.greyed = grey;
  if ("_roundPixels" in node) setBit(node as unknown as View, grey);
  for (const child of node.children as Node[]) inheritGrey(child, grey);
}
