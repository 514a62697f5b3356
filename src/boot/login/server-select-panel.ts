/*
 * Cuts the server list into tabs and reports the picked server to the callback from setCall. The
 * list and the callback are set before loading, as OnLoad builds the tabs at once. A tapped tab
 * goes through onTitleTouch to showRows; the role tab also requests its rows and is drawn again
 * when they arrive. Picking a row calls back and closes the panel.
 */
import { ItemCollection, registered, UIEvent } from "#engine";
import { skinned, UiTools } from "#framework";
import { Dialog } from "#uikit";
import { edition } from "../editions/edition";
import type { ServerEntry } from "../web-api/replies";
import { ServerNameItem, ServerRoleItem, type ServerTab, ServerTitleItem } from "./server-rows";

const TAB_SIZE = 100;

/** The tab of the player's roles, then one for each block of servers. */
export function serverTabs(servers: readonly ServerEntry[]): ServerTab[] {
  const tabs: ServerTab[] = [{ isrole: true, index: 0, title: "", selected: false, rows: [] }];
  for (let first = 0; first < servers.length; first += TAB_SIZE) {
    const rows = servers.slice(first, first + TAB_SIZE);
    // 250 servers give "1-100", "101-200" and "201-250": the last block starts at first = 200 and
    // has 50 rows.
    const title = `${first + 1}-${first + rows.length}`;
    // The length before the push is the position the new tab gets, with the role tab at 0.
    tabs.push({ isrole: false, index: tabs.length, title, selected: false, rows });
  }
  return tabs;
}

/** Where the player picks a server, or one of the roles there. */
@registered("game.ui.login.ServerSelectPanel")
export class ServerSelectPanel extends skinned(Dialog, "ui_login_select") {
  private serverListData: readonly ServerEntry[] = [];
  private pick: ((server: ServerEntry) => void) | null = null;
  private tabs = new ItemCollection<ServerTab>();
  private curTitleItem: ServerTab | undefined;
  private isInitRoleData = false;

  constructor() {
    super();
    this.resGroupArr = ["ui_login_select"];
    // the whole game is on its way meanwhile, and the spinner would stay until it is there
    this.isShowLoading = false;
    this.isDestroyedOnRelease = true;
    this.SetValues({ closeType: null });
  }

  setServerListData(list: readonly ServerEntry[]): void {
    this.serverListData = list;
  }

  setCall(owner: unknown, call: (server: ServerEntry) => void): void {
    this.pick = call.bind(owner);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.isInitRoleData = false;
    this.tabs = new ItemCollection(serverTabs(this.serverListData));
    this.listRows(this.titleList, ServerTitleItem, {}, (tab) => this.onTitleTouch(tab.index));
    this.titleList.items = this.tabs;
    this.listenTo(this.nameList, UIEvent.ItemTap, ({ item }) => this.onNameSelected(item.id));
    // Opens on the first block of servers; position 0 holds the roles. Without servers there is no
    // such tab.
    this.onTitleTouch(1);
  }

  private onTitleTouch(index: number): void {
    const tab = this.tabs.getAt(index);
    if (!tab || tab === this.curTitleItem) return;
    const before = this.curTitleItem;
    this.curTitleItem = tab;
    for (const changed of [before, tab]) {
      if (!changed) continue;
      changed.selected = changed === tab;
      // The tab was changed in place, so the collection has to be told for its button to be
      // redrawn.
      this.tabs.itemUpdated(changed);
    }
    if (tab.isrole && !this.isInitRoleData) this.requestRoleData(tab);
    // For the role tab this shows an empty list at first; requestRoleData fills it later.
    this.showRows(tab);
  }

  private showRows({ isrole, rows }: ServerTab): void {
    UiTools.setscrollerVer(this.nameScroll);
    // Emptied before the renderer changes, so that rows of one kind never meet the renderer of the
    // other.
    this.nameList.items = [];
    this.nameList.renderer = isrole ? ServerRoleItem : ServerNameItem;
    this.nameList.items = rows;
    // Stays hidden while the roles are still being fetched, as nobody knows yet whether there are
    // any.
    this.emptyText.visible = isrole && this.isInitRoleData && !rows.length;
  }

  private async requestRoleData(tab: ServerTab): Promise<void> {
    const opening = this.openIndex;
    const reply = await edition().rolelist();
    // The panel may have been closed or opened anew during the request; OnRelease clears pick.
    if (this.openIndex !== opening || !this.pick) return;
    // Set for a null reply too, which then counts as an empty role list.
    this.isInitRoleData = true;
    // a server may be gone, and its roles with it
    tab.rows = (reply?.content ?? []).flatMap(({ regionId, account }) => {
      const server = this.getServerDataById(regionId);
      return server ? [{ ...server, roleName: account }] : [];
    });
    // If the player has moved to another tab meanwhile, the rows just wait in this one.
    if (tab === this.curTitleItem) this.showRows(tab);
  }

  getServerDataById(id: number): ServerEntry | undefined {
    return this.serverListData.find((server) => server.id === id);
  }

  private onNameSelected(id: number): void {
    const server = this.getServerDataById(id);
    // Has to come before Release, because OnRelease drops the callback. Role rows carry their
    // server's id, so they lead to the plain server entry.
    if (server) this.pick?.(server);
    this.Release();
  }

  override OnRelease(): void {
    this.pick = null;
    this.curTitleItem = undefined;
    super.OnRelease();
  }
}
