import { spawn } from "node:child_process";
import { cpSync, existsSync } from "node:fs";
import type { IncomingMessage } from "node:http";
import { join, relative } from "node:path";
import type { Duplex } from "node:stream";
import { defineConfig, type Plugin, runnerImport } from "vite";
import type { LocalServers } from "./local";

/** Builds what git does not hold: messages, skins, pictures, tables, texts. In a process of its own, so that changed tools count too. */
function prepare(...options: string[]): Promise<void> {
  return new Promise((resolve, reject) => {
    const tsx = "node_modules/tsx/dist/cli.mjs";
    const building = spawn(process.execPath, [tsx, "tools/prepare.ts", ...options], { stdio: "inherit" });
    building.on("close", (code) => (code ? reject(new Error("The resources could not be built.")) : resolve()));
  });
}

/** Resources stand before the page is served; while developing, a changed source shows at once. */
function resources(): Plugin {
  let options: string[] = [];
  return {
    name: "resources",
    configResolved({ command, mode }) {
      options = command === "build" && mode === "production" ? ["--strict"] : [];
    },
    async buildStart() {
      if (this.environment.config.command === "build") await prepare(...options);
    },
    transformIndexHtml: {
      order: "post",
      async handler(_page, { path, chunk }) {
        if (path !== "/index.html" || !chunk) return [];
        const { module } = await runnerImport<typeof import("./tools/resources/start-files")>(
          "./tools/resources/start-files.ts",
        );
        const attrs = { "data-ahead": (await module.startFiles()).join(" "), href: `./${chunk.fileName}` };
        return [{ tag: "link", attrs: { rel: "modulepreload", crossorigin: true, ...attrs }, injectTo: "head" }];
      },
    },
    async configureServer(server) {
      await prepare();
      const { module: classes } = await runnerImport<typeof import("./tools/classes")>("./tools/classes.ts");
      let building = Promise.resolve();
      let timer: NodeJS.Timeout | undefined;
      let naming: NodeJS.Timeout | undefined;
      const rebuild = () => {
        building = building
          .then(() => prepare())
          .then(
            () => server.ws.send({ type: "full-reload" }),
            (error) => server.config.logger.error(String(error)),
          );
      };
      server.watcher.on("all", (_event, file) => {
        const path = relative(server.config.root, file);
        if (/^src\b(?!.generated).*\.ts$/.test(path)) {
          clearTimeout(naming);
          naming = setTimeout(classes.generateClassMap, 80);
        }
        if (!/^(resource|tools|src.protocol.schema)\b/.test(path)) return;
        clearTimeout(timer);
        timer = setTimeout(rebuild, 80);
      });
    },
  };
}

/** The page shows the colours of the title at once. */
function opening(): Plugin {
  return {
    name: "opening",
    transformIndexHtml: {
      order: "pre",
      async handler(page) {
        const { module } =
          await runnerImport<typeof import("./tools/editions/pictures")>("./tools/editions/pictures.ts");
        return page.replace("%TITLE%", await module.openingColors());
      },
    },
  };
}

/** What the publisher sets and adds, and the page's own script: in files, because sites may forbid scripts inside their pages. */
function pageScripts(): Plugin {
  const additions = process.env.SITE_ADDITIONS ?? "publish/web";
  return {
    name: "page-scripts",
    apply: "build",
    transformIndexHtml() {
      const scripts = ["settings.js"];
      if (existsSync(join(additions, "publisher-sdk.js"))) scripts.push("publisher-sdk.js");
      return scripts.map((name) => ({
        tag: "script",
        attrs: { defer: true, src: `./${name}` },
        injectTo: "head-prepend",
      }));
    },
    generateBundle: {
      order: "post",
      async handler(_options, bundle) {
        const { module } =
          await runnerImport<typeof import("./tools/editions/settings")>("./tools/editions/settings.ts");
        this.emitFile({
          type: "asset",
          fileName: "settings.js",
          source: module.settingsScript(module.published("web").page),
        });
        const html = bundle["index.html"];
        if (html?.type !== "asset") return;
        html.source = String(html.source).replace(/<script>(.*?)<\/script>/s, (_, source) => {
          const file = this.emitFile({ type: "asset", name: "page.js", source });
          return `<script src="./${this.getFileName(file)}"></script>`;
        });
      },
    },
    writeBundle({ dir = "" }) {
      if (existsSync(additions)) cpSync(additions, dir, { recursive: true });
    },
  };
}

/** An address like "http://[" would end the whole server, before any handler sees it. */
function mendAddress(request: IncomingMessage): void {
  if (!request.url?.startsWith("/")) request.url = "/";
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
      for (const event of ["request", "upgrade"]) server.httpServer?.prependListener(event, mendAddress);
      server.httpServer?.on("upgrade", (request: IncomingMessage, socket: Duplex, head: Buffer) => {
        if (isGame(request)) servers.upgrade(request, socket, head);
      });
      server.watcher.on("change", async (file) => {
        if (!/[\\/](local|tables|protocol)[\\/]/.test(file)) return;
        try {
          const changed = await load();
          servers.close();
          servers = changed;
        } catch (error) {
          // a file that is half written: the old ones go on
          server.config.logger.error(String(error));
        }
      });
    },
    async configurePreviewServer(server) {
      const { module } = await runnerImport<typeof import("./local")>("./local/index.ts");
      const servers = module.createLocalServers({ saves: process.env.PLAYERS_FOLDER });
      server.middlewares.use((request, response, next) => servers.handle(request, response, next));
      for (const event of ["request", "upgrade"]) server.httpServer.prependListener(event, mendAddress);
      server.httpServer.on("upgrade", (request, socket, head) => servers.upgrade(request, socket, head));
    },
  };
}

export default defineConfig({
  base: "./",
  publicDir: "build",
  plugins: [resources(), opening(), pageScripts(), localServers()],
  build: { outDir: "dist/web", chunkSizeWarningLimit: 2000, rolldownOptions: { checks: { pluginTimings: false } } },
  server: { watch: { ignored: ["**/dist/**", "**/.players/**"] } },
});
