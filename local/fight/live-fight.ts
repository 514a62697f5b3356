import type { DceBattleOpt, DseBattleOpt, MessageFields } from "#protocol";
import { BattleOpt } from "#protocol/requests/battle";
import { Refusal } from "#protocol/requests/common";
import { attempt } from "../game/refusal";
import type { Challenge, Outcome } from "./challenges";
import type { Fight } from "./fight";
import { type FightRecord, type Leader, recordOfFight } from "./record";

const BEST_GRADE = 5;

/** A fight that its player follows action by action. Who leaves it before its end gains and pays nothing. */
export class LiveFight {
  /** The fighter whose cast was left to the player. */
  private asked = "";
  private outcome?: Outcome;

  constructor(
    private readonly fight: Fight,
    private readonly challenge: Challenge,
    private readonly leader: Leader,
    private readonly name: { battleid: string; battletype: number },
  ) {}

  get id(): string {
    return this.name.battleid;
  }

  record(isauto = true): FightRecord {
    return recordOfFight(this.fight, this.leader, this.challenge.leader, { ...this.name, isauto });
  }

  answer(request: DceBattleOpt, isAuto: boolean): MessageFields<DseBattleOpt> {
    const { opt_type } = request;
    if (opt_type === BattleOpt.Start) return {};
    if (opt_type === BattleOpt.Skip) return this.finish();
    return opt_type === BattleOpt.Next ? this.next(request, isAuto) : { res: Refusal.Invalid };
  }

  /** Fights the rest at once. */
  finish() {
    this.fight.finish();
    return this.end();
  }

  private next({ id, param, transparam }: DceBattleOpt, isAuto: boolean): MessageFields<DseBattleOpt> {
    const { fight } = this;
    if (fight.isOver) return { ...this.end(), isover: true, action: fight.actions.slice(-1) };
    const caster = fight.caster?.id;
    if (caster && !isAuto && this.asked !== caster) {
      this.asked = caster;
      return { opt_type: BattleOpt.FuryDue, id: caster };
    }
    this.asked = "";
    const isTimed = transparam === 1 && id === caster;
    fight.act(isTimed ? Math.min(BEST_GRADE, Math.max(1, param)) : undefined);
    return { action: fight.actions.slice(-1), transparam: isTimed ? 1 : 0 };
  }

  /** The fight is settled the first time; whoever asks again hears the same. */
  private end() {
    if (!this.outcome) {
      this.outcome = {};
      // who has spent the price meanwhile gets nothing for the fight
      attempt(() => {
        this.outcome = this.challenge.settle?.(this.fight);
      });
    }
    return { battleinfo: this.record(), BattleSettle: {}, ...this.outcome };
  }
}
