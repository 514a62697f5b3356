import { reportFailure } from "#engine";
import { type BattleAction, type BattleInfo, type BattleOneUnit, CfgHead } from "#protocol";
import { Game } from "#runtime";
import { fall } from "./acts/fall";
import { play } from "./acts/index";
import type { Field } from "./field";
import { fightersOf } from "./figures";
import { planAction } from "./plan";

const { ConfigData } = Game;
const NORMAL_SKILL = 1;
const FURY_SKILL = 3;
/** Rounds that are shown in their own time; each later one is faster, up to a little over twice. */
const CALM_ROUNDS = 1;
const HURRY = 0.25;
const MOST_HURRY = 1.2;
/** A step that takes longer has gone wrong: the fight goes on without it. */
const LONGEST_STEP = 6000;

const isEmpty = (side: BattleOneUnit[]) => side.length > 0 && side.every(({ hp }) => hp <= 0);
/** After it one side has nobody left. */
const isDeciding = ({ allspiritslist: all }: BattleAction) => isEmpty(all.slice(0, 5)) || isEmpty(all.slice(5));

/** The longer a fight takes, the faster it goes; what decides it has all the time. */
export const paceOf = (action: BattleAction): number =>
  isDeciding(action) ? 1 : 1 + Math.min(MOST_HURRY, Math.max(0, action.nowround - CALM_ROUNDS) * HURRY);

/** Shows one action of a fight after the other. */
export class ActionShow {
  /** `lines`: in turn a round and the dialogue that is said in it. */
  constructor(
    private readonly field: Field,
    private readonly info: BattleInfo | null,
    private readonly lines: number[],
  ) {}

  /** `before`: the action before it. `isUnattended`: nobody times the player's casts. */
  async show(action: BattleAction, before: BattleAction | undefined, isUnattended: boolean): Promise<void> {
    const { field } = this;
    field.hud.showRound(action.nowround, this.info?.maxround ?? 0);
    field.hud.showControls();
    for (const unit of field.units) {
      unit.target = action.targetlist.findLast(({ id }) => id === unit.Id) ?? null;
      unit.isFalling = action.deadspiritslist.some(({ id }) => id === unit.Id);
      unit.record = action.allspiritslist.find(({ id }) => id === unit.Id && id !== "0") ?? null;
      // who takes part stands there before the first blow
      const isInvolved = unit.Id === action.attackid || !!unit.target;
      if (unit.isOwn && unit.isStanding) isInvolved ? unit.stepOut(field.time) : unit.stepBack(field.time);
    }
    field.isDeciding = isDeciding(action);
    const skill = ConfigData.getValue(CfgHead.skill_data, action.skillid);
    if (skill?.SkillType === FURY_SKILL) field.unit(action.attackid)?.face?.spendFury();
    // great skills are seen to their end
    if (skill) field.hud.touchChildren = skill.SkillType === NORMAL_SKILL;
    for (const step of this.plan(action, before, isUnattended)) await this.showStep(step);
    this.refresh();
    if (isDeciding(action)) await Promise.all(field.units.map(({ fallen }) => fallen));
  }

  private plan(action: BattleAction, before: BattleAction | undefined, isUnattended: boolean) {
    const { field, info } = this;
    return planAction(action, {
      isCalm: field.isCalm,
      isUnattended,
      isDeciding: isDeciding(action),
      slotOf: (id) => field.unit(id)?.slot,
      skill: (id) => ConfigData.getValue(CfgHead.skill_data, id),
      isNamedEvent: (event) => !!ConfigData.getValue(CfgHead.buff_battle_event, event)?.showName,
      lines: this.takeLines(action.nowround),
      reserve: (slot, index) => (slot < 5 ? info?.attackTac : info?.defendTac)?.reserverspiritslist[index],
      wasAlive: (slot) => (before?.allspiritslist[slot]?.hp ?? 0) > 0,
    });
  }

  /** The lines that are said in this round, once. */
  private takeLines(round: number) {
    if (this.lines[0] !== round) return [];
    const [, group] = this.lines.splice(0, 2);
    return ConfigData.getTableArray(CfgHead.first_battle_dialog).filter(({ DialogGroup }) => DialogGroup === group);
  }

  private async showStep(step: ReturnType<typeof planAction>[number]): Promise<void> {
    let isOver = false;
    const patience = LONGEST_STEP + ("ms" in step ? step.ms : 0);
    const givenUp = this.field.time.wait(patience).then(() => {
      if (!isOver) console.warn(`battle: "${step.do}" doesn't end`);
    });
    try {
      await Promise.race([play(step, this.field), givenUp]);
    } catch (error) {
      reportFailure(error);
    }
    isOver = true;
  }

  /** The server's record has the last word on everybody. */
  private refresh(): void {
    for (const unit of this.field.standing) {
      const { record } = unit;
      if (!record && !unit.isFalling) continue;
      if (!record || record.hp <= 0) {
        fall(this.field, unit);
        continue;
      }
      unit.setHp(record.hp, record.maxhp);
      unit.setFury(record.furypoint);
      unit.refreshBuffs();
    }
    this.field.showEdges();
  }

  /** Who stands where in the end, also after a fight that was skipped. */
  showFinal({ allspiritslist }: BattleAction): void {
    const { field } = this;
    const fighters = fightersOf(this.info);
    allspiritslist.forEach((record, slot) => {
      const unit = field.units[slot];
      const fighter = record.id !== unit.Id && fighters.find(({ id }) => id === record.id);
      if (fighter) field.enter(fighter, slot);
      unit.record = record;
    });
    field.arrange();
    this.refresh();
  }
}
