/*
 * Describes the tabs and rows of the server selection and draws them. Each renderer fills its skin
 * from its data in dataChanged, so whoever alters a tab in place has to tell the collection before
 * the change shows.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import type { ServerEntry } from "../web-api/replies";

/** A block of servers, or with `isrole` the player's own roles. */
export interface ServerTab {
  isrole: boolean;
  /**
   * Equals the tab's position in the collection, since a tap looks the tab up by it.
   */
  index: number;
  /** Places of its first and last server: "101-200". */
  title: string;
  selected: boolean;
  /**
   * Empty in the role tab until the role list has arrived.
   */
  rows: ServerRow[];
}

export interface ServerRow extends ServerEntry {
  roleName?: string;
}

/**
 * Keyed by the server's hot value.
 */
const states: Record<number, string> = {
  0: "assets/ui/login_select/ui_login_select_state3.png",
  1: "assets/ui/login_select/ui_login_select_state1.png",
  2: "assets/ui/login_select/ui_login_select_state5.png",
};

@registered("game.ui.login.ServerTitleItem")
export class ServerTitleItem extends skinned(ItemRenderer<ServerTab>, "ui_login_select_btn") {
  override dataChanged(): void {
    const { isrole, title, selected } = this.data;
    this.setSelect(selected);
    this.roleLbl.visible = isrole;
    this.serverLbl.visible = !isrole;
    // The role tab has an empty title and shows its own label instead.
    if (!isrole) this.serverLbl.text = title;
  }

  /** The open tab's button is disabled, which is its look. */
  setSelect(selected: boolean): void {
    this.selected = selected;
    this.server.enabled = !selected;
  }
}

@registered("game.ui.login.ServerNameItem")
export class ServerNameItem extends skinned(ItemRenderer<ServerRow>, "ui_login_select_serverBtn") {
  override dataChanged(): void {
    const { name, hot } = this.data;
    this.nameBtn.label = name;
    if (states[hot]) this.nameBtn.icon = states[hot];
  }
}

@registered("game.ui.login.ServerRoleItem")
export class ServerRoleItem extends skinned(ItemRenderer<ServerRow>, "ui_login_role") {
  override dataChanged(): void {
    // Rows without a role name show an empty text, not the name a reused renderer held before.
    const { name, hot, roleName = "" } = this.data;
    this.serverBtn.label = name;
    if (states[hot]) this.serverBtn.icon = states[hot];
    this.roleName.text = roleName;
  }
}
