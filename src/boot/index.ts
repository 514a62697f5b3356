import "./editions/sdk-support";
import "./login/login-marlux";
import "./login/notice-panel";
import "./login/prologue-panel";
import "./login/server-select-panel";
import "./login/video-ui";
import "./web-api/platform-common";

export { Main, type MainOptions } from "./main";
