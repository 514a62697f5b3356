const words = (text: string) => text.trim().split(/\s+/);

export const nodeAttributes = words(`x y width height left right top bottom centerX centerY percentWidth percentHeight
  minWidth maxWidth minHeight maxHeight fitsContent includeInLayout scaleX scaleY rotation angle pivotX pivotY alpha visible tint grey
  blendMode name touchEnabled touchChildren touchThrough data`);
export const layoutAttributes = words(`gap padding paddingLeft paddingRight paddingTop paddingBottom align justify
  columns rows gapX gapY columnWidth rowHeight`);
const textAttributes = words(
  `text size color stroke strokeColor bold italic align verticalAlign lineSpacing wordWrap maxLines font onPaper isOneOfMany`,
);
const componentAttributes = words("skin state enabled panelClass panelParam soundId resName");

/** What each tag may carry beside the attributes of every node. */
export const tags: Record<string, readonly string[]> = {
  Group: ["isLayer"],
  Image: words("source grid fillMode isSmall"),
  Label: textAttributes,
  BitmapLabel: words("text font letterSpacing align"),
  Shape: [],
  Component: componentAttributes,
  Button: [...componentAttributes, ...words("label icon")],
  Toggle: [...componentAttributes, ...words("label icon selected")],
  RadioButton: [...componentAttributes, ...words("label icon selected group value")],
  TextInput: [
    ...componentAttributes,
    ...words("text prompt maxChars password multiline inputType editable size color"),
  ],
  Scroller: [...componentAttributes, ...words("horizontal vertical bounces throwSpeed")],
  List: words("rendererSkin selectedIndex"),
};

/** Registered widgets ("aui.ItemGrid") build on any of these. */
export const widgetAttributes = [...new Set(Object.values(tags).flat()), ...words("curLayoutStatus openPanelPlay")];

/** Values that stay text even when they look like a number. */
export const textual = new Set(
  words(`text label prompt name source icon value skinName rendererSkin font group
    panelClass panelParam soundId data resName`),
);

/** Members that every component has: a part of this name would break its host. */
export const takenIds = new Set([
  ...nodeAttributes,
  ...words(`children parent stage state enabled layout skinName skin animations box uid onStage destroyed
    label mask scale position pivot skew cursor filters effects zIndex renderable`),
]);
