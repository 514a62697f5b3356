/*
 * Checks a name on the client, asks the player to confirm the price and only then sends it.
 * Proposals from the dice take a separate path: `rollName` uses up a stored batch and asks for
 * another when it is empty, and `answered` stores that batch and rolls again. Both kinds of
 * request get the same message back, so its type decides what happens.
 */
import { registered } from "#engine";
import { Strings, skinned } from "#framework";
import { type DseSetRole, MsgHead } from "#protocol";
import { LONGEST_NAME, PlayerRefusal, RENAME_PRICE, SetRole } from "#protocol/requests/player";
import { User } from "#rules";
import { floatError, GlobalSystem, Purse, refused, send, text } from "#runtime";
import { Dialog } from "#uikit";

/** Gives the player a name: the first time for free. */
@registered("game.ui.user.UserChangeName")
export class UserChangeName extends skinned(Dialog, "ui_user_change_name") {
  /** Proposals that the player hasn't seen yet. */
  private nameList: string[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.inputTxt.maxChars = LONGEST_NAME;
    this.inputTxt.text = "";
    this.costNumber.text = String(RENAME_PRICE);
    this.priceGroup.visible = User.User().info.ifchangename;
    // More than a label: `mayPay` reads this visibility to tell a free name from a paid one.
    this.first.visible = !this.priceGroup.visible;
    this.reason.text = text(this.first.visible ? "user.firstName" : "user.newName");
    this.listen(MsgHead.DseSetRole, this.answered);
    this.onTap(this.diceBtn, this.rollName);
    this.onTap(this.submitBtn, this.submit);
    this.onTap(this.btnCancel, this.Release);
  }

  private rollName(): void {
    const name = this.nameList.shift();
    if (name) this.inputTxt.text = name;
    else send(MsgHead.DceSetRole, { type: SetRole.RandomNames });
  }

  /**
   * Nothing is asked about money until the name itself has passed.
   */
  private async submit(): Promise<void> {
    const name = this.inputTxt.text;
    const refusal = refusalOf(name);
    if (!refused(refusal) && (await this.mayPay())) {
      send(MsgHead.DceSetRole, { type: SetRole.Name, name });
    }
  }

  private mayPay(): Promise<boolean> {
    // A price of 0 still goes through the check, so that the player gets to confirm the free name.
    if (this.first.visible) return GlobalSystem.CostCheck(Purse.Cash, 0, text("user.userFirstChangeName"));
    return GlobalSystem.CostCheck(Purse.Cash, RENAME_PRICE, text("user.userChangeName", RENAME_PRICE));
  }

  private answered({ type, res, namelist }: DseSetRole): void {
    if (type === SetRole.RandomNames && namelist.length) {
      // A copy, because `rollName` takes names out of it. The list is known to hold something
      // here; with an empty one `rollName` would send the next request straight away.
      this.nameList = [...namelist];
      this.rollName();
    } else if (type === SetRole.Name || !type) {
      // a refusal may hold nothing but its code
      floatError(res, MsgHead.DseSetRole, type);
      // Success is told as well, but a refusal keeps the dialog open with the name still in the
      // field.
      if (res === 0) this.Release();
    }
  }
}

/**
 * The first broken rule wins, so a banned word after a leading space is refused for the space.
 * Undefined means that the name may be used.
 */
function refusalOf(name: string): number | undefined {
  if (!name) return PlayerRefusal.NameMissing;
  if (Strings.isTrims(name)) return PlayerRefusal.NoSpaces;
  return GlobalSystem.check(name) ? undefined : PlayerRefusal.UnfitWords;
}
