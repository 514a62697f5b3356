/*
 * Runs the audio functions against a fake graph under fake timers, so that waiting and loading
 * cost no real time. Each test requests sounds through the public functions, lets pending work
 * settle and then compares what the fake reports as running. The last test takes the graph away
 * and checks the media elements instead. Modules are loaded afresh for each test, because the
 * managers, switches and missed music live in module state.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";

/** An audio graph that notes which sounds run. */
class FakeContext extends EventTarget {
  static last: FakeContext;
  /** Whether the player has touched the page. */
  static touched = true;
  /**
   * Read once, when the context is created: a test that wants a suspended graph has to clear
   * `touched` before its first sound.
   */
  state = FakeContext.touched ? "running" : "suspended";
  currentTime = 0;
  destination = {};
  /**
   * Keyed by source node, in the order of starting. A sound started at its 10th second is noted as
   * "name@10", so tests see both what runs and from where. Nothing ends by itself here; only stop
   * takes a node out.
   */
  running = new Map<object, string>();
  gains: { gain: { value: number } }[] = [];

  constructor() {
    super();
    FakeContext.last = this;
  }

  createGain() {
    const node = { gain: { value: 1 }, connect() {}, disconnect() {} };
    this.gains.push(node);
    return node;
  }

  createBufferSource() {
    const node = {
      buffer: { name: "" },
      loop: false,
      playbackRate: { value: 1 },
      onended: null as (() => void) | null,
      connect() {},
      disconnect() {},
      start: (_when: number, offset: number) => this.running.set(node, `${node.buffer.name}@${offset}`),
      stop: () => this.running.delete(node),
    };
    return node;
  }

  async decodeAudioData(bytes: ArrayBuffer) {
    const name = new TextDecoder().decode(bytes);
    // 3000 ms is longer than the 2000 ms that a sound gets by default, and shorter than the 5000
    // ms of MUSIC.
    if (name === "slow") await new Promise((resolve) => setTimeout(resolve, 3000));
    return { name, duration: 60 };
  }

  async resume() {
    if (!FakeContext.touched) throw new Error("not allowed");
    this.turn("running");
  }

  turn(state: string) {
    this.state = state;
    this.dispatchEvent(new Event("statechange"));
  }

  get heard() {
    return [...this.running.values()];
  }
}

const MUSIC = { loop: true, autoplay: true, loadTimePlay: 5000 };
let audio: typeof import("./audio");
let Resources: typeof import("#engine").Resources;
const context = () => FakeContext.last;
/**
 * Even 0 ms is useful: the async variant also lets pending promises go on, which loading and
 * decoding need.
 */
const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

beforeEach(async () => {
  vi.resetModules();
  vi.useFakeTimers();
  vi.stubGlobal("AudioContext", FakeContext);
  FakeContext.touched = true;
  audio = await import("./audio");
  // Imported after the reset, so that this is the same Resources that the fresh audio modules use.
  ({ Resources } = await import("#engine"));
  for (const name of ["main", "town", "click", "slow"]) {
    const url = `audio/${name}.mp3`;
    Resources.index.add({ name: url, url, type: "sound" });
    // The file's content is just its name, which the fake decoder reads back: "audio/main.mp3"
    // holds "main" and is heard as "main@0".
    Resources.store(url, new TextEncoder().encode(name).buffer);
  }
});

afterEach(() => {
  vi.unstubAllGlobals();
});

test("a channel plays one sound at a time, and a sound heard before starts anew", async () => {
  audio.play(1, "main.mp3", undefined, null, MUSIC);
  audio.play(2, "click.mp3");
  await settle();
  expect(context().heard).toEqual(["main@0", "click@0"]);
  context().currentTime = 9;
  audio.play(1, "town.mp3", undefined, null, MUSIC);
  await settle();
  expect(context().heard).toEqual(["click@0", "town@0"]);
  // The clock stands at 9, so a sound that had merely been paused would come back as "main@9". No
  // settling is needed, as its buffer is already there.
  audio.play(1, "main.mp3", undefined, null, MUSIC);
  expect(context().heard).toEqual(["click@0", "main@0"]);
});

test("an effect that is ready too late isn't heard until the next request", async () => {
  audio.play(2, "slow.mp3");
  await settle(3500);
  expect(context().heard).toEqual([]);
  audio.play(2, "slow.mp3");
  expect(context().heard).toEqual(["slow@0"]);
  audio.removeSound("slow.mp3");
  expect([context().heard, Resources.get("audio/slow.mp3")]).toEqual([[], undefined]);
});

test("switching the music off silences everything, the effects only themselves; on again it goes on where it was", async () => {
  audio.setVolume(1);
  audio.play(1, "main.mp3", undefined, null, MUSIC);
  audio.play(2, "click.mp3");
  await settle();
  // The first gain is the engine's master, made when the graph opens; the second is the manager's
  // output, made with the first sound.
  const output = context().gains[1].gain;
  // Sounds last 60 seconds here, so after 70 seconds a looping one stands at 70 - 60 = 10. That is
  // the offset expected below.
  context().currentTime = 70;
  audio.setStorage(2, false);
  expect([output.value, context().heard]).toEqual([1, ["main@0"]]);
  audio.setStorage(1, false);
  audio.setStorage(2, true);
  expect([output.value, audio.getIsPlay(1)]).toEqual([0, false]);
  // Not a looping sound, so it isn't remembered for later: switching on brings back main and not
  // town.
  audio.play(1, "town.mp3");
  // the player leaves the game for a moment
  audio.pause(1);
  audio.resume();
  expect(context().heard).toEqual(["click@10"]);
  audio.setStorage(1, true);
  expect([output.value, context().heard]).toEqual([1, ["click@10", "main@10"]]);
});

test("switched on, a channel plays the music that it should have played meanwhile", async () => {
  audio.setStorage(1, false);
  audio.play(1, "main.mp3", undefined, null, MUSIC);
  // Forgets main as missed music, so that only the later request for town is left to start.
  audio.stop(1);
  audio.play(1, "town.mp3", undefined, null, MUSIC);
  audio.setStorage(1, true);
  await settle();
  expect(context().heard).toEqual(["town@0"]);
  audio.setStorage(1, false);
  // Stopped and no longer just paused, the music has nothing to resume when the switch comes on.
  audio.stop(1);
  audio.setStorage(1, true);
  expect(context().heard).toEqual([]);
});

test("music asked for before the first touch starts with it", async () => {
  FakeContext.touched = false;
  audio.play(1, "main.mp3", undefined, null, MUSIC);
  audio.play(2, "click.mp3");
  // The click's 2000 ms are over by then, and it stays silent after the touch. The music has 5000
  // ms and is still heard.
  await settle(5000);
  expect(context().heard).toEqual([]);
  FakeContext.touched = true;
  audio.audioEngine.unlock();
  await settle();
  expect(context().heard).toEqual(["main@0"]);
});

test("music asked for during a call is announced, and starts when the call is over", async () => {
  const { Controller } = await import("../core/controller");
  const names: string[] = [];
  Controller.Add(audio.audioEngine.ononAudioLockedInterrupted, (event) => names.push(event.Body));
  audio.play(2, "click.mp3");
  // Comes before anything has settled, so the click isn't decoded yet and nothing is running when
  // the call begins.
  context().turn("interrupted");
  audio.play(1, "main.mp3", undefined, null, MUSIC);
  await settle();
  expect([names, context().heard]).toEqual([["main.mp3"], []]);
  context().turn("running");
  expect(context().heard).toContain("main@0");
});

test("nothing is loaded where nothing may be heard", async () => {
  const { Config } = await import("../util/config");
  // Each request below meets another barrier: first a closed channel, then a switch that is off,
  // the audit setting and the device. Opening channel 3 again doesn't make up for the request it
  // refused.
  audio.close(3);
  audio.play(3, "main.mp3");
  audio.open(3);
  audio.setStorage(2, false);
  audio.play(2, "main.mp3");
  Config.IsAudit = true;
  audio.play(1, "main.mp3");
  Config.IsAudit = false;
  vi.stubGlobal("navigator", { userAgent: "Coolpad" });
  audio.play(1, "main.mp3");
  expect(audio.GetSound("main.mp3")).toBeNull();
});

test("without an audio graph, media elements play; what loads too late waits for the next request", async () => {
  const elements: FakeAudio[] = [];
  class FakeAudio extends EventTarget {
    HAVE_ENOUGH_DATA = 4;
    readyState = 0;
    playing = false;
    volume = 1;
    constructor(readonly src: string) {
      super();
      elements.push(this);
    }
    load() {}
    async play() {
      this.playing = true;
    }
    pause() {
      this.playing = false;
    }
  }
  vi.stubGlobal("Audio", FakeAudio);
  vi.stubGlobal("AudioContext", undefined);
  // The engine looks for AudioContext when its module is loaded, so the modules from beforeEach
  // would still use the fake graph.
  vi.resetModules();
  ({ Resources } = await import("#engine"));
  Resources.index.add({ name: "audio/main.mp3", url: "audio/main.mp3?v=1", root: "res/", type: "sound" });
  audio = await import("./audio");
  audio.play(1, "main.mp3", undefined, null, MUSIC);
  // One millisecond over the 5000 of MUSIC: the element becomes ready, but its request has lapsed.
  await settle(5001);
  elements[0].readyState = 4;
  elements[0].dispatchEvent(new Event("canplaythrough"));
  expect([elements[0].src, elements[0].playing]).toEqual(["res/audio/main.mp3?v=1", false]);
  audio.play(1, "main.mp3", undefined, null, MUSIC);
  // The same element serves the second request. Its volume is the default 0.7 times the manager's
  // 1.
  expect([elements.length, elements[0].playing, elements[0].volume]).toEqual([1, true, 0.7]);
  audio.setStorage(1, false);
  expect(elements[0].playing).toBe(false);
  audio.setStorage(1, true);
  expect(elements[0].playing).toBe(true);
});
