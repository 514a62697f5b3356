import { Main } from "#boot";
import { startEngine } from "#engine";

/** Each feature registers itself with its index; none is named here. */
const indexes = import.meta.glob(["./scenes/*/index.ts", "./screens/*/index.ts"]);

async function features(): Promise<void> {
  const loads = Object.entries(indexes).map(async ([file, load]) => {
    try {
      await load();
    } catch (error) {
      // while one feature is being written the others can be played
      if (!import.meta.env.DEV) throw error;
      console.error(file, error);
    }
  });
  await Promise.all(loads);
}

startEngine({ parent: document.getElementById("game") as HTMLElement }).then((stage) => {
  stage.addChild(new Main({ features }));
});
