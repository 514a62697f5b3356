import { cpSync, mkdtempSync, rmSync } from "node:fs";
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Duplex } from "node:stream";
import type { ClientMessage } from "../game/frames";
import { createLocalServers } from "../index";
import { TestClient } from "./client";

/** The local servers on a port of their own, with players that nobody else sees. */
export class TestServers {
  /** How often each request has arrived. */
  readonly requests: Partial<Record<ClientMessage, number>> = {};
  /** Called when a request has arrived and before it is answered. */
  onRequest = (_name: ClientMessage): void => {};
  /** State that a request has changed follows its answer. */
  isStateLate = false;

  private readonly saves = mkdtempSync(join(tmpdir(), "players-"));
  private servers = this.create();
  private readonly connections = new Set<Duplex>();
  private readonly http: Server = createServer((request, response) =>
    this.servers.handle(request, response, () => response.writeHead(404).end()),
  );

  async start(): Promise<void> {
    this.http.on("upgrade", (request, socket, head) => {
      this.connections.add(socket.on("close", () => this.connections.delete(socket)));
      this.servers.upgrade(request, socket, head);
    });
    await new Promise<void>((resolve) => this.http.listen(0, resolve));
  }

  get port(): number {
    return (this.http.address() as AddressInfo).port;
  }

  connect(): Promise<TestClient> {
    return TestClient.connect(this.port);
  }

  /** Other servers, with the same players as they are now. */
  async copy(): Promise<TestServers> {
    this.servers.save();
    const copy = new TestServers();
    cpSync(this.saves, copy.saves, { recursive: true });
    await copy.start();
    return copy;
  }

  /** As when a file of the servers changes. */
  restart(): void {
    this.servers.close();
    this.servers = this.create();
  }

  /** Cuts all connections in the middle of a message. Nobody comes in until the returned function is called. */
  breakDown(): () => void {
    // a message of the game that announces more than there is
    const half = Buffer.from([0x82, 7, 0, 0, 0, 99, 2, 0, 8]);
    for (const socket of this.connections) {
      socket.end(half);
      // what the server still says goes nowhere
      socket.write = () => true;
    }
    // the port stays taken: somebody else could get it meanwhile
    const refuse = (socket: Duplex) => socket.destroy();
    this.http.on("connection", refuse);
    return () => {
      this.http.off("connection", refuse);
      this.restart();
    };
  }

  stop(): void {
    this.servers.close();
    this.http.close();
    rmSync(this.saves, { recursive: true });
  }

  private create() {
    return createLocalServers({
      saves: this.saves,
      hears: (name) => {
        this.requests[name] = (this.requests[name] ?? 0) + 1;
        this.onRequest(name);
      },
      isStateLate: () => this.isStateLate,
    });
  }
}
