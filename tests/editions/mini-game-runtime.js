// Stands in for a messaging app's mini-game runtime, as strict as the real kind: a worker that has lost everything of
// the web, under a policy without "eval" (see tests/serve.ts). The package gets the language, timers, frames, a console
// and the one object `qq`. Every call of that object is recorded, and answers come from here.
(() => {
  const self = globalThis;
  // Taken out of the global object before strip empties it. The runtime goes on working with these
  // constants, while the package no longer finds the names.
  const { fetch, WebSocket, performance, createImageBitmap, OffscreenCanvas, Blob, XMLHttpRequest } = self;
  const { TextEncoder, TextDecoder, WebGL2RenderingContext, WebGLRenderingContext } = self;
  const { OffscreenCanvasRenderingContext2D } = self;
  const importScripts = self.importScripts.bind(self);
  const post = self.postMessage.bind(self);
  const hooks = {};
  const hook = (name) => (call) => {
    // Makes a new list instead of adding to the old one, so a listener that adds another during
    // tell doesn't lengthen the round under way.
    hooks[name] = [...(hooks[name] ?? []), call];
  };
  const tell = (name, ...args) => (hooks[name] ?? []).forEach((call) => void call(...args));

  const calls = [];
  let files = new Map();
  let storage = new Map();
  const HOME = "qqfile://usr";
  const OPTIONS = {};
  // These three are set by the start message, before the package's first script runs.
  let base;
  let screen;
  let size;

  /** The runtime's pictures are objects of their own; canvas and WebGL take them as they are. */
  class RuntimeImage {
    width = 0;
    height = 0;
    onload = null;
    onerror = null;
    #src = "";
    get src() {
      return this.#src;
    }
    /**
     * Returns at once and loads afterwards. The handlers are looked up when loading ends, so they
     * may be set after src as well.
     */
    set src(src) {
      this.#src = src;
      this.load(src).then(
        () => this.onload?.(),
        (error) => this.onerror?.({ errMsg: String(error) }),
      );
    }
    async load(src) {
      // For a file that doesn't exist the Blob holds the word "undefined". That is no picture, so
      // createImageBitmap rejects and onerror is called.
      const blob = src.startsWith(HOME)
        ? new Blob([files.get(src.slice(HOME.length + 1))])
        : await (await fetch(src)).blob();
      bitmaps.set(this, await createImageBitmap(blob));
      this.width = bitmaps.get(this).width;
      this.height = bitmaps.get(this).height;
    }
  }
  // Holds the bitmap for as long as its picture lives, and keeps it out of the package's sight.
  const bitmaps = new WeakMap();
  // Puts the bitmap in place of a runtime picture among the arguments. Numbers, canvases and
  // pictures not yet loaded aren't found in bitmaps and pass unchanged.
  const unwrap = (proto, name) => {
    const original = proto[name];
    proto[name] = function (...args) {
      return original.apply(
        this,
        args.map((arg) => bitmaps.get(arg) ?? arg),
      );
    };
  };
  // drawing costs a machine without a graphics card most of its time
  let pictures = 0;
  const nextFrame = self.requestAnimationFrame.bind(self);
  const count = () => {
    pictures++;
    nextFrame(count);
  };
  count();
  const drawRarely = (proto, name) => {
    const draw = proto[name];
    proto[name] = function (...args) {
      // With the option rarely, draws get through in the frames 30, 60, 90 and so on. The count
      // stands still within a frame, so the draws of one frame are let through or dropped
      // together. WebGL 1 has no drawElementsInstanced, hence the question mark.
      if (!OPTIONS.rarely || pictures % 30 === 0) draw?.apply(this, args);
    };
  };
  for (const gl of [WebGL2RenderingContext, WebGLRenderingContext]) {
    for (const name of ["drawElements", "drawArrays", "drawElementsInstanced"]) drawRarely(gl.prototype, name);
    unwrap(gl.prototype, "texImage2D");
    unwrap(gl.prototype, "texSubImage2D");
  }
  unwrap(OffscreenCanvasRenderingContext2D.prototype, "drawImage");
  const getContext = OffscreenCanvas.prototype.getContext;
  OffscreenCanvas.prototype.getContext = function (kind, ...args) {
    // With the option webgl1, whatever its value, the package meets a device without WebGL 2.
    return "webgl1" in OPTIONS && kind === "webgl2" ? null : getContext.call(this, kind, ...args);
  };

  // Copies a buffer, so that what the package does to it after writing doesn't change the file.
  const bytesOf = (data) => (typeof data === "string" ? new TextEncoder().encode(data) : new Uint8Array(data.slice(0)));
  /** A file of the package, or of the player's folder. */
  function read(path, encoding) {
    let bytes = path.startsWith(HOME) ? files.get(path.slice(HOME.length + 1)) : undefined;
    if (!path.startsWith(HOME)) {
      const request = new XMLHttpRequest();
      // The request is synchronous because readFileSync must have its answer on return. Only
      // workers may ask for an arraybuffer in this way.
      request.open("GET", base + path, false);
      request.responseType = "arraybuffer";
      request.send();
      if (request.status === 200) bytes = new Uint8Array(request.response);
    }
    if (!bytes) throw new Error(`readFileSync:fail no such file or directory, open ${path}`);
    if (encoding === "base64") return btoaOf(bytes);
    // Without an encoding the caller gets a copy of the buffer. Any encoding but base64 is read as
    // UTF-8.
    return encoding ? new TextDecoder().decode(bytes) : bytes.buffer.slice(0);
  }
  const btoa = self.btoa.bind(self);
  // btoa wants one character for each byte: 77, 97, 110 become "Man" and then "TWFu".
  const btoaOf = (bytes) => btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(""));

  const fs = {
    readFileSync: read,
    readFile({ filePath, encoding, success, fail }) {
      let data;
      try {
        data = read(filePath, encoding);
      } catch (error) {
        // The outcome is known already, but it is told in a later turn, so callers never hear it
        // before readFile has returned.
        return setTimeout(() => fail?.({ errMsg: error.message }));
      }
      setTimeout(() => success?.({ data }));
    },
    readdirSync: () => [...files.keys()],
    unlinkSync(path) {
      if (!files.delete(path.slice(HOME.length + 1))) throw new Error(`unlinkSync:fail no such file ${path}`);
    },
    writeFileSync: (path, data) => void files.set(path.slice(HOME.length + 1), bytesOf(data)),
  };

  function request({ url, method = "GET", data, header, responseType = "text", dataType, success, fail, complete }) {
    let over = false;
    // Whichever comes first, answer, failure or abort, is told, and the others are dropped. So
    // success or fail is called at most once, and complete after it.
    const end = (call, result) => {
      if (over) return;
      over = true;
      call?.(result);
      complete?.(result);
    };
    fetch(url, { method, body: method === "GET" ? undefined : data, headers: header }).then(
      async (response) => {
        let content = await (responseType === "arraybuffer" ? response.arrayBuffer() : response.text());
        // as the real kind: JSON comes parsed unless another data type is asked for
        if (responseType === "text" && (dataType ?? "json") === "json") {
          // What doesn't parse stays the text it was.
          try {
            content = JSON.parse(content);
          } catch {}
        }
        // A 404 counts as success too, with its statusCode; fail is for requests that got no
        // answer or were aborted.
        end(success, { data: content, statusCode: response.status, header: {} });
      },
      (error) => end(fail, { errMsg: `request:fail ${error.message}` }),
    );
    return { abort: () => end(fail, { errMsg: "request:fail abort" }) };
  }

  const sockets = [];
  function connectSocket({ url }) {
    const socket = new WebSocket(url);
    // Closed sockets stay in the list, since closing them once more does nothing.
    sockets.push(socket);
    socket.binaryType = "arraybuffer";
    // Sets the socket's one handler of that name, so a second call replaces the first, unlike the
    // listeners in hooks.
    const on = (name) => (call) => {
      socket[name] = (event) => call({ data: event.data, code: event.code, errMsg: "" });
    };
    return {
      send: ({ data }) => socket.send(data),
      close: () => socket.close(),
      onOpen: on("onopen"),
      onMessage: on("onmessage"),
      onError: on("onerror"),
      onClose: on("onclose"),
    };
  }

  const nothing = () => {};
  // Makes a method that does nothing but call success in a later turn. The options may be left out
  // or null.
  const succeed =
    (result = {}) =>
    (options = {}) =>
      setTimeout(() => options?.success?.(result));
  const runtime = {
    env: { USER_DATA_PATH: HOME },
    /** The first is the screen, all others lie in memory. */
    createCanvas() {
      const first = screen;
      // The screen is given out once, so the package must create its screen before any other
      // canvas.
      screen = undefined;
      return first ?? new OffscreenCanvas(1, 1);
    },
    createImage: () => new RuntimeImage(),
    getSystemInfoSync: () => ({
      platform: "android",
      system: "Android 13",
      model: "stand-in",
      brand: "",
      windowWidth: size.width,
      windowHeight: size.height,
      screenWidth: size.width,
      screenHeight: size.height,
      pixelRatio: size.pixelRatio,
    }),
    getPerformance: () => ({ now: () => performance.now() }),
    getLaunchOptionsSync: () => ({ query: {}, scene: 1001 }),
    getFileSystemManager: () => recordedFiles,
    getStorageSync: (key) => storage.get(key) ?? "",
    setStorageSync: (key, value) => void storage.set(key, value),
    removeStorageSync: (key) => void storage.delete(key),
    clearStorageSync: () => storage.clear(),
    request,
    connectSocket,
    createInnerAudioContext: () => ({
      play: nothing,
      pause: nothing,
      stop: nothing,
      destroy: nothing,
      seek: nothing,
      onCanplay: (call) => void setTimeout(call, 50),
      onEnded: nothing,
      onError: nothing,
    }),
    showKeyboard: succeed(),
    hideKeyboard: succeed(),
    updateKeyboard: succeed(),
    showToast: succeed(),
    hideToast: nothing,
    showLoading: succeed(),
    hideLoading: nothing,
    showShareMenu: succeed(),
    shareAppMessage: nothing,
    setKeepScreenOn: succeed(),
    getUpdateManager: () => ({
      onCheckForUpdate: (call) => void setTimeout(call, 0, { hasUpdate: false }),
      onUpdateReady: nothing,
      onUpdateFailed: nothing,
      applyUpdate: nothing,
    }),
    navigateToMiniProgram: succeed(),
    exitMiniProgram: nothing,
    triggerGC: nothing,
  };
  const HOOKS = [
    "TouchStart",
    "TouchMove",
    "TouchEnd",
    "TouchCancel",
    "Show",
    "Hide",
    "AudioInterruptionEnd",
    "Error",
    "UnhandledRejection",
  ];
  for (const name of [...HOOKS, "ShareAppMessage", "KeyboardInput", "KeyboardConfirm", "KeyboardComplete"]) {
    // For "Show" this makes onShow, whose listeners a hook message with the name "Show" reaches.
    // The off methods take nothing away.
    runtime[`on${name}`] = hook(name);
    runtime[`off${name}`] = nothing;
  }
  // Functions can't be posted to the page, so they become "()". The copy also holds an argument as
  // it was at the time of the call; undefined becomes null.
  const plain = (value) =>
    JSON.parse(JSON.stringify(value, (_, item) => (typeof item === "function" ? "()" : item)) ?? "null");
  /** Writes down every call, and what the package asks for and the runtime hasn't got ("?name"). */
  const recorded = (object) =>
    new Proxy(object, {
      get(target, name) {
        const member = target[name];
        if (typeof member !== "function") {
          if (member === undefined && typeof name === "string") calls.push([`?${name}`]);
          return member;
        }
        return (...args) => {
          // Buffers are noted by their size, as in "900 bytes", instead of their content.
          calls.push([name, ...args.map((arg) => (arg?.byteLength ? `${arg.byteLength} bytes` : plain(arg)))]);
          // Called without its object, so members of runtime and fs must not use this.
          return member(...args);
        };
      },
    });
  // One proxy for all callers, whose file calls land in the same list as those of qq.
  const recordedFiles = recorded(fs);
  const qq = recorded(runtime);

  const LANGUAGE = `Object Function Array Number parseFloat parseInt Infinity NaN undefined Boolean String Symbol Date
    Promise RegExp Error AggregateError EvalError RangeError ReferenceError SyntaxError TypeError URIError globalThis JSON
    Math Intl ArrayBuffer Uint8Array Int8Array Uint16Array Int16Array Uint32Array Int32Array Float32Array Float64Array
    Uint8ClampedArray BigUint64Array BigInt64Array DataView Map BigInt Set WeakMap WeakSet WeakRef Proxy Reflect
    FinalizationRegistry decodeURI decodeURIComponent encodeURI encodeURIComponent escape unescape eval isFinite isNaN
    console setTimeout setInterval clearTimeout clearInterval requestAnimationFrame cancelAnimationFrame constructor`;
  const allowed = new Set(LANGUAGE.split(/\s+/));

  function strip() {
    const kept = [];
    // Many names, such as fetch, belong to the prototypes of the global object, so the whole chain
    // is emptied. Object.prototype is spared, as every object needs it. Names that can't be
    // deleted are returned for the log.
    for (let object = self; object && object !== Object.prototype; object = Object.getPrototypeOf(object)) {
      for (const name of Object.getOwnPropertyNames(object)) {
        if (!allowed.has(name) && !Reflect.deleteProperty(object, name)) kept.push(name);
      }
    }
    return kept;
  }

  /** What the language has learned since 2020. */
  function makeOld() {
    // The prototype above Uint8Array is shared by all typed arrays, so one deletion serves them
    // all.
    for (const type of [Array, Object.getPrototypeOf(Uint8Array), String]) delete type.prototype.at;
    for (const name of ["findLast", "findLastIndex", "toSorted", "toReversed", "toSpliced", "with"]) {
      delete Array.prototype[name];
    }
    delete Object.hasOwn;
    delete Object.groupBy;
    delete String.prototype.replaceAll;
    delete Promise.any;
    delete Promise.withResolvers;
    delete self.WeakRef;
    delete self.FinalizationRegistry;
    delete self.AggregateError;
  }

  // The start has to come first, since it brings the canvas and base and runs the package. Hooks,
  // lost connections and requests for the calls may follow at any time.
  self.onmessage = ({ data }) => {
    const { type, ...rest } = data;
    if (type === "start") {
      ({ canvas: screen, size, base } = rest);
      // A later start brings the files and storage of an earlier one. What is missing in kept
      // stays empty, but kept itself must be an object.
      ({ files = files, storage = storage } = rest.kept);
      Object.assign(OPTIONS, rest.options);
      // Both error handlers must be set before strip. It deletes their accessors, and from then on
      // an assignment would make a plain property that the browser doesn't heed.
      self.onerror = (message, file, line, column, error) => {
        post({ type: "error", text: `${message} (${file}:${line}:${column}) ${error?.stack ?? ""}` });
        tell("Error", { message: String(message) });
      };
      self.onunhandledrejection = ({ reason }) =>
        post({ type: "error", text: `unhandled: ${reason?.stack ?? reason}` });
      const kept = strip();
      if ("old" in OPTIONS) makeOld();
      // Has to follow strip, which would take away qq, GameGlobal and require again.
      self.qq = qq;
      self.GameGlobal = self;
      post({ type: "log", text: `could not be taken away: ${kept.join(" ")}` });
      // importScripts returns when the script has run, so the code after a require can count on
      // what it has set up. Nothing is returned, so scripts share things through the global
      // object.
      self.require = (path) => importScripts(base + path.replace("./", ""));
      self.require("game.js");
    } else if (type === "hook") tell(rest.name, rest.event);
    else if (type === "loseConnection") sockets.forEach((socket) => void socket.close());
    else if (type === "calls") post({ type: "calls", calls, kept: { files, storage } });
  };
})();
