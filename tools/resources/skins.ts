/*
 * Turns skin texts in XML into plain data in which theme names, label styles and pieces taken from
 * other skins are already resolved. All texts are parsed before the first is compiled, so skins
 * may refer to each other in any order. Each skin then gets its own compiler, which walks the tree
 * recursively, hands a scope down and collects parts, pictures, worn skins and animations on the
 * way. Mistakes are reported to the context and the walk goes on, so one run can show many of
 * them.
 */
import { Ease } from "../../src/engine/motion/ease";
import type {
  LayoutData,
  SkinAnimationData,
  SkinAttributes,
  SkinData,
  SkinNode,
  SkinStep,
  SkinValue,
} from "../../src/engine/skin/format";
import { layoutAttributes, nodeAttributes, tags, takenIds, textual, widgetAttributes } from "./skin-vocabulary";
import { isLight, type Theme } from "./theme";
import { parseXml, type XmlNode } from "./xml";

export interface SkinSource {
  name: string;
  file: string;
  text: string;
}

export interface SkinContext {
  /**
   * Shared by all skins of a run, so its objects must be copied before anything in them is
   * changed.
   */
  theme: Theme;
  /** Nine-slice borders of a picture, null for one without; undefined when there is no such picture. */
  picture(source: string, width?: number, height?: number): readonly number[] | null | undefined;
  hasWidget(name: string): boolean;
  /** A panel or scene that is there, or is to come. */
  hasPanel(name: string): boolean;
  report(message: string): void;
}

export interface CompiledSkin {
  data: SkinData;
  /** Part → tag, and "Component#skin" for a component that only wears a skin: it has that skin's parts. */
  parts: Map<string, string>;
  pictures: Set<string>;
  /** Skins that its widgets and rows wear. */
  skins: Set<string>;
}

/** The piece of text that is being compiled: a skin, or another one that it takes in. */
interface Scope {
  /**
   * File of the piece, not of the host, so that messages point to the text in which the node
   * stands.
   */
  file: string;
  /**
   * Stands before every id of the piece and grows with depth: "a_" and then "top_" give
   * "a_top_title" for `title`.
   */
  prefix: string;
  /** `<Use title.text="…">`: attributes for parts of the piece. */
  overrides: Map<string, Override>;
  /** Names of the skins being taken in, to find circles. */
  chain: string[];
}

interface Override {
  attrs: Map<string, string>;
  /** Another name for the part, whatever prefixes the pieces between give. */
  name?: string;
  /**
   * Set when a node with this id is met; what is still false at the end names a part that was not
   * found.
   */
  used: boolean;
}

/**
 * The first skin of a name wins. One that is refused here is missing from the trees, so skins that
 * refer to it report it as unknown too.
 */
export function compileSkins(sources: SkinSource[], context: SkinContext): Map<string, CompiledSkin> {
  const trees = new Map<string, { file: string; root: XmlNode }>();
  for (const { name, file, text } of sources) {
    const other = trees.get(name);
    if (other) {
      context.report(`${file}:1: the skin ${name} is already in ${other.file}`);
      continue;
    }
    try {
      // The parser gets the file name for its messages, which are reported as they come.
      const root = parseXml(text, file);
      if (root.tag !== "Skin") context.report(`${file}:${root.line}: the root element must be <Skin>`);
      else trees.set(name, { file, root });
    } catch (error) {
      context.report((error as Error).message);
    }
  }
  const result = new Map<string, CompiledSkin>();
  for (const [name, { file, root }] of trees)
    result.set(name, new SkinCompiler(trees, context).compile(name, file, root));
  return result;
}

/**
 * Serves a single skin: the collections below start empty and also take in what its pieces bring,
 * so a second `compile` on the same instance would mix two skins.
 */
class SkinCompiler {
  private readonly parts = new Map<string, string>();
  private readonly pictures = new Set<string>();
  private readonly skins = new Set<string>();
  private readonly animations: SkinAnimationData[] = [];
  /**
   * Must be set before any node is visited. Nodes of a piece are checked against these too, since
   * the states of the piece's own root are not taken over.
   */
  private states: string[] = [];

  constructor(
    private readonly trees: ReadonlyMap<string, { file: string; root: XmlNode }>,
    private readonly context: SkinContext,
  ) {}

  compile(name: string, file: string, root: XmlNode): CompiledSkin {
    this.states = list(root.attrs.get("states"));
    const scope: Scope = { file, prefix: "", overrides: new Map(), chain: [name] };
    // `states` is no attribute of a node and would be reported as unknown if it stayed.
    const attrs = new Map([...root.attrs].filter(([key]) => key !== "states"));
    const own = this.attributes({ ...root, attrs }, nodeAttributes, scope);
    const children = this.children(root, scope);
    // Has to wait for the children, because an animation may stand before the node that it moves.
    this.checkAnimations(file);
    const data: SkinData = { ...own };
    if (this.states.length) data.states = this.states;
    if (children.length) data.children = children;
    if (this.animations.length) data.animations = this.animations;
    return { data, parts: this.parts, pictures: this.pictures, skins: this.skins };
  }

  private report(scope: Scope, node: XmlNode, message: string): void {
    this.context.report(`${scope.file}:${node.line}: ${message}`);
  }

  /**
   * A single child may give no node at all: an animation goes to its own list, and a refused tag
   * or piece is left out.
   */
  private children(parent: XmlNode, scope: Scope): SkinNode[] {
    const nodes: SkinNode[] = [];
    for (const child of parent.children) {
      if (child.tag === "Animation") this.animation(child, scope);
      else if (child.tag === "Use") nodes.push(...this.use(child, scope));
      else nodes.push(...this.node(child, scope));
    }
    return nodes;
  }

  private node(source: XmlNode, scope: Scope): SkinNode[] {
    const dotted = source.tag.includes(".");
    if (dotted ? !this.context.hasWidget(source.tag) : !(source.tag in tags)) {
      this.report(scope, source, `unknown tag <${source.tag}>`);
      // An unknown widget is still compiled with the general widget attributes, so its children
      // and id are checked as well. A plain tag has no such list to fall back on.
      if (!dotted) return [];
    }
    const override = scope.overrides.get(source.attrs.get("id") ?? "");
    if (override) override.used = true;
    // The host's attributes come last and so replace those of the piece.
    const xml = override ? { ...source, attrs: new Map([...source.attrs, ...override.attrs]) } : source;
    const allowed = [...nodeAttributes, ...(dotted ? widgetAttributes : tags[xml.tag])];
    const node: SkinNode = { tag: xml.tag, ...this.attributes(xml, allowed, scope) };
    // A name from the host stands without further prefix. An empty one also counts, because `??`
    // lets it through: the part then has no id and is not listed.
    const id = override?.name ?? this.idOf(xml, scope);
    if (id) {
      this.addPart(id, xml, scope);
      node.id = id;
    }
    const visibleIn = list(xml.attrs.get("visibleIn"));
    if (visibleIn.length) {
      for (const state of visibleIn) this.checkState(state, xml, scope);
      node.visibleIn = visibleIn;
    }
    const children = this.children(xml, scope);
    if (children.length) node.children = children;
    return [node];
  }

  private idOf(xml: XmlNode, scope: Scope): string {
    const id = xml.attrs.get("id");
    return id ? scope.prefix + id : "";
  }

  /**
   * The part is recorded even after a complaint, so that later checks, such as those of animation
   * targets, do not complain about the same id again.
   */
  private addPart(id: string, xml: XmlNode, scope: Scope): void {
    if (!/^[A-Za-z_$][\w$]*$/.test(id)) this.report(scope, xml, `id "${id}" is no name for a member`);
    else if (takenIds.has(id)) this.report(scope, xml, `id "${id}" is a member of every component`);
    else if (this.parts.has(id)) this.report(scope, xml, `id "${id}" is given twice`);
    const skin = xml.tag === "Component" ? xml.attrs.get("skin") : undefined;
    this.parts.set(id, skin ? `Component#${skin}` : xml.tag);
  }

  private checkState(state: string, xml: XmlNode, scope: Scope): void {
    if (!this.states.includes(state)) this.report(scope, xml, `unknown state "${state}"`);
  }

  /** Takes another skin in: a group with its nodes, whose parts become parts of this skin. */
  private use(xml: XmlNode, scope: Scope): SkinNode[] {
    const name = xml.attrs.get("skin") ?? "";
    const piece = this.trees.get(name);
    // The chain holds the host and every piece around this one, so a circle like a → b → a ends
    // here instead of recursing forever.
    if (!piece || scope.chain.includes(name)) {
      this.report(scope, xml, piece ? `${name} takes itself in` : `unknown skin "${name}"`);
      return [];
    }
    const prefix = xml.attrs.get("prefix") ?? "";
    const own = new Map<string, Override>();
    const attrs = new Map<string, string>();
    for (const [key, value] of xml.attrs) {
      // Only the first dot divides part from attribute: `title.size.down` gives the part `title`
      // and the attribute `size.down`, whose state is read later.
      const [part, ...names] = key.split(".");
      const attribute = names.join(".");
      if (key === "skin" || key === "prefix") continue;
      // `width.down` speaks of the group itself, as `width` is a node attribute. A part whose id
      // equals a node attribute can't be addressed, but such ids are refused anyway.
      if (!attribute || nodeAttributes.includes(part)) {
        attrs.set(key, value);
        continue;
      }
      const override: Override = own.get(part) ?? { attrs: new Map(), used: false };
      own.set(part, override);
      // The new name gets the prefix of the skin that holds the `<Use>`, not that of the piece.
      if (attribute === "id") override.name = value && scope.prefix + value;
      else override.attrs.set(attribute, value);
    }
    // The piece's root gives defaults for the group. A size gives way when the host sets both
    // sides: with left="8" right="8" a width of 640 is dropped, while a height of 600 stays.
    for (const [key, value] of piece.root.attrs) {
      const anchored = key === "width" ? ["left", "right"] : key === "height" ? ["top", "bottom"] : [];
      const free = !anchored.length || !anchored.every((side) => attrs.has(side));
      if (key !== "states" && free && !attrs.has(key)) attrs.set(key, value);
    }
    // what the host says about parts of this piece, it may say through the pieces between them
    const outer = [...scope.overrides].filter(([part]) => part.startsWith(prefix));
    // With the prefix "top_", an override for `top_title` is handed on as `title`. The same object
    // is passed, not a copy, so that `used` set deep inside is seen by the `<Use>` that made it.
    const inner: Scope = {
      file: piece.file,
      prefix: scope.prefix + prefix,
      overrides: new Map([...own, ...outer.map(([part, value]) => [part.slice(prefix.length), value] as const)]),
      chain: [...scope.chain, name],
    };
    // The group belongs to the host, so it is compiled in the host's scope, and without children,
    // as these come from two scopes: the piece's with the inner one, those written inside `<Use>`
    // with the host's.
    const [group] = this.node({ ...xml, tag: "Group", attrs, children: [] }, scope);
    const children = [...this.children(piece.root, inner), ...this.children(xml, scope)];
    // Only valid after the children are compiled, since that is what sets `used`.
    for (const [part, { used }] of own) if (!used) this.report(scope, xml, `${name} has no part "${part}"`);
    return [{ ...group, children }];
  }

  /**
   * Label style first, then the written attributes over it: style "title" with size 36 and
   * size="30" give 30. Without a style a label takes "body".
   */
  private attributes(
    xml: XmlNode,
    allowed: readonly string[],
    scope: Scope,
  ): Pick<SkinNode, "attrs" | "stateAttrs" | "layout"> {
    const attrs: SkinAttributes = {};
    const stateAttrs: Record<string, SkinAttributes> = {};
    const layout = this.layout(xml, scope);
    if (xml.tag === "Label") Object.assign(attrs, this.labelStyle(xml.attrs.get("style") ?? "body", xml, scope));
    for (const [key, text] of xml.attrs) {
      const [name, state] = key.split(".");
      // These keys are read elsewhere and must not reach the data as attributes.
      if (["id", "visibleIn", "layout", "style"].includes(key)) {
        if (key === "style" && xml.tag !== "Label") this.report(scope, xml, "only a Label has a style");
        continue;
      }
      if (name === "style" && state) {
        // The style goes under what the state already has, so `size.down` wins whether it stands
        // before or after `style.down`.
        stateAttrs[state] = { ...this.labelStyle(text, xml, scope), ...stateAttrs[state] };
        continue;
      }
      // `align` belongs to the layout if there is one, and otherwise to the text of a label.
      // Without a layout, a key like `gap` on a group is reported as unknown.
      if (layout && layoutAttributes.includes(key)) continue;
      if (!allowed.includes(name)) {
        this.report(scope, xml, `<${xml.tag}> has no attribute "${name}"`);
        continue;
      }
      if (state) this.checkState(state, xml, scope);
      // The member can differ from the name: `skin` becomes `skinName`, and width="50%" becomes
      // `percentWidth`.
      const [member, value] = this.value(name, text, xml, scope);
      if (state) stateAttrs[state] = { ...stateAttrs[state], [member]: value };
      else attrs[member] = value;
    }
    // whoever gives a label a light colour has a dark ground under it
    if (attrs.onPaper && isLight(String(attrs.color))) attrs.onPaper = false;
    // A written grid wins over the borders of the picture; an empty one counts as written and so
    // keeps them out.
    if (attrs.grid === undefined && typeof attrs.source === "string") {
      const grid = this.context.picture(attrs.source);
      if (grid) attrs.grid = [...grid];
    }
    return {
      ...(Object.keys(attrs).length && { attrs }),
      ...(Object.keys(stateAttrs).length && { stateAttrs }),
      ...(layout && { layout }),
    };
  }

  /**
   * The order of the checks matters: theme names come first for any attribute, and textual ones
   * leave before the conversion to numbers. An unknown theme name is reported and then treated as
   * ordinary text.
   */
  private value(name: string, text: string, xml: XmlNode, scope: Scope): [string, SkinValue] {
    if (text.startsWith("@")) {
      const token = this.context.theme.colors[text.slice(1)] ?? this.context.theme.numbers[text.slice(1)];
      if (token !== undefined) return [name, token];
      this.report(scope, xml, `the theme has no "${text}"`);
    }
    if (name === "skin" || name === "rendererSkin") {
      if (!this.trees.has(text)) this.report(scope, xml, `unknown skin "${text}"`);
      this.skins.add(text);
      return [name === "skin" ? "skinName" : name, text];
    }
    if ((name === "source" || name === "icon") && text && !/^https?:/.test(text)) {
      // A missing size or one in percent becomes NaN here, so the lookup has to cope with that.
      const size = [xml.attrs.get("width"), xml.attrs.get("height")].map(Number);
      if (this.context.picture(text, size[0], size[1]) === undefined) {
        this.report(scope, xml, `there is no picture "${text}"`);
      }
      this.pictures.add(text);
    }
    if (name === "panelClass" && !this.context.hasPanel(text)) this.report(scope, xml, `there is no panel "${text}"`);
    if (textual.has(name)) return [name, text];
    // Empty text needs its own case, because splitting it would give [0] instead of no borders.
    if (name === "grid" || name === "clip") return [name, text ? text.split(",").map(Number) : []];
    if ((name === "width" || name === "height") && text.endsWith("%")) {
      return [name === "width" ? "percentWidth" : "percentHeight", Number(text.slice(0, -1))];
    }
    if (text === "true" || text === "false") return [name, text === "true"];
    const number = Number(text);
    // Empty text stays text, as `Number("")` would make it 0.
    return [name, text !== "" && !Number.isNaN(number) ? number : text];
  }

  /**
   * Returns the theme's own object, which other labels share; callers copy from it and must not
   * write to it.
   */
  private labelStyle(style: string, xml: XmlNode, scope: Scope): SkinAttributes {
    const found = this.context.theme.labels[style];
    if (!found) this.report(scope, xml, `the theme has no label style "${style}"`);
    return found ?? {};
  }

  /**
   * Keeps only the keys that are written: layout="tile" columns="3" gap="4" gives type, columns
   * and gap. An unknown type counts as no layout.
   */
  private layout(xml: XmlNode, scope: Scope): LayoutData | undefined {
    const type = xml.attrs.get("layout");
    if (!type) return undefined;
    if (type !== "vertical" && type !== "horizontal" && type !== "tile") {
      this.report(scope, xml, `unknown layout "${type}"`);
      return undefined;
    }
    const layout: Record<string, SkinValue> = { type };
    for (const key of layoutAttributes) {
      const text = xml.attrs.get(key);
      if (text !== undefined) layout[key] = this.value(key, text, xml, scope)[1];
    }
    return layout as unknown as LayoutData;
  }

  private animation(xml: XmlNode, scope: Scope): void {
    const steps = xml.children.map((child): SkinStep => {
      if (!["To", "Set", "Wait"].includes(child.tag)) this.report(scope, child, `<${child.tag}> is no animation step`);
      // The prefix makes an animation inside a piece follow the parts as they are renamed there.
      const step: SkinStep = { target: scope.prefix + (child.attrs.get("target") ?? "") };
      const props: Record<string, number | string | boolean> = {};
      for (const [key, text] of child.attrs) {
        if (key === "target") continue;
        if (key === "ms") step.ms = Number(text);
        else if (key === "ease") {
          if (!(text in Ease)) this.report(scope, child, `unknown ease "${text}"`);
          step.ease = text;
        } else if (nodeAttributes.includes(key)) props[key] = this.value(key, text, child, scope)[1] as number;
        else this.report(scope, child, `"${key}" can't be animated`);
      }
      if (Object.keys(props).length) step.props = props;
      return step;
    });
    const id = this.idOf(xml, scope);
    // An animation is a part like any node, so its id must be a valid name and differ from theirs;
    // one without an id is reported.
    this.addPart(id, { ...xml, tag: "SkinAnimation" }, scope);
    const loop = xml.attrs.get("loop") === "true";
    this.animations.push({ id, ...(loop && { loop }), steps });
  }

  private checkAnimations(file: string): void {
    for (const { target } of this.animations.flatMap(({ steps }) => steps)) {
      // Steps keep no line of their own, hence the 1, and the file is the host's even for an
      // animation from a piece.
      if (!this.parts.has(target)) this.context.report(`${file}:1: an animation moves "${target}", which is no part`);
    }
  }
}

/**
 * Missing or empty text gives an empty list, not one with an empty name; "up, down" gives "up" and
 * "down".
 */
function list(text: string | undefined): string[] {
  return text ? text.split(",").map((part) => part.trim()) : [];
}
