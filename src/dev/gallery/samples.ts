/*
 * Fills the parts that a skin leaves open with sample texts, pictures and rows, so that it can be
 * judged without game data. For each component the ids in its skin are looked up among its parts,
 * and the first pattern that fits an id supplies the sample. The walk then goes on into the
 * components inside. Lists of samples are handed out in turn from counters that last as long as
 * the page, so the result depends on the order of filling.
 */
import {
  Button,
  Component,
  Group,
  Image,
  ItemRenderer,
  Label,
  List,
  type Node,
  type SkinNode,
  type ThemeData,
} from "#engine";

/** Several texts for one part are given out in turn, so that rows and cells differ as they do in the game. */
type Samples = [RegExp, string | string[]][];

function itemOf(name: string): string {
  return `assets/icon/items/${name}.png`;
}

/**
 * The first match wins, so exact ids stand above the loose patterns. "rankName" gets a player's
 * name from its own entry; further down, /name/i would make it an item. A new exact id belongs in
 * the upper part.
 */
const texts: Samples = [
  [/^labelDisplay$/, "确定"],
  [/^btnBuy$/, "280"],
  [/^level$/, ""],
  [/^labelMessage68$/, "+3"],
  [/^labelMessage45$/, "Lv.60"],
  [/^(rank|chat)Name$/, ["夜茶姬的伙计", "今天不加班", "老周汤包", "阿锤别睡了", "数到第九十九盏"]],
  [/^rankGuild$/, "数灯会"],
  [/^rankPlace$/, ["1", "2", "3", "4", "5", "6"]],
  [/^rankValue$/, ["258,000", "241,500", "198,200", "176,000", "90,400"]],
  [/^rowName$/, ["点亮一百盏灯", "买三笼热汤包", "陪小满巡一条巷", "和掌柜道晚安"]],
  [/^itemCountTxt$/, ["1", "20", "5", "1", "300", "2", "60"]],
  [/^rowText$/, ["今晚的长街归你", "老周那家，趁热", "她怕黑，别告诉别人", "他会多找一枚铜板"]],
  [/^bannerText$/, "天黑以后去长街走一走，灯会自己亮起来。"],
  [/^row_barText$/, ["100/100", "1/3", "0/1", "1/1"]],
  [/^valueName$/, "攻击"],
  [/^valueNow$/, "1,280"],
  [/^valueNext$/, "1,460"],
  [/^dayText$/, ["第1夜", "第2夜", "第3夜", "第4夜", "第5夜", "第6夜", "第7夜"]],
  [/^(boxText|trackText)$/, "60"],
  [/^goodsName$|^choiceName$/, "招灵铃"],
  [/^goodsLimit$/, "限购 1/5"],
  [/^itemDescTxt0$/, "听风"],
  [/^itemDescTxt\d?$/, "攻击 1,280"],
  [/^slotText$/, "兵刃"],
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

/**
 * The loose patterns come last here too: "itemFrameImg" would otherwise fall to /frame/i. The
 * lists for item backgrounds and item frames name the same qualities in the same order, so the two
 * match while they are asked for equally often.
 */
const pictures: Samples = [
  [/^itemImg$/, "summon_bell coin_bag gift_moon chest_gold summon_lantern jade_box food_peach".split(" ").map(itemOf)],
  [/^alternative$/, "assets/icon/equip/weapon_4.png"],
  [/^(reproduction|itemBackgroundImg)$/, [4, 3, 5, 2, 6, 4, 3].map((quality) => `assets/frames/item_${quality}.png`)],
  [/^(quality_box|itemFrameImg)$/, [4, 3, 5, 2, 6, 4, 3].map((quality) => `assets/frames/item_frame_${quality}.png`)],
  [/^(nodeIcon|cellIcon|iconDisplay)$/, "assets/icon/items/chest_gold.png"],
  [/^userhead$/, "assets/icon/head_face/head_face_102.png"],
  [/^userheadFrame$/, "assets/frames/character_headbg_3.png"],
  [/^titleName$/, "assets/icon/top_title/title_activity.png"],
  [/^tokenImg_\d$/, ["medal", "honor", "gouyu"].map((name) => `assets/icon/currency/icon_${name}.png`)],
  [/^spiritPicture$/, "assets/spirits/half/half_10100.png"],
  [/^spiritJob$/, "assets/icon/currency/icon_arena.png"],
  [/frame/i, "assets/frames/item_frame_4.png"],
  [/icon|item|head|ground/i, "assets/frames/item_4.png"],
];

/** `?long` shows what a skin makes of texts that are longer than expected. */
const isLong = new URLSearchParams(location.search).has("long");

/**
 * Counts the progress bars filled so far, which run through 100, 33 and 0 percent.
 */
let rows = 0;
/**
 * The key is the list itself, so all ids that share an entry also share its turn: a "chatName"
 * after a "rankName" gets the second name.
 */
const turns = new Map<string[], number>();

function sampleOf(samples: Samples, id: string): string | undefined {
  const found = samples.find(([pattern]) => pattern.test(id))?.[1];
  if (!Array.isArray(found)) return found;
  const turn = turns.get(found) ?? 0;
  turns.set(found, turn + 1);
  // Starts over at the end: with four samples the fifth request has turn 4 and gets the first
  // again.
  return found[turn % found.length];
}

/** Fills what the game would fill: texts, rows and pictures that a skin leaves open. */
export function fillSamples(host: Component, theme: ThemeData): void {
  // Without a skin name that the theme knows there are no ids to fill, but the components inside
  // are still visited.
  const skin = typeof host.skinName === "string" ? theme.skins[host.skinName] : undefined;
  // Shows the states side by side: of every four rows the first takes the skin's second state, the
  // next two its first, the last its third.
  if (host instanceof ItemRenderer && skin?.states?.includes("claim"))
    host.state = skin.states[[1, 0, 0, 2][host.itemIndex % 4]];
  // The row with index 0 takes the second state, index 1 the third, and so on; rows beyond the
  // last state are "normal".
  if (host instanceof ItemRenderer && skin?.states?.includes("first"))
    host.state = skin.states[host.itemIndex + 1] ?? "normal";
  // Ids come from the skin's description, and one that has no part in this host is skipped.
  for (const id of idsOf(skin?.children)) {
    const part = host.getPart(id);
    if (part) fillPart(part, id);
  }
  eachComponent(host, (inner) => fillSamples(inner, theme));
}

/**
 * Labels, images and lists that already have content are left alone, which lets fillSamples run
 * twice over the same host. The order of the cases counts, since the first that fits ends the
 * search.
 */
function fillPart(part: Node, id: string): void {
  if (part instanceof Button) part.label ||= sampleOf(texts, id) ?? "";
  else if (part instanceof Label && !part.text && !part.runs) {
    const text = sampleOf(texts, id) ?? "文字";
    // Only texts without digits are tripled, so "攻击" grows while "1,280" keeps its length.
    part.text = isLong && !/\d/.test(text) ? text.repeat(3) : text;
  } else if (id === "row_bar") part.percentWidth = [100, 33, 0][rows++ % 3];
  else if (part instanceof Image && !part.source) {
    part.source = sampleOf(pictures, id) ?? null;
  } else if (/^slotFigure$/.test(id)) addPictures(part as Group);
  else if (part instanceof List && !part.items.length) {
    // The items carry nothing but their index, enough for the list to make rows, which are then
    // filled like other components. Page dots get 5, other lists 12.
    part.items = Array.from({ length: part.rendererSkin === "page_dot" ? 5 : 12 }, (_, index) => ({ index }));
  }
}

/** Somebody to stand there, something to turn. */
function addPictures(group: Group): void {
  // A group with a layout arranges its children itself and gets three item pictures; one without
  // gets a single figure along its bottom edge.
  if (group.layout) for (let i = 0; i < 3; i++) group.addChild(new Image(sampleOf(pictures, "itemImg")));
  else {
    const figure = new Image("assets/spirits/half/half_10100.png");
    Object.assign(figure, { fillMode: "contain", left: 0, right: 0, bottom: 0, height: 150 });
    group.addChild(figure);
  }
}

function idsOf(nodes: SkinNode[] = []): string[] {
  // Goes through the whole tree, each node before its children; nodes without an id are passed
  // over, but their children still count.
  return nodes.flatMap(({ id, children }) => [...(id ? [id] : []), ...idsOf(children)]);
}

/**
 * Stops at the nearest components, because fillSamples goes on from each of them by itself; going
 * deeper here would fill the inner ones more than once.
 */
function eachComponent(parent: Group, visit: (component: Component) => void): void {
  for (const child of parent.children) {
    if (child instanceof Component) visit(child);
    else if (child instanceof Group) eachComponent(child, visit);
  }
}
