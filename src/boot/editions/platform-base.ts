/*
 * Gives every edition its default behaviour, made for a browser tab. Requests to the web server
 * are handed on to functions that take the edition itself as their argument and so see its current
 * addresses and account. What a browser lacks, such as packaged files or a publisher's payment,
 * does nothing or gives null until a subclass overrides it.
 */
import { audio, Controller, type HttpRequestItem, PlatformType } from "#framework";
import { GameMessage } from "#runtime";
import { settings } from "../settings";
import { cdkey } from "../web-api/gift-code";
import { notice, regionList, rolelist } from "../web-api/lists";
import { log } from "../web-api/marks";
import type { LoginTicket } from "../web-api/replies";
import type { WebReply } from "../web-api/reply";
import { initVersion } from "../web-api/version";
import type { Edition } from "./edition";

/** What all editions share: the web server's lists, and rest while nobody looks. */
export class PlatformBase implements Edition {
  readonly platformType: PlatformType = PlatformType.Browser;
  activeUrl = "";
  payUrl = "";
  url = "";
  cdns = "";
  openid = "";
  openkey = "";
  channel = "";
  uid = "";
  region = 0;
  copyright = settings.copyright;
  qqInfo = "";
  questionnaires = settings.questionnaires;
  osType = "web";
  cacheData: Edition["cacheData"] = {};

  constructor() {
    // Runs before the fields of a subclass are initialised, so an override may register listeners
    // here but must not yet read such fields.
    this.followForeground();
  }

  protected followForeground(): void {
    // Outside a page there is no document and nothing is registered. The methods are looked up
    // when the event comes, so a subclass's onPause and onResume are the ones called.
    globalThis.document?.addEventListener("visibilitychange", () => {
      if (document.hidden) this.onPause();
      else this.onResume();
    });
  }

  protected onPause(): void {
    Controller.SendName(GameMessage.MinimizationEvent);
    audio.pause(audio.AudioEnum.music);
    audio.pause(audio.AudioEnum.effect);
    console.log("TAMSK onPause");
  }

  protected onResume(): void {
    Controller.SendName(GameMessage.MaximizationEvent);
    audio.resume();
    console.log("TAMSK onResume");
  }

  initUserInfo(_text: string): Promise<unknown> {
    return initVersion(this);
  }

  initFileCacheList(done: () => void): void {
    // There is no list to wait for, so the callback runs before this method returns.
    done();
  }

  getFile(_item: HttpRequestItem): unknown {
    return null;
  }

  saveFile(_item: HttpRequestItem): unknown {
    return null;
  }

  /**
   * Inside these arrows the bare names are the imported functions. As instance fields they keep
   * their edition when passed around detached, but they also hide a method of the same name in a
   * subclass: an override has to be a field too.
   */
  regionList = () => regionList(this);
  rolelist = () => rolelist(this);
  notice = () => notice(this);
  cdkey = (code: string) => cdkey(this, code);

  async verify(_login: string | number): Promise<WebReply<LoginTicket> | null> {
    return null;
  }

  log(text: string): void {
    log(this, text);
  }

  pay(_rechargeId: string, _count: number, _amount: number, _channelId: string): unknown {
    return undefined;
  }

  shareMessage(_done: (result?: unknown) => void, _owner?: unknown, _kind = 0): void {}
  addShortcut(_done: (result?: unknown) => void, _owner?: unknown): void {}
  openHelp(_address?: string): void {}
  setLogOut(): void {}
  setUserCloudStorage(_key: string, _value: string): void {}
}
