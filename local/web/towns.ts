import { kept, type Player } from "../game/player";
import type { World } from "../game/world";
import { recordOf } from "../own/record";

/** An entry of the server list. */
interface Town {
  id: number;
  name: string;
  /** 0 open and offered to new accounts, 1 open, 2 closed. */
  hot: number;
}

const FIRST: Town = { id: 1, name: "灵灯镇", hot: 0 };
const words = ["听雨", "望月", "采莲", "眠鹤", "拾星", "藏雪", "问茶", "扫叶", "归帆", "煮酒", "栖云", "数萤"];
const kinds = ["巷", "桥", "渡", "坊", "亭", "湾", "坡", "集", "里"];

/** More than fit on one page. All are this one server, but an account has a role of its own in each. */
export const towns: Town[] = [
  FIRST,
  ...kinds
    .flatMap((kind) => words.map((word) => word + kind))
    .map((name, i) => ({ id: i + 2, name, hot: i % 9 ? 1 : 2 })),
];

const visitOf = kept("visit", () => ({ at: 0 }));

const accountIn = ({ id, name }: Town, account: string) => (id === FIRST.id ? account : `${account}·${name}`);

/** The account's player in that town, who begins with the first visit. */
export function visit(world: World, account: string, id: number): Player {
  const name = accountIn(towns.find((town) => town.id === id) ?? FIRST, account);
  const isNew = !world.find(name);
  const player = world.byAccount(name);
  if (isNew) recordOf(player).name = account;
  visitOf(player).at = Date.now();
  world.keep(player);
  return player;
}

/** Where the account has played, the last town first. */
export function roles(world: World, account: string): { town: Town; player: Player }[] {
  return towns
    .flatMap((town) => {
      const player = world.find(accountIn(town, account));
      return player ? { town, player } : [];
    })
    .sort((a, b) => visitOf(b.player).at - visitOf(a.player).at);
}
