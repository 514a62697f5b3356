// The phone around the stand-in for the runtime: its screen, fingers and console. What it keeps lasts for the next start.
const size = { width: innerWidth, height: innerHeight, pixelRatio: devicePixelRatio };
const options = Object.fromEntries(new URLSearchParams(location.search));
let worker;

const phone = {
  errors: [],
  /** What the runtime was asked for, and the player's files: as they were when "calls" was last asked. */
  calls: undefined,
  kept: {},

  ask: (type, message, transfer = []) => worker.postMessage({ type, ...message }, transfer),

  async start() {
    worker?.terminate();
    const element = document.createElement("canvas");
    document.body.replaceChildren(element);
    element.width = innerWidth * devicePixelRatio;
    element.height = innerHeight * devicePixelRatio;
    const canvas = element.transferControlToOffscreen();
    // a worker made so is under the page's policy
    const code = await (await fetch("mini-game-runtime.js")).blob();
    worker = new Worker(URL.createObjectURL(code));
    worker.onerror = (event) => phone.errors.push(event.message);
    worker.onmessage = ({ data: { type, text, ...told } }) => {
      if (type === "error") phone.errors.push(text);
      if (type === "calls") Object.assign(phone, told);
      else console.log(type, text);
    };
    const base = new URL("./", location.href).href;
    phone.ask("start", { canvas, size, kept: phone.kept, options, base }, [canvas]);
    for (const [type, name] of Object.entries({ down: "TouchStart", move: "TouchMove", up: "TouchEnd" })) {
      element.addEventListener(`pointer${type}`, (event) => {
        const finger = { identifier: event.pointerId, clientX: event.clientX, clientY: event.clientY };
        phone.ask("hook", { name, event: { touches: type === "up" ? [] : [finger], changedTouches: [finger] } });
      });
    }
  },
};
phone.start();
