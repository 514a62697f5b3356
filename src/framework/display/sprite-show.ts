/** Animation names of fighters and of the figure on the main face. */
export const SpriteShow = {
  standby: "standby",
  hit: "hit",
  gethit: "gethit",
  dizzy: "dizzy",
  dead: "dead",
  magicout: "magicout",
  magicin: "magicin",
  mian_facetouch: "facetouch",
  mian_armtouchh: "armtouch",
  mian_shenti: "xiongtouch",
} as const;
