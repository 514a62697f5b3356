/*
 * Lets a player pick or type a GM command and sends it over the socket as one text line. Both ways
 * end in `setCommand`, which puts the player's id into the text field, and the send button takes
 * whatever the field then holds.
 */
import { ItemRenderer, registered, UIEvent } from "#engine";
import { BaseControl, ModalType, ResizeAlign, skinned } from "#framework";
import { MsgHead } from "#protocol";
import { layers } from "../display/main-window";
import { socket } from "../net/socket";
import { gameData } from "../store";

interface Preset {
  label: string;
  /** The command; "(u)id" stands for the player. */
  value: string;
}

/**
 * The values lack the leading "gm,", which is added on sending: for uid 77 the first goes out as
 * "gm,settutorial,u77,0,0,1".
 */
const presets: Preset[] = [
  { label: "完成新手引导", value: "settutorial,(u)id,0,0,1" },
  { label: "玩家等级", value: "setlevel,(u)id,60" },
  { label: "特权等级", value: "setvip,(u)id,10" },
  { label: "灵玉", value: "adddrop,(u)id,2,0,10000" },
  { label: "月桂玉", value: "adddrop,(u)id,3,0,10000" },
  { label: "铜钱", value: "adddrop,(u)id,4,0,10000000" },
  { label: "体力", value: "adddrop,(u)id,9,1,500" },
  { label: "道具", value: "adddrop,(u)id,1,1014,100" },
  { label: "灵怪", value: "adddrop,(u)id,5,30100,1" },
  { label: "装备", value: "adddrop,(u)id,7,50401,1" },
];

class PresetItem extends skinned(ItemRenderer<Preset>, "command_item") {
  override dataChanged(): void {
    this.labelDisplay.text = this.data.label;
  }
}

/** The console for accounts with GM rights. */
@registered("game.ui.utils.Command")
export class Command extends skinned(BaseControl, "command") {
  constructor() {
    super();
    this.SetValues({ alignType: ResizeAlign.CENTER, modalType: ModalType.Block, closeType: 1 });
  }

  override OnLoad(): void {
    layers.AlertUilayout.addChild(this);
    super.OnLoad();
    // Filled from the stored login verdict, since `setCommand` reads the id back from this label.
    // Without a verdict it is empty, and the placeholder becomes a bare "u".
    this.userId.text = gameData.getValue(MsgHead.DseAuthState)?.uid ?? "";
    this.listRows(this.list, PresetItem, {}, ({ value }) => this.setCommand(value));
    this.list.items = presets;
    this.onTap(this.btnSend, () => socket.SendString(`gm,${this.txt.text}`));
    this.listenTo(this.txt, UIEvent.Change, () => this.setCommand(this.txt.text));
  }

  private setCommand(command: string): void {
    // Only the first placeholder is replaced, and text without one stays as it is. The function's
    // result is inserted literally, whereas "$" sequences in a replacement string would be
    // interpreted.
    this.txt.text = command.replace("(u)id", () => `u${this.userId.text}`);
  }
}
