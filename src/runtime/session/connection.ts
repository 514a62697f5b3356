import { Clock } from "#engine";
import { busySpinner, Config, Console, Controller } from "#framework";
import { MsgHead } from "#protocol";
import { CloseAlert } from "../closing-dialog";
import { Release } from "../edition";
import { text } from "../language";
import { Socket, socket } from "../net/socket";
import { confirm, withdraw } from "../notices";
import { gameData, IsMessageInit } from "../store";
import { directLogin } from "./direct-login";

interface Session {
  host: string;
  port: string;
  secure: boolean;
  uid: string;
  /** Direct sessions have none. */
  secret?: string;
}

const LOGIN_TIME = 30000;
const HEARTBEAT_INTERVAL = 30000;
/** A connection on which nothing follows a heartbeat is dead, whatever the browser says. */
const SILENCE_TIME = 15000;
/** How long the player waits before he is asked whether to go on waiting. */
const OUTAGE_TIME = 10000;
const RECONNECT_DELAY = 2000;
const RECONNECT_INTERVAL = 800;

/** Waits for the server. A page in the background reads the answer only when it is seen again, so that comes first. */
class Patience {
  private timer?: ReturnType<typeof setTimeout>;

  wait(ms: number, end: () => void): void {
    this.stop();
    const timer = setTimeout(() => Clock.nextFrame(() => timer === this.timer && end()), ms);
    this.timer = timer;
  }

  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }
}

/** Opens the connection to the game server, logs in on it and brings it back after a drop. */
export class Connection {
  /** Cleared for good when the server stops or refuses the player. */
  isRCon = true;
  /** The server has accepted the latest login. */
  isLoggedIn = false;

  private session: Session | null = null;
  private loginLine = "";
  private readonly login = new Patience();
  private readonly silence = new Patience();
  private nextBeat?: ReturnType<typeof setTimeout>;
  private outageTimer?: ReturnType<typeof setTimeout>;
  private reconnectTimer?: ReturnType<typeof setTimeout>;
  private lastReconnectTime = -RECONNECT_INTERVAL;

  /** Logs in by account and area alone, in development builds. */
  c2Server(uid: string, host: string, port: string, area: number | string, secure = false): void {
    const line = `gl,${directLogin.accountPrefix}${uid}_${area},${directLogin.code}`;
    this.open({ uid, host, port, secure }, line);
  }

  /** Logs in with the secret that the web server gave. */
  c2Server2UID(uid: string, secret: string, host: string, port: string, secure = false): void {
    this.open({ uid, secret, host, port, secure }, `ul,${uid},${secret}`);
  }

  private open(session: Session, loginLine: string): void {
    clearTimeout(this.reconnectTimer);
    this.session = session;
    this.loginLine = loginLine;
    this.isLoggedIn = false;
    Controller.once(Socket.SocketCONNECT, this.logIn, this);
    this.addEventConnectOuttime();
    socket.Connect(session.host, Number(session.port), session.secure);
  }

  private logIn(): void {
    socket.SendString(this.loginLine);
  }

  /** Waits until the server has sent everything, whether the connection is missing or an answer. */
  addEventConnectOuttime(): void {
    this.login.wait(LOGIN_TIME, () => CloseAlert(text("common.confirm_socketConnectTimeOut")));
  }

  clearEventConnectOuttime(): void {
    this.login.stop();
  }

  /**
   * Asks for a sign of life, now and as long as the connection stands. In GM sessions later only when a request
   * has been followed by nothing.
   */
  beat(): void {
    clearTimeout(this.nextBeat);
    if (!socket.Connected) return;
    const { signs } = socket;
    socket.SendMsgHead(MsgHead.DceHeartbeat, true);
    this.silence.wait(SILENCE_TIME, () => {
      if (socket.signs === signs) socket.Close();
    });
    this.planBeat();
  }

  private planBeat(): void {
    this.nextBeat = setTimeout(() => {
      if (Config.IsDebug && !socket.isAsking) this.planBeat();
      else this.beat();
    }, HEARTBEAT_INTERVAL);
  }

  /** The server has let the player in and sent everything. */
  ready(): void {
    this.clearEventConnectOuttime();
    clearTimeout(this.outageTimer);
    this.outageTimer = undefined;
    withdraw(text("common.confirm_outage"));
  }

  /** A spinner alone says nothing: after a while the player hears what is going on, and may start anew. */
  private tellOutage(): void {
    this.outageTimer = setTimeout(() => {
      if (!this.isRCon) return;
      confirm({
        text: text("common.confirm_outage"),
        yes: Release,
        no: () => this.tellOutage(),
        yesLabel: text("common.restart"),
        noLabel: text("common.goOnWaiting"),
      });
    }, OUTAGE_TIME);
  }

  /** There is no way back: the player reads why, and no time-out takes the place of that. */
  end(reason?: string): void {
    this.isRCon = false;
    this.clearEventConnectOuttime();
    CloseAlert(reason);
  }

  closeSocket(): void {
    if (socket.Connected) socket.Close();
  }

  /** Called when the connection is lost. */
  dropped(): void {
    this.closeSocket();
    // between login and main screen nobody else notices, and the login can't be repeated from there
    if (this.isLoggedIn && this.isRCon && !IsMessageInit()) this.end();
    else this.RCon();
  }

  /** The app is seen again. A device that slept has an old time, and often a connection that only seems to stand. */
  returned(): void {
    if (this.isLoggedIn) this.beat();
    this.RCon();
  }

  /** Reconnects if the game was running, is in the foreground and has no connection. */
  RCon(): void {
    const now = Clock.now();
    const { session } = this;
    if (!session || !this.isRCon || !IsMessageInit() || socket.Connected || !Config.isMaxScene) return;
    if (now - this.lastReconnectTime < RECONNECT_INTERVAL) return;
    this.lastReconnectTime = now;
    Console.log("断线重连", now);
    busySpinner()?.playLoading();
    if (!this.outageTimer) this.tellOutage();
    this.clearEventConnectOuttime();
    clearTimeout(this.reconnectTimer);
    this.reconnectTimer = setTimeout(() => {
      if (!socket.Connected) this.reopen(session);
    }, RECONNECT_DELAY);
  }

  private reopen({ uid, secret, host, port, secure }: Session): void {
    if (secret === undefined) this.c2Server(uid, host, port, 1, secure);
    else {
      // the server takes its last heartbeat for the secret
      const beat = gameData.getValue(MsgHead.DseHeartbeat);
      this.c2Server2UID(uid, beat ? String(beat.time) : secret, host, port, secure);
    }
  }
}

/** Also known as `game.common.DEV`. */
export const DEV = new Connection();
