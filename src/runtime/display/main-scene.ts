/*
 * Shows the main face while the home scene is open and takes it away when the scene is released or
 * a panel covers it. OnLoad finds the face, restores the panels and then picks AddMainFace or
 * RemoveMainFace; PanelLayout calls the same two methods as panels come and go.
 */
import { type ClassMap, classByName, registered } from "#engine";
import { audio, ModuleManager, Scene } from "#framework";
import { layers } from "./main-window";

type MainFace = ClassMap["game.ui.mainFace.MainFace"];

/** The home scene: the main face, its music, and the panels that were open when the player left it. */
@registered("game.scene.MainScene", "fw.core.IUpdates")
export class MainScene extends Scene {
  /** The opening cut-scene has its own music. */
  static isPlaySound = true;

  private mainFace: MainFace | null = null;

  static LoadMainSceneRes(): string[] {
    return ["ui_main"];
  }

  override OnLoad(): void {
    const { music } = audio.AudioEnum;
    if (MainScene.isPlaySound) {
      audio.play(music, "main.mp3", "main.mp3", null, { loop: true, autoplay: true, loadTimePlay: 5000 });
    }
    // Looked up once and kept through later loads. If the class isn't registered, the field stays
    // null and the calls on it do nothing.
    this.mainFace ??= classByName("game.ui.mainFace.MainFace")?.Instance ?? null;
    // Must come before the check of isCovered, so that a restored full-screen panel already
    // counts.
    ModuleManager.Ins.restorationModule();
    this.mainFace?.Load();
    if (layers.Uilayout.isCovered) this.RemoveMainFace();
    else this.AddMainFace();
    super.OnLoad();
  }

  getUIMainFace(): MainFace | null {
    return this.mainFace;
  }

  AddMainFace(): MainFace | null {
    const face = this.mainFace;
    // Index 0 keeps the face beneath whatever else the layer holds.
    if (face && !face.parent) layers.Scenelayout.addChildAt(face, 0);
    if (face && !face.GetEnabled()) face.SetEnabled(true);
    return face;
  }

  RemoveMainFace(): MainFace | null {
    const face = this.mainFace;
    face?.removeFromParent();
    if (face?.GetEnabled()) face.SetEnabled(false);
    return face;
  }

  override OnRelease(): void {
    audio.stop(audio.AudioEnum.music);
    this.mainFace?.Release();
    super.OnRelease();
  }
}
