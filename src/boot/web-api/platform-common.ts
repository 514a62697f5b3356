import { registerClass } from "#engine";
import { onPause, onResume, setScreenOn } from "./foreground";
import { cdkey } from "./gift-code";
import { notice, regionList, rolelist } from "./lists";
import { log, loss_before_guide } from "./marks";
import { getPlatformData } from "./package-data";
import { chatMarluxCheck, openService } from "./publisher";
import { send } from "./reply";
import { checkPrivilege, initVersion } from "./version";

/** The client of the login web server and its sister services, as the rooms below ask for it by name. */
const operations = {
  send,
  checkPrivilege,
  initVersion,
  regionList,
  rolelist,
  notice,
  cdkey,
  getPlatformData,
  loss_before_guide,
  log,
  openService,
  chatMarluxCheck,
  setScreenOn,
  onPause,
  onResume,
};

registerClass("PlatformCommon", Object.assign(class {}, operations));

declare module "#engine/registry" {
  interface ClassTypes {
    PlatformCommon: typeof operations;
  }
}
