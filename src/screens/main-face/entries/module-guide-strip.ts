import type { Image, Label } from "#engine";
import { registered } from "#engine";
import { CfgHead, type DseModuleGuide, type ModuleGuideTask, MsgHead } from "#protocol";
import { Drop } from "#rules";
import { floatError, floatText, Game, type PanelPath, Protobuf, send, text } from "#runtime";
