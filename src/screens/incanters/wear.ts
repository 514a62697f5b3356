import { MsgHead } from "#protocol";
import { IncanterGearUp } from "#protocol/requests/incanters";
import { Incanter, type IncanterData, type SpiritData } from "#rules";
import { confirm, openPanel, send, text } from "#runtime";

export interface Place {
  spirit: SpiritData;
  part: number;
}

/**
 * Lets the player choose an incanter for a place. It may be of any type that the spirit doesn't wear, and of that of
 * the incanter that it replaces.
 */
export function chooseIncanter(place: Place, replaced?: IncanterData, worn = () => {}): void {
  const taken = Incanter.getSpiritIncanterData(place.spirit.data.tid)
    .filter((incanter) => incanter && incanter.data.oid !== replaced?.data.oid)
    .map((incanter) => incanter && Incanter.getIncanterConfig(incanter.data.tid).config?.incanterType);
  openPanel("game.ui.incanter.IncanterSelection", {}, (panel) => {
    panel.typeArray = Incanter.getTypeAllArray().filter((type) => !taken.includes(type));
    panel.removeOid = replaced?.data.oid ?? null;
    panel.setCall(null, ([chosen]) => chosen && wear(chosen, place, worn));
  });
}

/** Asks first when another spirit wears it. */
function wear({ data: { oid } }: IncanterData, { spirit, part }: Place, worn: () => void): void {
  const yes = () => {
    send(MsgHead.DceIncanterGearUp, { type: IncanterGearUp.PutOn, pos: spirit.pos, oid, part });
    worn();
  };
  const wearer = Incanter.getSpiritDataByIncanterOid(oid);
  if (wearer) confirm({ text: text("incanter.incanterUse", wearer.config.data.Name_l), yes });
  else yes();
}
