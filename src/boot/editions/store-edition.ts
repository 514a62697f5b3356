import { busySpinner, Config, callShell, Dates } from "#framework";
import { MsgHead } from "#protocol";
import { User } from "#rules";
import { Game } from "#runtime";
import { FloatUI } from "#uikit";
import { leaveAccount } from "../login/login-common";
import { settings } from "../settings";
import { findOffer, type Offer, type SignedOrder, signOrder } from "../web-api/payment";
import type { WebReply } from "../web-api/reply";
import { shared } from "../web-api/shared";
import { communityLine } from "./community";
import { PlatformRuntimeBase } from "./platform-runtime-base";

/** The publisher's native plugin: the name of its service, and those of its actions. */
export interface Plugin {
  name: string;
  login: string;
  logout: string;
  pay: string;
  report: string;
  watchLogout: string;
}

export const PLUGIN: Plugin = {
  name: settings.pluginService,
  login: "login",
  logout: "logout",
  pay: "pay",
  report: "report",
  watchLogout: "listenLogout",
};

/** The login web server, as the launcher's page names it. */
const webServer = () => Config.GetQueryString("gameWebServer") as { host: string; channel: string };

const showError = (message: string) => FloatUI.Ins.addErrorText(message);
const stopSpinner = () => busySpinner()?.stopLoading();

/** The apps of the publisher's platform: login, payment and reports go through its native plugin. */
export abstract class StoreEdition extends PlatformRuntimeBase {
  override channel = webServer().channel;
  override qqInfo = communityLine();
  readonly currPkg: Plugin = PLUGIN;
  /** While an order is signed, and for a moment after it: a second tap would order twice. */
  lockPay = false;

  /** Pause before the next try after a login that the publisher's SDK refused. */
  protected abstract readonly loginRetry: number;
  protected abstract readonly signPath: string;

  constructor() {
    super();
    shared.webUrl = webServer().host;
    callShell(({ model }) => Object.assign(this, { deviceModel: model }), null, "Device", "getDeviceInfo", []);
    stopSpinner();
  }

  /** Keeps what the publisher's login has brought; answers why that isn't an account after all, if only with "". */
  protected abstract takeAccount(first: string, second: string): Promise<string | null>;

  protected call(
    action: Exclude<keyof Plugin, "name">,
    args: unknown[],
    done = (_answer: string) => {},
    fail = showError,
  ) {
    callShell(done, fail, this.currPkg.name, this.currPkg[action], args);
  }

  setLogin(done: (result: string | null) => void, owner?: unknown): void {
    const tryAgain = (message: string) => {
      if (message) showError(message);
      setTimeout(() => this.setLogin(done, owner), this.loginRetry);
    };
    const accept = async (result: string | null) => {
      const [first, second = ""] = (result ?? "").split("|");
      // nobody: whoever waits asks again
      if (!first || first === "0") return done.call(owner, null);
      const refusal = await this.takeAccount(first, second);
      this.lockPay = false;
      if (refusal === null) done.call(owner, result);
      else tryAgain(refusal);
    };
    this.call("login", [String(Dates.GetServerTime())], accept, tryAgain);
  }

  override setLogOut(): void {
    this.call("logout", [], leaveAccount);
  }

  addLogoutListener(): void {
    this.call("watchLogout", [], leaveAccount);
  }

  protected refuse(path: string, { code, msg }: WebReply): never {
    this.gameExitAndLoginOut(msg);
    throw new Error(`${path}: ${code}`);
  }

  override async pay(id: string): Promise<boolean> {
    const offer = this.lockPay ? undefined : findOffer(id);
    if (!offer) return false;
    this.lockPay = true;
    busySpinner()?.playLoading();
    const order = await signOrder(this, offer, this.signPath);
    if (order) {
      this.call("pay", this.orderValues(id, offer, order), stopSpinner, stopSpinner);
      setTimeout(stopSpinner, 1500);
    } else stopSpinner();
    setTimeout(() => {
      this.lockPay = false;
    }, 2000);
    return !!order;
  }

  /** In the order in which the plugin takes them. */
  protected orderValues(id: string, { name_l, amount, number }: Offer, { billno, time, sign }: SignedOrder): unknown[] {
    const role = Game.GameData.getValue(MsgHead.DseUserInfo)?.info?.name;
    const ratio = Math.floor(number / amount);
    return [billno, id, name_l, amount, ratio, User.ServerID, User.ServerName, this.uid, role, time, sign];
  }

  report(moment: number): void {
    const reported = () => console.log("REPORT SUCCEED");
    this.call("report", [moment, User.ServerID, User.ServerName, ...this.roleValues()], reported, () => {});
  }

  protected roleValues(): unknown[] {
    return [];
  }
}
