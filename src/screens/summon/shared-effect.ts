import { DragonBones, ObjectState } from "#framework";

type Loaded = (effect: DragonBones) => void;

/** One animation that several panels show in turn: each puts it on, plays it and takes it off again. */
export class SharedEffect {
  player: DragonBones | null = null;

  constructor(
    private readonly name: string,
    private readonly loadedHere: Loaded = () => {},
  ) {}

  /** A scene switch releases all animations, this one too. */
  get isLoaded(): boolean {
    return this.player?.checkState ?? false;
  }

  /** A call while the animation loads gets no callback: who comes then waits for the model's event. */
  readonly load = (callback?: Loaded | null, owner?: unknown): void => {
    if (this.player && this.isLoaded) callback?.call(owner, this.player);
    else if (!this.player || this.player.State !== ObjectState.Loading) {
      const player = new DragonBones();
      this.player = player;
      player.Load(this.name, 1, () => {
        this.loadedHere(player);
        callback?.call(owner, player);
      });
    }
  };

  release(): void {
    this.player?.Release();
    this.player = null;
  }
}
