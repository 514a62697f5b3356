import { Clock } from "#engine";
import { busySpinner, Config, Console, Controller } from "#framework";
import { MsgHead } from "#protocol";
import { CloseAlert } from "../closing-dialog";
import { text } from "../language";
import { Socket, socket } from "../net/socket";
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

const AnswerTime = 30000;
const ReconnectDelay = 2000;
const ReconnectInterval = 800;

/** Opens the connection to the game server, logs in on it and brings it back after a drop. */
export class Connection {
  /** Cleared for good when the server stops or refuses the player. */
  isRCon = true;
  /** The server has accepted the latest login. */
  isLoggedIn = false;

  private session: Session | null = null;
  private loginLine = "";
  private answerTimer?: ReturnType<typeof setTimeout>;
  private reconnectTimer?: ReturnType<typeof setTimeout>;
  private lastReconnectTime = -ReconnectInterval;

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

  /** Waits for the server's verdict, whether the connection is missing or the answer. */
  addEventConnectOuttime(): void {
    this.clearEventConnectOuttime();
    const timer = setTimeout(() => {
      // a page in the background reads the answer only when it is seen again
      Clock.nextFrame(() => {
        if (timer === this.answerTimer) CloseAlert(text("common.confirm_socketConnectTimeOut"));
      });
    }, AnswerTime);
    this.answerTimer = timer;
  }

  clearEventConnectOuttime(): void {
    clearTimeout(this.answerTimer);
    this.answerTimer = undefined;
  }

  closeSocket(): void {
    if (socket.Connected) socket.Close();
  }

  /** Called when the connection is lost. */
  dropped(): void {
    this.closeSocket();
    // between login and main screen nobody else notices, and the login can't be repeated from there
    if (this.isLoggedIn && this.isRCon && !IsMessageInit()) CloseAlert();
    else this.RCon();
  }

  /** Reconnects if the game was running, is in the foreground and has no connection. */
  RCon(): void {
    const now = Clock.now();
    const { session } = this;
    if (!session || !this.isRCon || !IsMessageInit() || socket.Connected || !Config.isMaxScene) return;
    if (now - this.lastReconnectTime < ReconnectInterval) return;
    this.lastReconnectTime = now;
    Console.log("断线重连", now);
    busySpinner()?.playLoading();
    this.clearEventConnectOuttime();
    clearTimeout(this.reconnectTimer);
    this.reconnectTimer = setTimeout(() => {
      if (!socket.Connected) this.reopen(session);
    }, ReconnectDelay);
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
