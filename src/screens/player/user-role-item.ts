/*
 * Draws one place of a suit carousel, either as an animated model or as a still picture. show
 * decides which, and swaps models by fading out the old one while the new one loads. bonesSpirits
 * holds the present model alone; older ones live on in roleGroup until their fade ends.
 */
import { registered } from "#engine";
import { Component, DragonBones, skinned } from "#framework";
import type { User } from "#rules";

/** A suit on the carousel: a living figure in the middle, a card at the sides. */
@registered("game.ui.user.UserRoleItem")
export class UserRoleItem extends skinned(Component, "ui_user_role_item") {
  private bonesSpirits: DragonBones | null = null;

  show({ config, halfLengthPhoto, active }: User.OwnRoleData, isCentre: boolean): void {
    for (const part of [this.bgImg1, this.bgImg2, this.modelImg]) part.visible = !isCentre;
    this.modelImg.source = halfLengthPhoto ?? null;
    this.waitGet1.visible = isCentre && !active;
    this.waitGet2.visible = !isCentre && !active;

    const model = isCentre ? config?.SpiritsModel : undefined;
    // At the sides model is undefined, which equals the missing resName when nothing is loaded, so
    // nothing happens. In the middle, the same name keeps the running model instead of loading it
    // again.
    if (model === this.bonesSpirits?.resName) return;
    this.fadeModel();
    if (model) this.loadModel(model);
  }

  private loadModel(name: string): void {
    const model = this.roleGroup.addChild(new DragonBones());
    // Set before loading ends, so that fadeModel can find a model that is still on its way.
    this.bonesSpirits = model;
    model.alpha = 0;
    model.Load(name, 1, () => {
      model.play("standby", 0);
      this.tween(model).to({ alpha: 1 }, 200);
    });
  }

  private fadeModel(): void {
    const model = this.bonesSpirits;
    // Cleared at once and not after the fade, because show may store the next model right away.
    this.bonesSpirits = null;
    if (!model) return;
    // The override stops a fade-in that may still be running on the same model.
    this.tween(model, { override: true })
      .to({ alpha: 0 }, 200)
      .call(() => model.Release());
  }

  override Release(): void {
    super.Release();
    this.bonesSpirits = null;
    // Models still fading are no longer in bonesSpirits, so the children are released instead. The
    // cast needs roleGroup to hold nothing but DragonBones.
    for (const model of this.roleGroup.removeChildren()) (model as DragonBones).Release();
  }
}
