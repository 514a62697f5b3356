/*
 * Draws the chains of one category as the nodes and links of a tree, from the list that the server
 * sends. The first draw grows the tree; later ones only repaint its nodes. A chain's key, the id
 * of its first step without the last two digits, ties together the nodes, the links and the map of
 * current chains.
 */
import { Component, type Group, skinned } from "#engine";
import type { AchievementInfo } from "#protocol";
import { User } from "#rules";
import { openPanel, text } from "#runtime";
import { Tree, type TreeSize } from "../tree";
import { type Chain, type ChallengeDetail, chainKey, chainsOf, FINISHED } from "./challenges";

const SIZE = { width: 640, row: 214, link: [52, 170] } satisfies TreeSize;
const STARS = ["assets/common/star_empty.png", "assets/common/star.png"];

class ChallengeNode extends skinned(Component, "task_challenge_node") {}

interface Owner {
  onTap(part: Component, handler: () => void): void;
}

const keyOf = ({ steps }: Chain) => chainKey(steps[0].id);
/**
 * Pretask can name steps of the chain itself, which must not count as a need. For a first step
 * 20301, a Pretask of 20102 gives the need 201, while 20302 gives 203 and is dropped.
 */
const needsOf = ({ steps }: Chain) => steps[0].Pretask.map(chainKey).filter((key) => key !== chainKey(steps[0].id));

/** The chains of a category as a tree. A chain opens once the first step of one that it needs is reached. */
export class ChallengeBoard {
  private tree: Tree<ChallengeNode> | undefined;
  private chains = new Map<number, Chain>();

  /** @param owner the panel, until it closes */
  constructor(
    private readonly owner: Owner,
    private readonly place: Group,
    private readonly category: number,
  ) {}

  draw(list: readonly AchievementInfo[]): Chain[] {
    const chains = chainsOf(this.category, list);
    // The whole map is replaced before any node is drawn, because isBegun looks up other chains in
    // it.
    this.chains = new Map(chains.map((chain) => [keyOf(chain), chain]));
    this.tree ??= this.grow(chains);
    for (const [key, node] of this.tree.nodes) {
      const chain = this.chains.get(key);
      if (chain) this.drawChain(node, chain);
    }
    return chains;
  }

  private grow(chains: Chain[]): Tree<ChallengeNode> {
    for (const old of this.place.removeChildren()) old.destroy();
    const growths = chains.map((chain) => ({ id: keyOf(chain), needs: needsOf(chain) }));
    const tree = new Tree(this.place, growths, () => new ChallengeNode(), SIZE);
    for (const [key, node] of tree.nodes) {
      this.owner.onTap(node, () => {
        // Looked up at the tap, not when the tree grows, so the detail gets the chain of the
        // latest draw.
        const chain = this.chains.get(key);
        if (!chain) return;
        const lock = node.state === "locked" ? this.missing(chain) : "";
        openPanel("game.ui.task.TaskChallengeDetailUI", { data: { chain, lock } satisfies ChallengeDetail });
      });
    }
    return tree;
  }

  private drawChain(node: ChallengeNode, chain: Chain): void {
    const { row, done, info } = chain;
    const needs = needsOf(chain);
    const isFinished = info.taskid === FINISHED;
    const isGrown = isFinished || row.StartLevel <= User.User().info.level;
    // Below StartLevel no need counts as passed, whatever the other chains have reached.
    const passed = needs.filter((key) => isGrown && this.isBegun(key));
    for (const key of needs) this.tree?.setLink(keyOf(chain), key, passed.includes(key));
    // One passed need is enough, and a chain without needs is open at any level.
    const isOpen = needs.length === 0 || passed.length > 0;
    // The order decides: a step that can be claimed shows as "claim" even if its needs aren't
    // passed.
    node.state = isFinished ? "done" : info.state === 1 ? "claim" : isOpen ? "open" : "locked";
    node.taskName.text = row.TaskName_l;
    node.taskIcon.source = row.Icon ? `assets/ui/challenge_task/${row.Icon}.png` : "";
    [node.star_0, node.star_1, node.star_2].forEach((star, i) => {
      // With two steps done, star_0 and star_1 are lit and star_2 stays empty.
      star.source = STARS[i < done ? 1 : 0];
    });
  }

  private isBegun(key: number): boolean {
    return (this.chains.get(key)?.done ?? 0) > 0;
  }

  /** What a locked chain waits for. */
  private missing(chain: Chain): string {
    const { level } = User.User().info;
    // The level is named before any chain: with StartLevel 30 at level 25, the text speaks of
    // level 30 alone.
    if (chain.row.StartLevel > level) return text("study.needUserLevel", chain.row.StartLevel);
    const names = needsOf(chain).map((key) => this.chains.get(key)?.row.TaskName_l);
    return text("task.needsFirst", names.join("、"));
  }
}
