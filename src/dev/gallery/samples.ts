import { Component, Group, Image, Label, List, type Node, type SkinNode, type ThemeData } from "#engine";

const texts: [RegExp, string][] = [
  [/^labelDisplay$/, "确定"],
  [/spirit.*name|nick|player.*name|role.*name/i, "小夜·灵狐"],
  [/title|heading/i, "月影阁"],
  [/name/i, "灵狐碎片"],
  [/level|lv/i, "Lv.36"],
  [/time|date/i, "02:15:30"],
  [/power|fight/i, "25.8万"],
  [/price|cost|token|gold|cash|currency|number/i, "1280"],
  [/count|num|own|badge/i, "12"],
  [/bar|exp/i, "360/500"],
  [/empty/i, "这里还什么都没有"],
  [/desc|content|tips|info/i, "夜色渐深，灯笼下的妖怪们正等着你的到来。"],
  [/tag/i, "限时"],
];

/** Fills what the game would fill: texts, rows and pictures that a skin leaves open. */
export function fillSamples(host: Component, theme: ThemeData): void {
  const skin = typeof host.skinName === "string" ? theme.skins[host.skinName] : undefined;
  for (const id of idsOf(skin?.children)) {
    const part = host.getPart(id);
    if (part) fillPart(part, id);
  }
  eachComponent(host, (inner) => fillSamples(inner, theme));
}

function fillPart(part: Node, id: string): void {
  if (part instanceof Label && !part.text && !part.runs) {
    part.text = texts.find(([pattern]) => pattern.test(id))?.[1] ?? "文字";
  } else if (part instanceof Image && !part.source && /icon|item|head|frame/i.test(id)) {
    part.source = /frame/i.test(id) ? "assets/frames/item_frame_4.png" : "assets/frames/item_4.png";
  } else if (part instanceof List && !part.items.length) {
    part.items = Array.from({ length: 12 }, (_, index) => ({ index }));
  }
}

function idsOf(nodes: SkinNode[] = []): string[] {
  return nodes.flatMap(({ id, children }) => [...(id ? [id] : []), ...idsOf(children)]);
}

function eachComponent(parent: Group, visit: (component: Component) => void): void {
  for (const child of parent.children) {
    if (child instanceof Component) visit(child);
    else if (child instanceof Group) eachComponent(child, visit);
  }
}
