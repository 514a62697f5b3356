/**
 * Describes the part of the messaging app's runtime that the game calls, and hands out the runtime
 * object itself. Events pairs each event with what it brings, Hooks makes the on and off methods
 * of it, and MiniGameRuntime adds the plain calls. Nothing is wrapped or checked, so a wrong
 * signature here shows only when the call is made.
 */
export interface TouchesEvent {
  changedTouches: { identifier: number; clientX: number; clientY: number }[];
}

/** What the runtime tells of by itself, and with which word on it. */
interface Events {
  Show: object;
  Hide: object;
  AudioInterruptionEnd: undefined;
  TouchStart: TouchesEvent;
  TouchMove: TouchesEvent;
  TouchEnd: TouchesEvent;
  TouchCancel: TouchesEvent;
  KeyboardInput: { value: string };
  KeyboardConfirm: object;
  KeyboardComplete: object;
  Error: { message: string };
  /** The answer is what the player shares. */
  ShareAppMessage: object;
}

/**
 * Show: object, for example, yields onShow and offShow, both taking a call with that object. The
 * result is unknown so that a share handler may return its message. To take a handler off, pass
 * the same function that was put on.
 */
type Hooks = { [Name in keyof Events as `on${Name}` | `off${Name}`]: (call: (event: Events[Name]) => unknown) => void };

/** What the game uses of a messaging app's mini-game runtime. */
export interface MiniGameRuntime extends Hooks {
  env: { USER_DATA_PATH: string };
  createCanvas(): HTMLCanvasElement;
  createImage(): HTMLImageElement;
  getSystemInfoSync(): {
    platform: string;
    system: string;
    windowWidth: number;
    windowHeight: number;
    pixelRatio: number;
  };
  getPerformance?(): { now(): number };
  /**
   * The localStorage made of this treats an empty string as a missing key.
   */
  getStorageSync(key: string): string;
  setStorageSync(key: string, value: string): void;
  removeStorageSync(key: string): void;
  clearStorageSync(): void;
  request(options: object): { abort(): void };
  createInnerAudioContext(): Sound;
  getFileSystemManager(): FileSystem;
  connectSocket(options: { url: string }): SocketTask;
  showKeyboard(options: object): void;
  updateKeyboard(options: { value: string }): void;
  hideKeyboard(options?: object): void;
  /**
   * Methods with a question mark may be absent, so callers use ?.(); without this one the update
   * check answers false.
   */
  getUpdateManager?(): UpdateManager;
  showLoading(options: { title: string; mask?: boolean }): void;
  hideLoading(): void;
  showToast(options: { title: string; icon: string; duration: number; mask: boolean }): void;
  hideToast(): void;
  showShareMenu(options: { success(): void; fail(): void }): void;
  shareAppMessage(message: object): void;
  setKeepScreenOn?(options: { keepScreenOn: boolean }): void;
  navigateToMiniProgram(options: { appId: string; path: string; success(): void; fail(): void }): void;
  triggerGC(): void;
  exitMiniProgram(): void;
  onUnhandledRejection?(call: (event: { reason: unknown }) => void): void;
}

interface Sound {
  src: string;
  loop: boolean;
  volume: number;
  play(): void;
  pause(): void;
  seek(seconds: number): void;
  onCanplay(call: () => void): void;
  onEnded(call: () => void): void;
}

export interface FileSystem {
  readFileSync(path: string, encoding: string): string;
  readdirSync(path: string): string[];
  unlinkSync(path: string): void;
  writeFileSync(path: string, data: string | ArrayBuffer, encoding?: string): void;
  /**
   * With an encoding the data is a string, without one an ArrayBuffer, so callers cast to what
   * they asked for.
   */
  readFile(options: {
    filePath: string;
    encoding?: string;
    success(result: { data: string | ArrayBuffer }): void;
    fail(result: { errMsg: string }): void;
  }): void;
}

interface UpdateManager {
  onCheckForUpdate(call: (result: { hasUpdate: boolean }) => void): void;
  onUpdateReady(call: () => void): void;
  onUpdateFailed(call: () => void): void;
  /**
   * To be called once onUpdateReady has fired; it restarts the game.
   */
  applyUpdate(): void;
}

interface SocketTask {
  send(options: { data: ArrayBuffer | string }): void;
  close(): void;
  onOpen(call: () => void): void;
  onMessage(call: (event: { data: ArrayBuffer | string }) => void): void;
  onError(call: () => void): void;
  onClose(call: () => void): void;
}

declare global {
  // It has to be var: let and const would not become properties of globalThis for the compiler.
  var qq: MiniGameRuntime;
}

export const runtime: MiniGameRuntime = globalThis.qq;
