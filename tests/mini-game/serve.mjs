// node tests/mini-game/serve.mjs PORT PACKAGE_FOLDER — the stand-in and the package, without "eval".
import { createReadStream, existsSync } from "node:fs";
import { createServer } from "node:http";
import { extname, join } from "node:path";

const [port, folder] = process.argv.slice(2);
const TYPES = { ".html": "text/html", ".js": "text/javascript", ".json": "application/json" };
createServer((request, response) => {
  // A trailing slash stands for the index page: "/" becomes "/index.html".
  const path = new URL(request.url, "http://x").pathname.replace(/\/$/, "/index.html");
  // The 9 characters of "/package/" are cut off, so "/package/a.js" is read from a.js in the given
  // folder.
  const file = path.startsWith("/package/") ? join(folder, path.slice(9)) : join(import.meta.dirname, path);
  if (!existsSync(file)) return response.writeHead(404).end();
  // Without 'unsafe-eval' in this policy the browser refuses eval and new Function.
  response.writeHead(200, {
    "Content-Type": TYPES[extname(file)] ?? "application/octet-stream",
    "Content-Security-Policy": "script-src 'self'",
  });
  createReadStream(file).pipe(response);
}).listen(Number(port));
