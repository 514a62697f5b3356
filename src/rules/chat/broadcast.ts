import { Strings } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { getSpiritNameColor } from "../quality-color";

/** The text of a broadcast. Parameters that its row explains are put into words; names in them stay what they are. */
export function broadcastText(row: TableRow<"broadcast">, params: readonly string[]): string {
  const safe = params.map(Strings.escapeText);
  return row.Inputs?.length ? formatBroadcastMsg(row, safe) : Strings.Format(row.content_l, safe);
}

export function formatBroadcastMsg(
  { Inputs = [], Explains = [], content_l }: TableRow<"broadcast">,
  params: string[],
): string {
  const words = Inputs.map((input, place) =>
    place in Explains && input in params ? explainBroadcastWords(params[input], Explains[place]) : input,
  );
  return Strings.Format(content_l, words).replace("+0", "");
}

/** A word as its row of `broadcast_explain` reads it: as it is, or as the id of a row in another table. */
export function explainBroadcastWords(word: string, explainId: number): string {
  const explain = Game.ConfigData.getValue(CfgHead.broadcast_explain, explainId);
  if (!explain) return word;
  const value = explain.Explain ? lookUp(explain.Explain, word) : word;
  return String(explain.Result) === "2" ? String(getSpiritNameColor(Number(value))) : value;
}

function lookUp(path: string, id: string): string {
  const [name, column, field] = path.split(".");
  const value = Game.ConfigData.getValue({ name }, Number.parseInt(id, 10))?.[column];
  return String((field && typeof value === "object" ? value?.[field] : value) ?? "");
}
