import { attempt, classByName, classNameOf } from "#engine";
import { sceneCurtain } from "../core/above";
import { Controller } from "../core/controller";
import { ObjectState } from "../core/object-state";
import { DragonBones } from "../display/dragon-bones";
import { Config } from "../util/config";
import * as Console from "../util/console";
import { dataEnum, type Scene, Scene_Change_Event, SceneFailedEvent } from "./scene";

/** The scene switcher, also known as `Game.Scene()`. Scenes change behind the loading curtain. */

export { dataEnum, Scene_Change_Complete_Event, Scene_Change_Event, SceneFailedEvent } from "./scene";

type SceneClass = new () => Scene;

/** Asks for a battle; the room that talks to the server sends the request. The body is a `BattleRequest`. */
export const BattleRequestEvent = "BattleRequestEvent";

export interface BattleRequest {
  type: number;
  targetID: string;
  selfRank?: number;
  targetRank?: number;
}

/** A curtain whose picture doesn't come holds up the switch no longer than this. */
const CURTAIN_PATIENCE = 3000;

const _sceneList = new Map<string, Scene>();
let _curScene: Scene | null = null;

/** False while another switch is under way: nothing happens then. Without a load list a scene keeps its last one. */
export function Open(type: SceneClass, loadList?: readonly string[] | null, data: any[] = [-1]): boolean {
  const curtain = sceneCurtain();
  if (!curtain || curtain.State !== ObjectState.Initial) return false;
  SceneTouchChildren(false);
  DragonBones.clearAll();
  const closed = () => {
    clearTimeout(patience);
    Controller.Remove("CloseDoorEvent", closed);
    SceneTouchChildren(true);
    if (!attempt(() => change(type, loadList, data))) Controller.SendName(SceneFailedEvent, _curScene);
  };
  const patience = setTimeout(closed, CURTAIN_PATIENCE);
  Controller.Add("CloseDoorEvent", closed);
  curtain.Load();
  return true;
}

function change(type: SceneClass, loadList: readonly string[] | null | undefined, data: any[]): void {
  _curScene?.Release();
  const name = classNameOf(type);
  const scene = _sceneList.get(name) ?? new type();
  _sceneList.set(name, scene);
  _curScene = scene;
  if (loadList) scene.SetValue(dataEnum.loadList, loadList);
  scene.SetValue(dataEnum.data, data);
  Controller.SendName(Scene_Change_Event, scene);
  scene.Load();
}

Controller.Add<Scene>(SceneFailedEvent, ({ Body }) => {
  if (Body === _curScene) leaveFailed();
});

/** Behind the curtain the main scene takes the place of one that can't open; there is nothing to take its own. */
function leaveFailed(): void {
  const Main = mainScene();
  const isLast = !Main || isScene(Main);
  if (isLast || !attempt(() => change(Main, Main.LoadMainSceneRes(), [-1]))) sceneCurtain()?.Release();
}

export function getCurScene(): Scene | null {
  return _curScene;
}

export function isScene(type: SceneClass): boolean {
  return isStringScene(classNameOf(type));
}

export function isStringScene(name: string): boolean {
  return _curScene !== null && classNameOf(_curScene) === name;
}

/** Lets touches reach the display, or nothing. */
export function SceneTouchChildren(enabled: boolean): void {
  Console.log("scene change , touch  ", enabled);
  Config.getRootContainer().touchChildren = enabled;
}

function mainScene() {
  return classByName("game.scene.MainScene");
}

/** Opens the main scene unless it is current. */
export function openMainScene(): void {
  const Main = mainScene();
  if (Main && !isScene(Main)) Open(Main, Main.LoadMainSceneRes());
}

/** Asks for a battle of that type against a stage, rival or boss. */
export function openBattle(type: number, targetID: string, selfRank?: number, targetRank?: number): void {
  const request: BattleRequest = { type, targetID, selfRank, targetRank };
  Controller.SendName(BattleRequestEvent, request);
}

/** How long (ms) the coming battle can't be skipped, and what a tap on "skip" says until then. */
export function setBattleSkip(lock = 0, tip = ""): void {
  const BattleScenes = classByName("game.scene.BattleScenes");
  if (!BattleScenes) return;
  BattleScenes.isSkipTime = lock;
  BattleScenes.isSkipTipText = tip;
}
