import { type Component, type Group, UIEvent } from "#engine";
import { DragonBones } from "#framework";
import { type DropDescriptor, DropType } from "#rules/drop";

/** The cell of a thing or of a piece of equipment. */
type Cell = Component & { effectGroup: Group };

interface CellEffect {
  name: string;
  /** In the middle of the cell; otherwise its own place is right. */
  isCentred: boolean;
  scale?: number;
}

const glow: CellEffect = { name: "ui_effect_itemframe", isCentred: true };

/** The animations around a thing. They play while the cell is on the stage. */
class CellEffects {
  private effects: CellEffect[] = [];
  private players: DragonBones[] = [];

  constructor(private readonly cell: Cell) {
    cell.on(UIEvent.AddedToStage, this.start, this);
    cell.on(UIEvent.RemovedFromStage, this.stop, this);
  }

  show(effects: CellEffect[]): void {
    this.stop();
    this.effects = effects;
    if (this.cell.onStage) this.start();
  }

  add(effect: CellEffect): void {
    if (!this.effects.includes(effect)) this.show([...this.effects, effect]);
  }

  private start(): void {
    this.stop();
    this.players = this.effects.map((effect) => this.play(effect));
  }

  private play({ name, isCentred, scale = 1 }: CellEffect): DragonBones {
    const player = this.cell.effectGroup.addChild(new DragonBones());
    player.scaleX = player.scaleY = scale;
    player.Load(name, 1, () => {
      if (isCentred) player.position.set(this.cell.width / 2, this.cell.height / 2);
      player.play("normal", 0);
    });
    return player;
  }

  private stop(): void {
    for (const player of this.players.splice(0)) player.destroy();
  }
}

const effectsOfCells = new WeakMap<Cell, CellEffects>();

function effectsOf(cell: Cell): CellEffects {
  const effects = effectsOfCells.get(cell) ?? new CellEffects(cell);
  effectsOfCells.set(cell, effects);
  return effects;
}

/** In place of all that played before. Most cells never need an object for it. */
function show(cell: Cell, effects: CellEffect[]): void {
  if (effects.length || effectsOfCells.has(cell)) effectsOf(cell).show(effects);
}

/** The thing's own animation, in place of all that played before. */
export function playEffect(cell: Cell, drop: DropDescriptor | null | undefined): void {
  const isFrame = drop?.type === DropType.HeadFrame;
  const isCentred = isFrame || drop?.type === DropType.Role;
  show(cell, drop?.effect ? [{ name: drop.effect, isCentred, scale: isFrame ? 0.7 : 1 }] : []);
}

/** The glow around the frame. Switched off, it takes every other effect of the cell along. */
export function setGlow(cell: Cell, on: boolean): void {
  if (on) effectsOf(cell).add(glow);
  else show(cell, []);
}
