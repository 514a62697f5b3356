// The phone around the stand-in for the runtime: its screen, fingers and console. What it keeps lasts for the next start.
const size = { width: innerWidth, height: innerHeight, pixelRatio: devicePixelRatio };
const options = Object.fromEntries(new URLSearchParams(location.search));
window.errors = [];
let kept = {};
let worker;

window.ask = (type, rest) => worker.postMessage({ type, ...rest });
window.loseConnection = () => window.ask("loseConnection");
window.start = async () => {
  worker?.terminate();
  const element = document.createElement("canvas");
  document.body.replaceChildren(element);
  element.width = innerWidth * devicePixelRatio;
  element.height = innerHeight * devicePixelRatio;
  const canvas = element.transferControlToOffscreen();
  // a worker made so is under the page's policy
  const code = await (await fetch("mini-game-runtime.js")).blob();
  worker = new Worker(URL.createObjectURL(code));
  worker.onerror = (event) => window.errors.push(event.message);
  worker.onmessage = ({ data }) => {
    if (data.type === "error") window.errors.push(data.text);
    if (data.type === "calls") {
      window.calls = data.calls;
      kept = data.kept;
    } else console.log(data.type, data.text);
  };
  const base = new URL("./", location.href).href;
  worker.postMessage({ type: "start", canvas, size, kept, options, base }, [canvas]);
  for (const [type, name] of Object.entries({ down: "TouchStart", move: "TouchMove", up: "TouchEnd" })) {
    element.addEventListener(`pointer${type}`, (event) => {
      const finger = { identifier: event.pointerId, clientX: event.clientX, clientY: event.clientY };
      window.ask("hook", { name, event: { touches: type === "up" ? [] : [finger], changedTouches: [finger] } });
    });
  }
};
window.start();
