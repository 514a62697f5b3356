import { Config } from "#framework";
import { directLogin } from "#runtime";

/** What every game in its country shows. */
export const ADVICE =
  "抵制不良游戏，拒绝盗版游戏。 注意自我保护，谨防受骗上当。\n适度游戏益脑，沉迷游戏伤身。 合理安排时间，享受健康生活。";

/**
 * What differs between deployments. A page that serves the game sets its own values before the code runs:
 * `gameSettings = { webServer: "https://login.example/" }`.
 */
export const settings = {
  /** Hosts on which a development build runs the web edition; on all others it logs in directly. */
  webHosts: ["web.localhost"],
  /** Base address of the web edition's login web server, with its "/" at the end; the page's own host by default. */
  webServer: "/",
  webPackage: "web.lantern.tales",
  /** Page of the customer service that the web edition opens; without one nothing opens. */
  webCustomerService: "",
  /** Global name of the constructor of the publisher's page SDK. */
  pageSdk: "PublisherPageSdk",

  /** The game's id in the messaging app, and its name in that app's payment program. */
  miniGameId: "",
  miniGameName: "Quillora",

  /** How editions without a publisher log in on the game server: `{ accountPrefix, code }`. */
  directLogin,
  /** Host of the server on which the app's review edition plays. */
  reviewServer: "",
  /** Resource hosts with this word in their name serve apps under review; the launcher reads it, too. */
  reviewHost: "iosreview",

  /** The publisher's native plugin in an app without a resource key; the launcher reads it, too. */
  pluginService: "Norvik",
  /** Of the apps' attribution events, each by its key: `{ start_game: "abc123" }`. */
  attributionTokens: {} as Record<string, string>,
  /** Package ids of apps for other shops, and their editions: `{ "com.shop.game": "PlatformAndroidMarlux" }`. */
  packages: {} as Record<string, string>,

  /** The publisher's numbers for the ways to the players. The apps' stand in `gameWebServer`. */
  webChannel: "500014",
  miniGameChannel: "500018",

  /** Shown at the foot of the login screen. */
  copyright: ADVICE,
  /** The players' community group. */
  communityGroup: "",

  /** The publisher's chat filter and customer service; without an address there is none. */
  chatFilter: "",
  chatFilterKey: "",
  chatFilterGame: "porvi",
  customerService: "",
  customerServiceGame: "",

  /** Pages with questions to the players, one for each edition of the growth tasks. */
  questionnaires: [] as string[],
};

Object.assign(settings, Config.GetQueryString("gameSettings"));
Object.assign(directLogin, settings.directLogin);
