import { mkdir, readFile } from "node:fs/promises";
import { join } from "node:path";
import sharp from "sharp";

const TITLE = "build/resource/assets/bigpic/bigpic4.jpg";

/** What the progress screen will show, for packages that bring a picture along. */
export async function openingPicture(): Promise<Buffer> {
  const logo = await sharp("build/resource/assets/bigpic/bigpic_logo.png").resize({ width: 619 }).toBuffer();
  return sharp(TITLE)
    .composite([{ input: logo, left: 50, top: 290 }])
    .jpeg({ quality: 80, mozjpeg: true })
    .toBuffer();
}

/** The same as a few colours, which the web's page has in itself. */
export async function openingColors(): Promise<string> {
  const small = await sharp(TITLE).resize(48).jpeg({ quality: 40, mozjpeg: true }).toBuffer();
  return `data:image/jpeg;base64,${small.toString("base64")}`;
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
