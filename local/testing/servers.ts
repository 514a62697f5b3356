import { mkdtempSync, rmSync } from "node:fs";
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createLocalServers, type LocalServers } from "../index";
import { TestClient } from "./client";

/** The local servers on a port of their own, with players that nobody else sees. */
export class TestServers {
  private readonly saves = mkdtempSync(join(tmpdir(), "players-"));
  private servers: LocalServers = createLocalServers({ saves: this.saves });
  private readonly http: Server = createServer((request, response) =>
    this.servers.handle(request, response, () => response.writeHead(404).end()),
  );

  async start(): Promise<void> {
    this.http.on("upgrade", (request, socket, head) => this.servers.upgrade(request, socket, head));
    await new Promise<void>((resolve) => this.http.listen(0, resolve));
  }

  get port(): number {
    return (this.http.address() as AddressInfo).port;
  }

  connect(): Promise<TestClient> {
    return TestClient.connect(this.port);
  }

  /** As when a file of the servers changes. */
  restart(): void {
    this.servers.close();
    this.servers = createLocalServers({ saves: this.saves });
  }

  stop(): void {
    this.servers.close();
    this.http.close();
    rmSync(this.saves, { recursive: true });
  }
}
