import { parseReward } from "./rewards";
import { byId, type Row, type Tables } from "./sheet";
import { range, type Source } from "./source";

const GREAT = 5;

/** The calendar of each month, out of the same 25 days: the small ones change places, the great ones keep theirs. */
function calendar({ material }: Source): Row[] {
  const days = material("sign_in_days");
  const small = days.filter((_, place) => (place + 1) % GREAT);
  return range(1, 12).flatMap((month) =>
    days.map((day, place): Row => {
      const isGreat = (place + 1) % GREAT === 0;
      const { vipLevel = 0, reward } = isGreat
        ? day
        : small[(place - Math.floor(place / GREAT) + 4 * (month - 1)) % small.length];
      const [type, Item_id, Item_num] = parseReward(String(reward));
      return { id: 100 * month + place + 1, month, type, Item_id, Item_num, vipLevel };
    }),
  );
}

export const welfareTables = (source: Source): Tables => ({ month_sign_data: byId(calendar(source)) });
