// The phone around the stand-in: its screen, fingers and console. What it keeps lasts for the next start.
const query = new URLSearchParams(location.search);
/**
 * Taken once at load, in CSS pixels. The canvas buffer in start is multiplied by the pixel ratio
 * instead: 360 wide at ratio 2 gives 720.
 */
const size = { width: innerWidth, height: innerHeight, pixelRatio: devicePixelRatio };
window.errors = [];
/**
 * The last state a worker reported. The page holds it, so it outlives terminate(), but a reload
 * empties it.
 */
let kept = {};
let worker;

window.ask = (type, rest) => worker.postMessage({ type, ...rest });
window.start = () => {
  worker?.terminate();
  // A canvas can give up its control only once, so a restart needs a new element.
  const element = document.createElement("canvas");
  document.body.replaceChildren(element);
  element.width = innerWidth * devicePixelRatio;
  element.height = innerHeight * devicePixelRatio;
  const canvas = element.transferControlToOffscreen();
  worker = new Worker("runtime.js");
  worker.onerror = (event) => window.errors.push(event.message);
  worker.onmessage = ({ data }) => {
    if (data.type === "error") window.errors.push(data.text);
    if (data.type === "calls") {
      window.calls = data.calls;
      kept = data.kept;
    } else console.log(data.type, data.text);
  };
  // An OffscreenCanvas can't be cloned, so it has to stand in the transfer list too.
  worker.postMessage({ type: "start", canvas, size, kept, options: Object.fromEntries(query) }, [canvas]);
  for (const [type, name] of Object.entries({ down: "TouchStart", move: "TouchMove", up: "TouchEnd" })) {
    element.addEventListener(`pointer${type}`, (event) => {
      const finger = { identifier: event.pointerId, clientX: event.clientX, clientY: event.clientY };
      // A lifted finger is no longer among the touches; only changedTouches still names it.
      ask("hook", { name, event: { touches: type === "up" ? [] : [finger], changedTouches: [finger] } });
    });
  }
};
start();
