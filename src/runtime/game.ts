import { type Stage, UIEvent } from "#engine";
import {
  audio,
  busySpinner,
  Config,
  Controller,
  HttpRequest,
  Load as Loading,
  ModuleManager,
  type Notification,
  ResizeManager,
  Scenes,
  State,
} from "#framework";
import { MsgHead } from "#protocol";
import { CloseAlert } from "./closing-dialog";
import { configData } from "./config/game-config-data";
import { layers } from "./display/main-window";
import { Release } from "./edition";
import { MaximizationEvent } from "./game-message";
import { type Language, text, texts } from "./language";
import { GetClass } from "./net/protobuf";
import { Socket, socket } from "./net/socket";
import { confirm } from "./notices";
import { openPanel, type PanelName, type PanelPath } from "./open-panel";
import { DEV } from "./session/connection";
import { gameData, IsMessageInit } from "./store";

/** On the bus: opens a panel. The body is its class name and, if it has tabs, the tab. */
export const OpenPanelEvent = "game.component.ui.Button.OpenPanel";

/** The way to everything that the whole game shares. */
export const Game = {
  Config,
  Module: ModuleManager.Ins,
  Controll: Controller,
  GameData: gameData,
  ConfigData: configData,
  Loader: Loading.Ins(),
  SocketC: socket,
  Layer: layers,

  /** Set at the start; read texts with `text`. */
  get language(): Language {
    return texts.language;
  },
  set language(language: Language) {
    texts.language = language;
  },

  getNewMsg: GetClass,
  Scene: () => Scenes,
  IsMessageInit,
  Release,

  /** Whether the player may open a panel now; if not, it tells why. The level gate puts its rule here. */
  mayOpenPanel: (_path: PanelPath): boolean => true,

  /** Puts the layers on the stage and starts to react to the bus. Called once. */
  Load(stage: Stage): void {
    if (!stage) {
      console.error("Stage object must be existed!");
      return;
    }
    Object.assign(globalThis, { Game });
    Config.$setGameStage(stage);
    Config.getRootContainer().addChildAt(layers, 0);
    stage.on(UIEvent.Resize, () => Config.$setGameStage(stage));
    ResizeManager.Start(stage);

    Controller.Add(OpenPanelEvent, onButtonOpen);
    Controller.Add(Socket.SocketClose, DEV.dropped, DEV);
    Controller.Add(Socket.SocketIO_ERROR, DEV.dropped, DEV);
    Controller.Add(MaximizationEvent, DEV.returned, DEV);
    Controller.Add(audio.audioEngine.ononAudioLockedInterrupted, onAudioLockedInterrupted);
    Controller.Add(HttpRequest.FileLostEvent, onFileLost);
    HttpRequest.outage.isOn = () => IsMessageInit() && !socket.Connected;
    Controller.Add(Scenes.BattleRequestEvent, onBattleRequest);
  },
};

function onButtonOpen({ Body: path }: Notification<readonly [name: PanelName, tab?: string | number]>): void {
  if (!Game.mayOpenPanel(path)) return;
  const [name, tab] = path;
  openPanel(name, { panelType: [Number.parseInt(String(tab), 10)] });
}

/** Phones only give the sound back for a touch. */
function onAudioLockedInterrupted({ Body: music }: Notification<string>): void {
  if (State.Guide.IsNewPlayer2) return;
  const resume = async () => {
    await audio.audioEngine.resumeAudioContext();
    if (audio.audioEngine.state !== "running") return;
    audio.play(audio.AudioEnum.music, music, music, null, { loop: true, autoplay: true });
  };
  confirm({ text: text("common.welcomeaudio"), yes: resume }, "game.ui.alert.ConfirmUI1");
}

function onFileLost({ Body: file }: Notification<string>): void {
  CloseAlert(text("common.confirm_resClose") + file);
}

function onBattleRequest({ Body: battle }: Notification<Scenes.BattleRequest>): void {
  const request = GetClass(MsgHead.DceBattleStart);
  request.targetID = battle.targetID;
  request.type = battle.type;
  if (battle.targetRank !== undefined) request.targetRank = battle.targetRank;
  if (battle.selfRank !== undefined) request.selfRank = battle.selfRank;
  // a fight takes the screen: until it is there nothing else is begun
  if (request.send()) busySpinner()?.playLoading(0);
}
