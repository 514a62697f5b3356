/*
 * Turns the raw fields of a mail into what the player reads, and orders mails by date. Both date
 * formats rest on the same parts, and mailRuns is handed one of them, so the caller decides how a
 * date inside the text looks.
 */
import type { TextRun } from "#engine";
import { HTMLParser, Strings } from "#framework";
import { CfgHead, type MailData, type ParamUnit } from "#protocol";
import { Game, text } from "#runtime";

enum Param {
  Time = 2,
  Boss = 3,
  Recharge = 5,
}

type Written = (seconds: string) => string;

function dateParts(seconds: string): number[] | undefined {
  // An empty, zero or non-numeric time counts as no date, and the formats then give an empty
  // string.
  if (!Number(seconds)) return undefined;
  const date = new Date(Number(seconds) * 1000);
  return [date.getFullYear(), date.getMonth() + 1, date.getDate(), date.getHours()];
}

/** "2027年1月2日9时" on the device's clock; nothing for a mail without a date. */
export const rowDate: Written = (seconds) =>
  (dateParts(seconds) ?? []).map((part, i) => part + text(`mail.${["nian", "yue", "ri", "shi"][i]}`)).join("");

export const letterDate: Written = (seconds) => {
  const [year, ...rest] = dateParts(seconds) ?? [];
  return year ? year + text("mail.nianyueri", ...rest) : "";
};

/** What a mail of the system says: its parameters stand where "|" cuts the text. */
export function mailRuns({ content, paramlist }: MailData, date: Written): TextRun[] | null {
  const value = ({ type, param }: ParamUnit) => {
    if (type === Param.Time) return date(param);
    if (type === Param.Boss) return Game.ConfigData.getValue(CfgHead.guild_world_boss, Number(param))?.Name_l ?? "";
    if (type === Param.Recharge) return Game.ConfigData.getValue(CfgHead.recharge_data, Number(param))?.name_l ?? "";
    // Other parameters are escaped, so that "<i>" in a name is shown as written and not parsed as
    // markup.
    return Strings.escapeText(param);
  };
  // Piece i follows parameter i - 1: "a|b|c" puts the first parameter before "b" and the second
  // before "c". Without parameters the text is not cut, and a "|" in it stays visible.
  const pieces = paramlist.length ? content.split("|") : [content];
  const filled = pieces.map((piece, i) => (i && paramlist[i - 1] ? value(paramlist[i - 1]) : "") + piece);
  return HTMLParser.parse(filled.join(""));
}

/** The newest first. */
export const byDate = (mails: readonly MailData[]): MailData[] =>
  [...mails].sort((a, b) => Number(b.createtime) - Number(a.createtime) || 0);
