/*
 * Plays the tutorial of a running game in a phone-sized Chromium, by touch, and leaves screenshots
 * and a timed log. The loop asks the page every quarter second for its screen, open panels and
 * guide state, and acts only once that picture has held still. The guide's mode then picks the
 * action: a tap on the marked area, a tap at a fixed place, a drag, or patience. The run ends when
 * the minutes are over or when one of several limits says that nothing moves on.
 */
import { mkdirSync } from "node:fs";
import { chromium } from "playwright-core";
import { chromiumPath } from "./chromium";

const name = process.argv[2] ?? `new${Date.now()}`;
const out = process.argv[3] ?? "walk";
const minutes = Number(process.argv[4] ?? 4);
const rate = Number(process.argv[5] ?? 1);
mkdirSync(out, { recursive: true });
const browser = await chromium.launch({
  executablePath: chromiumPath(),
  args: [
    "--use-gl=angle",
    "--use-angle=swiftshader",
    "--enable-unsafe-swiftshader",
    "--autoplay-policy=no-user-gesture-required",
  ],
});
const context = await browser.newContext({
  viewport: { width: 360, height: 720 },
  deviceScaleFactor: Number(process.argv[5] ?? 1),
  hasTouch: true,
  isMobile: true,
});
const page = await context.newPage();
const begun = Date.now();
const at = () => ((Date.now() - begun) / 1000).toFixed(1).padStart(6);
const log = (line: string) => console.log(`${at()} ${line}`);
page.on("console", (m) => {
  const t = m.text();
  if (/^tutorial|error|Error/.test(t) || m.type() === "error") log(`   | ${t.slice(0, 200)}`);
});
page.on("pageerror", (e) => log(`   ! ${e.message}`));
await page.goto(`${process.env.GAME ?? "http://localhost:5173"}/?as=${name}`);
const from = process.argv[6];
if (from) {
  await page.waitForFunction(
    () => (globalThis as any).Game?.Layer?.NewPlayerLayout?.children?.[0]?.isOpenMainface,
    null,
    { timeout: 60_000 },
  );
  await page.evaluate((at) => {
    const G = (globalThis as any).Game;
    const uid = G.GameData.getValue({ id: 613 })?.info?.uid;
    // The word "error" carries this line through the console filter above, so the uid reaches the
    // log.
    console.log(`error? uid ${uid}`);
    G.SocketC.SendString(`gm,settutorial,u${uid},${at}`);
  }, from);
  await page.waitForTimeout(500);
  await page.reload();
}
const look = () =>
  page.evaluate(() => {
    const G = (globalThis as any).Game;
    if (!G) return null;
    const g = G.Layer.NewPlayerLayout?.children?.[0] as any;
    // Looking also changes the page: the button is hidden again at each look, before a tap can
    // follow.
    if (g?.SkipBtn) g.SkipBtn.visible = false;
    const open: string[] = [];
    for (const layer of G.Layer.children) {
      for (const c of layer.children)
        if (
          c.visible &&
          c.constructor?.name &&
          !/FloatUI|MessageUI/.test(c.constructor.name) &&
          layer.name !== "NewPlayerLayout"
        )
          open.push(c.constructor.name);
    }
    return {
      screen: document.documentElement.dataset.screen,
      open: open.filter((n) => n !== "Group" && n !== "Image").join(" "),
      guide: g ? { chapter: g.chapter, step: g.step, mode: g.mode, area: g.area, missing: g.missing } : null,
    };
  });
let last = "";
let since = Date.now();
let shots = 0;
let taps = 0;
const end = Date.now() + minutes * 60_000;
let lastTap = "";
let sameTaps = 0;
let storyTaps = 0;
const counts: Record<string, number> = {};
while (Date.now() < end) {
  await page.waitForTimeout(250);
  // A look fails while the page is being reloaded; that counts as nothing seen, and the next round
  // tries again.
  const s = await look().catch(() => null);
  if (!s) continue;
  const g = s.guide;
  // The area belongs to the comparison, so a pointer that still moves restarts the wait and is
  // tapped only at rest.
  const now = JSON.stringify([s.screen, s.open, g && [g.chapter, g.step, g.mode, g.area]]);
  if (now !== last) {
    last = now;
    since = Date.now();
    sameTaps = 0;
    log(
      `${s.screen} [${s.open}] ${g ? `${g.chapter}.${g.step} ${g.mode} ${g.mode === "point" ? JSON.stringify(g.area) : ""}` : "no guide"}`,
    );
    continue;
  }
  const still = Date.now() - since;
  if (still < 700) continue;
  const shot = async (why: string) => {
    shots++;
    await page.screenshot({ path: `${out}/${String(shots).padStart(3, "0")}-${g?.chapter}.${g?.step}-${why}.png` });
  };
  if (!g) {
    // the cut-scene or the end
    if (still > 20_000) {
      log("STUCK without a guide");
      await shot("stuck");
      break;
    }
    if (s.open.includes("LoginProloguePanel") && still > 1500) {
      await shot("prologue");
      await page.touchscreen.tap(180, 600);
      // Starts the wait anew, so taps come at least 1.5 seconds apart and the 20 second limit
      // above is not reached while the prologue stays open.
      since = Date.now();
    }
    continue;
  }
  // Areas are measured on a stage 720 wide, taps on a page 360 wide: x 300 with width 120 has its
  // centre at 360 and is tapped at 180.
  const scale = 360 / 720;
  if (s.open.includes("StoryDialogueUI") && g.mode !== "point") {
    if (still < 1500) continue;
    if (lastTap !== "story") {
      lastTap = "story";
      await shot("story");
    }
    await page.touchscreen.tap(180, 300);
    storyTaps++;
    await page.waitForTimeout(400);
    // The count runs on through changing lines of talk and returns to 0 only after a still look
    // outside a story, so the 61st tap ends the run.
    if (storyTaps > 60) {
      log("STUCK in a story");
      await shot("stuck");
      break;
    }
    continue;
  }
  if (lastTap === "story") {
    lastTap = "";
    storyTaps = 0;
  }
  if (/UserLevelup/.test(s.open) && g.mode === "aside") {
    await shot("levelup");
    await page.touchscreen.tap(180, 16);
    since = Date.now();
    continue;
  }
  const place = `${g.chapter}.${g.step}`;
  counts[place] = (counts[place] ?? 0) + 1;
  if (counts[place] > 400) {
    log(`STUCK at ${place}`);
    await shot("stuck");
    break;
  }
  if (g.mode === "point") {
    // With the 1 above, a pointing look costs 40 of the step's 400: ten taps fit, and the eleventh
    // look ends the run. The counts are never reset, so coming back to a step goes on using up the
    // same budget.
    counts[place] += 39;
    if (sameTaps === 0) await shot("point");
    await page.touchscreen.tap((g.area.x + g.area.width / 2) * scale, (g.area.y + g.area.height / 2) * scale);
    taps++;
    sameTaps++;
    since = Date.now();
    if (sameTaps > 5) {
      log(`STUCK: ${sameTaps} taps change nothing`);
      await shot("stuck");
      break;
    }
  } else if (g.mode === "message") {
    await shot("message");
    await page.touchscreen.tap(180, 500);
    taps++;
    since = Date.now();
  } else if (g.mode === "drag") {
    await shot("drag");
    if (g.chapter === 2) await page.touchscreen.tap(180, 400);
    else {
      // The drag starts at the centre of the area; the button stays down through all five places,
      // which are already in page pixels.
      const [x0, y0] = [(g.area.x + g.area.width / 2) * scale, (g.area.y + g.area.height / 2) * scale];
      await page.mouse.move(x0, y0);
      await page.mouse.down();
      for (const [x, y] of [
        [150, 340],
        [220, 300],
        [250, 380],
        [180, 420],
        [130, 360],
      ])
        await page.mouse.move(x, y, { steps: 4 });
      await page.mouse.up();
    }
    taps++;
    since = Date.now();
  } else if (s.open.includes("LoginProloguePanel") && still > 1500) {
    await shot("prologue");
    await page.touchscreen.tap(180, 600);
    since = Date.now();
  } else if (g.mode === "aside") {
    if (still > (s.screen === "battle" ? 60_000 : 20_000)) {
      log(`LOST: nothing is pointed at. missing=${g.missing}`);
      await shot("lost");
      break;
    }
    // True when a multiple of 8 seconds was passed within the last 260 ms, slightly more than one
    // poll: at 8100 the quotients are 1 and 0, at 8400 both are 1.
    if (still > 4000 && Math.floor(still / 8000) !== Math.floor((still - 260) / 8000)) {
      await shot("aside");
    }
    if (still > 9000 && s.open.includes("SummonSpiritGet")) {
      log("  taps beside");
      await page.touchscreen.tap(180, 300);
    }
  } else if (still > 15_000) {
    log(`HELD: missing=${g.missing}`);
    await shot("held");
    break;
  }
}
log(`taps ${taps}, rate ${rate}`);
await browser.close();
