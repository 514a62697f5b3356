import { Controller, LocalStorage, type Notification, type Scene, Scenes } from "#framework";
import { MainScene } from "#runtime";

/** The shops' "don't ask again" holds until the player comes home. */
Controller.Add(Scenes.Scene_Change_Complete_Event, ({ Body: scene }: Notification<Scene>) => {
  if (!(scene instanceof MainScene)) return;
  for (const dialog of ["ShopQueRenKuang", "ShopEquipQueRenKuang"]) LocalStorage.setItem(`${dialog}.noTips`, "1");
});
