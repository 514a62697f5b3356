/** Colours by element: light, middle, deep. */
export const ELEMENTS: Record<string, [light: string, middle: string, deep: string]> = {
  fire: ["#ffd08a", "#e8704c", "#7a2440"],
  water: ["#b8ecff", "#5aa4e0", "#27408c"],
  wind: ["#c8ffe2", "#5fc0a0", "#1f5c6c"],
  earth: ["#ffe9a8", "#c09a5a", "#5a4438"],
  thunder: ["#fff2a0", "#e8b83c", "#5a3c8c"],
  shadow: ["#e4c4ff", "#8a68c8", "#34206c"],
};

/** Soft volume for one layer: shade on the side away from the light, a warm edge on the other. */
function volume(id: string, size: number): string {
  return (
    `<filter id="${id}" x="-10%" y="-10%" width="120%" height="120%" color-interpolation-filters="sRGB">` +
    `<feGaussianBlur in="SourceAlpha" stdDeviation="${5 * size}" result="soft"/>` +
    `<feOffset dx="${6 * size}" dy="${-8 * size}" result="lit"/><feFlood flood-color="#a676cc"/><feComposite in2="lit" operator="out" result="shade"/>` +
    `<feOffset in="soft" dx="${-3 * size}" dy="${5 * size}" result="dim"/><feFlood flood-color="#fff0d0" flood-opacity="0.4"/><feComposite in2="dim" operator="out" result="light"/>` +
    `<feBlend in="shade" in2="SourceGraphic" mode="multiply"/><feMerge><feMergeNode/><feMergeNode in="light"/></feMerge><feComposite in2="SourceAlpha" operator="in"/></filter>`
  );
}

/** "volume" for figures, "volume-head" in the four times smaller units of the face library. */
export const VOLUME = volume("volume", 1);
export const HEAD_VOLUME = volume("volume-head", 2.6);

/** Light from behind along the edge of the whole figure. */
export function rimLight(color: string): string {
  return (
    `<filter id="rim" x="-5%" y="-5%" width="110%" height="110%" color-interpolation-filters="sRGB">` +
    // Between two copies that are moved aside lies a band just within the outline.
    `<feOffset in="SourceAlpha" dx="2.4" dy="1" result="near"/><feGaussianBlur in="SourceAlpha" stdDeviation="1.2"/><feOffset dx="6" dy="2.4" result="far"/>` +
    `<feFlood flood-color="${color}" flood-opacity="0.95"/><feComposite in2="near" operator="in"/><feComposite in2="far" operator="out" result="edge"/>` +
    `<feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="edge"/></feMerge></filter>`
  );
}
