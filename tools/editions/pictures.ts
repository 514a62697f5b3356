import { mkdir, readFile } from "node:fs/promises";
import { join } from "node:path";
import sharp from "sharp";

/** What the web's page draws before the game comes, as a picture for those that can't draw it. */
export async function openingPicture(): Promise<Buffer> {
  const page = await readFile("index.html", "utf8");
  const [drawing] = page.match(/<svg viewBox="0 0 720 1440"[\s\S]*?<\/svg>/) ?? [];
  if (!drawing) throw new Error("index.html has no opening picture");
  const svg = drawing.replace("<svg", '<svg xmlns="http://www.w3.org/2000/svg" width="720" height="1440"');
  return sharp(Buffer.from(svg)).jpeg({ quality: 85 }).toBuffer();
}

/** What invitations show: the icon, and a place for each of the ten titles. */
export async function drawInvitations(host: string): Promise<void> {
  const page = await readFile("index.html", "utf8");
  const icon = decodeURIComponent(page.match(/data:image\/svg\+xml,([^"]+)/)?.[1] ?? "");
  await mkdir(join(host, "web"), { recursive: true });
  await sharp(Buffer.from(icon), { density: 144 }).resize(100).toFile(join(host, "web/100.png"));
  const assets = join(host, "resource/assets");
  await mkdir(join(assets, "share"), { recursive: true });
  for (let place = 1; place <= 10; place++) {
    await sharp(join(assets, `bigpic/bigpic_chapter${place}.jpg`))
      .resize(500, 400)
      .jpeg({ quality: 85 })
      .toFile(join(assets, `share/${place}.jpg`));
  }
}
