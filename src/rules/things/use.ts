import { classByName } from "#engine";
import { CfgHead, type DseUseItem, MsgHead } from "#protocol";
import { BagRefusal, ItemType } from "#protocol/requests/bag";
import { InstituteOpt } from "#protocol/requests/institute";
import { floatError, Game, onMessage, send } from "#runtime";
import { getDropDataList } from "../drop";

/** How many cards of that kind are worth using for the time left: large ones aren't wasted on a rest. */
export function getSpeedCardItemUseNum(itemId: number, seconds: number): number {
  const saved = Game.ConfigData.getValue(CfgHead.item, itemId)?.RandomID;
  if (!saved) return 1;
  return Math.max(1, saved > 300 ? Math.floor(seconds / saved) : Math.ceil(seconds / saved));
}

/** Free uses left of items of that kind; -1 when they aren't counted. */
export function getServerUsePropNum(_type: number, itemId: number): number {
  const type = Game.ConfigData.getValue(CfgHead.item, itemId)?.Type;
  const uses = Game.GameData.getValue(MsgHead.DseUseFreeTimes)?.UseFreeTimeinfo;
  return uses?.findLast((entry) => entry.type === type)?.freetimes ?? -1;
}

/** Shows what a used item has done. */
export function switchDseUseItem({ tid, list }: DseUseItem): void {
  switch (Game.ConfigData.getValue(CfgHead.item, tid)?.Type) {
    case ItemType.SpiritExp:
      break;
    case ItemType.ResearchTime: {
      send(MsgHead.DceInstituteOpt, { type: InstituteOpt.InstituteOptData });
      floatError(0, MsgHead.DseUseItem, ItemType.ResearchTime);
      break;
    }
    default:
      classByName("game.ui.bagSystem.BagManager")?.OpenMultipleRewards(getDropDataList(list));
  }
}

/** A refusal that says nothing but its code: the wheel of pine cones keeps its own to itself. */
function isUnnamedRefusal({ code, msgType }: DseUseItem): boolean {
  const wheel = classByName("game.ui.songGuo.SongGuoPanel");
  return code !== 0 && !msgType && !(wheel && Game.Module.Get(wheel).onStage);
}

onMessage(MsgHead.DseUseItem, (_id, reply) => {
  // others belong to the feature that has used the item
  if (reply.msgType !== 1 && !isUnnamedRefusal(reply)) return;
  if (reply.code === 0) {
    switchDseUseItem(reply);
    return;
  }
  const item = Game.ConfigData.getValue(CfgHead.item, reply.tid);
  floatError(
    reply.code,
    MsgHead.DseUseItem,
    item?.Type,
    reply.code === BagRefusal.NotEnough && item ? [item.Name_l] : undefined,
  );
});
