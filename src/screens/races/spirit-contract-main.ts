/*
 * Shows an event in which the player signs a contract with a spirit and then fulfils tasks. All
 * actions go out through one message with a type, and answered redraws buttons, oath and task list
 * from each reply. taskOf joins the server's state of a task with its table row, the player's
 * level and the contract. Signing alone asks first, since it costs currency.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseSpiritContractChallenge, type GrowUpInfo, MsgHead, type TableRow } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { EventGroup, SpiritContract } from "#protocol/requests/events";
import { Activity, ActivityRegistry, Drop, Spirits, User } from "#rules";
import { floatText, Game, openPanel, refused, send, text } from "#runtime";
import { CommonTop, EffectPlayer, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { goTo } from "../go-to";
import { paysIn } from "../questions";
import { TASK_STATES } from "../reward-row";

/**
 * The contract moves from UNSIGNED through SIGNED to RECEIVED, as the server tells it; UNSIGNED
 * must stay 0, because taskOf tests the number for truth.
 */
const UNSIGNED = 0;
const SIGNED = 1;
const RECEIVED = 2;

/**
 * A task ready to draw: done is the progress out of row.times, and gift is the one for the running
 * edition.
 */
interface Task {
  row: TableRow<"spirit_contract_challenge">;
  state: "unsigned" | "locked" | "go" | "claim" | "claimed";
  done: number;
  gift: number;
}

/** One spirit, its contract, and tasks that bring its pieces. */
@registered("game.ui.activity.SpiritContractMain")
export class SpiritContractMain extends skinned(FullPanel, "ui_spirit_contract_main") {
  /**
   * Opens a tab from code. It is set in OnLoad before the state is asked for, as answered calls
   * it.
   */
  private choose!: (tab: number) => void;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.SPIRIT_CONTRACT);
    endWithEvent(this, EventGroup.SpiritContract);
    this.shine.play();
    const { start, end, param = [] } = ActivityRegistry.getActivityData(1, EventGroup.SpiritContract);
    // The third entry of the event's param is the spirit; picture, name, rating and details all
    // follow from it.
    const spirit = Number(param[2]);
    const { data, evaluateImg, curQuality } = Spirits.getSpiritConfigData(spirit);
    this.time.text = Activity.getActivityTimeStr(start, end);
    this.spiritImg.source = `assets/spirits/half/half_${spirit}.png`;
    this.nameTxt.runs = Spirits.getSpiritCompoundName(data?.Name_l ?? "", 0, curQuality);
    this.spirits_evaluateImg.source = evaluateImg;
    new EffectPlayer(this, this.dbGroup, "ui_spirit_contract").playLoop("normal");
    new EffectPlayer(this, this.hand, "ui_effect_newguide_strongtips").playLoop("loop");
    this.dbGroup.visible = false;
    // it may be signed already
    this.signedBtn1.visible = this.receiveBtn1.visible = this.receiveGroup.visible = false;
    this.onTap(this.spiritImg, () =>
      openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", { panelType: [0], data: [spirit, 0] }),
    );
    this.onTap(this.signedBtn1, this.sign);
    this.onTap(this.receiveBtn1, () => this.ask(SpiritContract.Receive));
    this.listRows(this.itemGroup, TaskRow, { btnAct: this.act });
    this.choose = this.tabButtons([this.tab_0, this.tab_1], this.showTab);
    this.listen(MsgHead.DseSpiritContractChallenge, this.answered);
    send(MsgHead.DceSpiritContractChallenge, { type: SpiritContract.State });
  }

  private showTab(tab: number): void {
    this.signedGroup.visible = tab === 0;
    this.challengeGroup.visible = tab === 1;
    // The tasks may have moved on since the last reply, so opening their tab asks for them again.
    if (tab === 1) send(MsgHead.DceSpiritContractChallenge, { type: SpiritContract.Refresh });
  }

  private answered({ res, type, contract, rewardlist, droplist }: DseSpiritContractChallenge): void {
    // A refusal changes nothing on the panel, neither buttons nor tasks.
    if (refused(res, MsgHead.DseSpiritContractChallenge, type)) return;
    this.signedBtn1.visible = contract === UNSIGNED;
    this.receiveBtn1.visible = contract === SIGNED;
    this.receiveGroup.visible = contract === RECEIVED;
    this.dbGroup.visible = contract !== UNSIGNED;
    this.oath.text = text(contract === UNSIGNED ? "activity.oathOpen" : "activity.oathSigned");
    const tasks = rewardlist.flatMap((task) => taskOf(task, contract));
    const order = (...states: Task["state"][]) => tasks.filter(({ state }) => states.includes(state));
    // Claimable tasks lead and claimed ones close the list; those between keep the server's order.
    // Tasks 4 (claimed), 2 and 3 (unfinished) and 1 (claimable) come out as 1, 2, 3, 4.
    this.itemGroup.items = [...order("claim"), ...order("go", "locked", "unsigned"), ...order("claimed")];
    // Refresh and Claim come from the task tab and must not choose. With a signed contract the
    // choice is tab 0, so the answer to opening tab 1 would throw the player straight back.
    if (type !== SpiritContract.Refresh && type !== SpiritContract.Claim) this.choose(contract === RECEIVED ? 1 : 0);
    if (type === SpiritContract.Sign) floatText(text("activity.spiritContract_3"));
    showGained(droplist);
  }

  private async sign(): Promise<void> {
    // The price is read from the button's label; a label that is not a number above 0 asks and
    // sends nothing.
    const price = Number(this.signedBtn1.label);
    if (price > 0 && (await paysIn(this, price, text("activity.spiritContract_2", price))))
      this.ask(SpiritContract.Sign);
  }

  /**
   * A claim keeps the panel open for its answer; for another state the player is led to where the
   * task is done, and the panel closes.
   */
  private act({ row, state }: Task): void {
    if (state === "claim") this.ask(SpiritContract.Claim, row.id);
    else {
      goTo(row.jump);
      this.Release();
    }
  }

  private ask(type: SpiritContract, param?: number): void {
    send(MsgHead.DceSpiritContractChallenge, { type, param });
  }
}

function taskOf({ taskid, state, param }: GrowUpInfo, contract: number): Task[] {
  const row = Game.ConfigData.getValue(CfgHead.spirit_contract_challenge, taskid);
  if (!row) return [];
  // Editions count from 1 and reawardid from 0, so edition 2 takes reawardid[1].
  const edition = ActivityRegistry.getActivityType(ActivityRegistry.getActivityData(1, EventGroup.SpiritContract).id);
  const isOpen = User.User().info.level >= row.level;
  // A state other than 0 is shown as it is, even without a contract. For state 0, a contract and a
  // sufficient level give the first of TASK_STATES, a contract alone gives "locked", and no
  // contract gives "unsigned".
  const shown = state || (contract && isOpen) ? TASK_STATES[state] : contract ? "locked" : "unsigned";
  // A task that is Done shows its full count, such as 5/5, whatever param says.
  return [{ row, state: shown, done: state === TaskState.Done ? row.times : param, gift: row.reawardid[edition - 1] }];
}

class TaskRow extends skinned(ItemRenderer<Task>, "ui_spirit_contract_item") {
  override dataChanged(): void {
    const { row, state, done, gift } = this.data;
    this.state = state;
    this.task_remarks2.text = row.remarks_l;
    this.task_remarks1.text = `${done}/${row.times}`;
    // The level is named only when it is what holds the task back.
    if (state === "locked") this.hint.text = text("activity.contractOpen", row.level);
    const [drop] = Drop.getGiftPorp(gift);
    if (drop) this.itemIcon.SetData(drop);
  }
}
