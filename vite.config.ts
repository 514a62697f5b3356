import type { IncomingMessage } from "node:http";
import type { Duplex } from "node:stream";
import { defineConfig, type Plugin, runnerImport } from "vite";
import type { LocalServers } from "./local";
import { prepare } from "./tools/prepare";
import { generateProtocol } from "./tools/protocol/generate";
import { buildResources } from "./tools/resources/build";

/** What git does not hold: messages, skins, pictures, tables, texts. While developing, a changed source shows at once. */
function resources(): Plugin {
  let strict = false;
  return {
    name: "resources",
    configResolved({ command }) {
      strict = command === "build";
    },
    async buildStart() {
      if (strict) await prepare(true);
    },
    async configureServer(server) {
      await generateProtocol();
      const watch = server.config.server.watch !== null;
      await buildResources({ watch, onChange: () => server.ws.send({ type: "full-reload" }) });
    },
  };
}

/** Login web server and game server for one machine, on the page's own port. */
function localServers(): Plugin {
  const isGame = (request: IncomingMessage) => !request.headers["sec-websocket-protocol"]?.startsWith("vite");
  return {
    name: "local-servers",
    async configureServer(server) {
      const load = async () =>
        ((await server.ssrLoadModule("/local/index.ts")) as typeof import("./local")).createLocalServers();
      let servers: LocalServers = await load();
      server.middlewares.use((request, response, next) => servers.handle(request, response, next));
      server.httpServer?.on("upgrade", (request: IncomingMessage, socket: Duplex, head: Buffer) => {
        if (isGame(request)) servers.upgrade(request, socket, head);
      });
      server.watcher.on("change", async (file) => {
        if (!/[\\/](local|tables|protocol)[\\/]/.test(file)) return;
        servers.close();
        servers = await load();
      });
    },
    async configurePreviewServer(server) {
      const { module } = await runnerImport<typeof import("./local")>("./local/index.ts");
      const servers = module.createLocalServers();
      server.middlewares.use((request, response, next) => servers.handle(request, response, next));
      server.httpServer.on("upgrade", (request, socket, head) => servers.upgrade(request, socket, head));
    },
  };
}

export default defineConfig({
  base: "./",
  publicDir: "build",
  plugins: [resources(), localServers()],
  build: { outDir: "dist", chunkSizeWarningLimit: 2000 },
  server: { host: true, watch: { ignored: ["**/build/**", "**/dist/**"] } },
});
