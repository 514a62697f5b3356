import "./other-player-ui";
import "./notification-settings";
import "./user-cdkey";
import "./user-change-name";
import "./user-main";
import "./user-setup";
import "./user-levelup";
import "./user-vip-levelup";
