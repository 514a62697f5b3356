/*
 * Builds the object tree of a skin depth first, while one shared result gathers named parts and
 * state bindings from every level. Animations are made last, since they look to the map of parts
 * that the tree has filled by then. Loading the module also registers the basic classes under
 * their tag names.
 */
import { withOwnRadioGroups } from "../components/radio-group";
import type { Node } from "../display/displayable";
import { Group } from "../display/group";
import { Image } from "../display/image";
import { Shape } from "../display/shape";
import { classByName, registerClass } from "../registry";
import { createLayout } from "./create-layout";
import type { SkinAttributes, SkinData, SkinNode } from "./format";
import { SkinAnimation } from "./skin-animation";
import { StateBinding } from "./state-binding";

registerClass("Group", Group);
registerClass("Image", Image);
registerClass("Shape", Shape);

export interface BuiltSkin {
  data: SkinData;
  roots: Node[];
  parts: Map<string, Node>;
  bindings: StateBinding[];
  animations: SkinAnimation[];
}

/** Objects that take the children of their skin node in a way of their own. */
interface ContentHolder {
  addContent(children: Node[]): void;
}

/** Makes the objects that a skin describes. */
export function buildSkin(data: SkinData): BuiltSkin {
  const parts = new Map<string, Node>();
  const skin: BuiltSkin = { data, roots: [], parts, bindings: [], animations: [] };
  skin.roots = withOwnRadioGroups(() => (data.children ?? []).map((node) => buildNode(node, skin)));
  skin.animations = (data.animations ?? []).map((animation) => new SkinAnimation(animation, parts));
  return skin;
}

function buildNode(data: SkinNode, skin: BuiltSkin): Node {
  const Type = classByName(data.tag);
  if (!Type) console.warn(`Skin: unknown tag <${data.tag}>`);
  // An unknown tag becomes a plain group, so its children are still built and their ids still land
  // in the parts.
  const node = new (Type ?? Group)() as Node;
  // A repeated id keeps the node built last; a child thus replaces a parent of the same id.
  if (data.id) skin.parts.set(data.id, node);
  if (data.layout) (node as Group).layout = createLayout(data.layout);
  if (data.attrs) setAttributes(node, data.attrs);
  if (data.children) {
    // Children are complete, attributes and bindings included, before their parent receives them.
    const children = data.children.map((child) => buildNode(child, skin));
    if ("addContent" in node) (node as ContentHolder).addContent(children);
    else for (const child of children) node.addChild(child);
  }
  if (data.stateAttrs || data.visibleIn) {
    // The copy yields an empty record for a node that has just a list of states to be visible in.
    skin.bindings.push(new StateBinding(node, { ...data.stateAttrs }, data.visibleIn));
  }
  return node;
}

/** The skin goes first: the other attributes may be meant for its parts. */
function setAttributes(node: Node, attributes: SkinAttributes): void {
  const target = node as unknown as SkinAttributes;
  if (attributes.skinName) target.skinName = attributes.skinName;
  // Assignment runs the setters in the order of the data; an empty skinName is not set at all.
  for (const name in attributes) if (name !== "skinName") target[name] = attributes[name];
}
