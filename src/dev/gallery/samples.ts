import { Button, Component, Group, Image, Label, List, type Node, type SkinNode, type ThemeData } from "#engine";

type Samples = [RegExp, string][];

const texts: Samples = [
  [/^labelDisplay$/, "确定"],
  [/^btnBuy$/, "280"],
  [/^level$/, ""],
  [/^labelMessage68$/, "+3"],
  [/^labelMessage45$/, "Lv.60"],
  [/^(rank|chat)Name$/, "夜茶姬的伙计"],
  [/^rankGuild$/, "数灯会"],
  [/^rankPlace$/, "128"],
  [/^rankValue$/, "258,000"],
  [/^rowName$/, "点亮一百盏灯"],
  [/^(rowText|bannerText)$/, "天黑以后去长街走一走，灯会自己亮起来。"],
  [/^valueName$/, "攻击"],
  [/^valueNow$/, "1,280"],
  [/^valueNext$/, "1,460"],
  [/^dayText$/, "第3天"],
  [/^(boxText|trackText)$/, "60"],
  [/^goodsName$|^choiceName$/, "招灵铃"],
  [/^goodsLimit$/, "限购 1/5"],
  [/^itemDescTxt0$/, "听风"],
  [/^itemDescTxt\d?$/, "攻击 1,280"],
  [/^slotText$/, "武器"],
  [/^slotName$/, "夜茶姬"],
  [/^nodeText$/, "3/5"],
  [/^cellText$/, "×2"],
  [/^chatText$/, "今晚的汤包还剩三笼，来晚了就只有汤了。"],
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

const pictures: Samples = [
  [/^itemImg$/, "assets/icon/items/summon_bell.png"],
  [/^alternative$/, "assets/icon/equip/weapon_4.png"],
  [/^reproduction$/, "assets/frames/item_4.png"],
  [/^quality_box$/, "assets/frames/item_frame_4.png"],
  [/^(nodeIcon|cellIcon|iconDisplay)$/, "assets/icon/items/chest_gold.png"],
  [/^userhead$/, "assets/icon/head_face/head_face_102.png"],
  [/^userheadFrame$/, "assets/frames/character_headbg_3.png"],
  [/^spiritPicture$/, "assets/spirits/half/half_10100.png"],
  [/^spiritJob$/, "assets/icon/currency/icon_arena.png"],
  [/frame/i, "assets/frames/item_frame_4.png"],
  [/icon|item|head|ground/i, "assets/frames/item_4.png"],
];

/** `?long` shows what a skin makes of texts that are longer than expected. */
const isLong = new URLSearchParams(location.search).has("long");

const sampleOf = (samples: Samples, id: string) => samples.find(([pattern]) => pattern.test(id))?.[1];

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
  if (part instanceof Button) part.label ||= sampleOf(texts, id) ?? "";
  else if (part instanceof Label && !part.text && !part.runs) {
    const text = sampleOf(texts, id) ?? "文字";
    part.text = isLong && !/\d/.test(text) ? text.repeat(3) : text;
  } else if (part instanceof Image && !part.source) {
    part.source = sampleOf(pictures, id) ?? null;
  } else if (/^(slotFigure|reelItems)$/.test(id)) addPictures(part as Group);
  else if (part instanceof List && !part.items.length) {
    part.items = Array.from({ length: 12 }, (_, index) => ({ index }));
  }
}

/** Somebody to stand there, something to turn. */
function addPictures(group: Group): void {
  if (group.layout)
    for (const kind of ["summon_bell", "chest_gold", "gift_red"])
      group.addChild(new Image(`assets/icon/items/${kind}.png`));
  else {
    const figure = new Image("assets/spirits/half/half_10100.png");
    Object.assign(figure, { fillMode: "contain", left: 0, right: 0, bottom: 0, height: 150 });
    group.addChild(figure);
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
