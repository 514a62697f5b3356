/*
 * Checks which files outlive the teardown of a panel, with a stored resource set and no downloads.
 */
import { afterEach, expect, test } from "vitest";
import { emptyTexture, Group, Image, Resources } from "#engine";
import { destroyUI } from "./ui-tools";

const pictures = ["assets/mail/bg.png", "assets/mail/seal.png", "assets/common/gold.png"];
const files = ["assets/mail/mail.json", ...pictures];

afterEach(() => {
  Resources.clear();
});

test("a destroyed panel gives up its files, but no picture that others show or share", () => {
  Resources.index.read({
    groups: [{ name: "ui_mail", keys: ["assets/mail/mail.json", "assets/mail/seal.png"] }],
    resources: files.map((name) => ({ name, url: `${name}?v=7`, type: name.endsWith("json") ? "json" : "image" })),
  });
  for (const name of files) Resources.store(name, name.endsWith("json") ? {} : emptyTexture(10, 10));
  const panel = new Group();
  const content = panel.addChild(new Group());
  content.addChild(...pictures.map((name) => new Image(name)));
  const elsewhere = new Image("assets/mail/seal.png");

  // The background has no other user and goes. The seal is named by the group as well, but its
  // release isn't forced, so the image outside the panel keeps it. The gold picture lies in a
  // shared folder.
  destroyUI(panel, ["ui_mail"]);
  expect(files.filter((name) => Resources.get(name))).toEqual(["assets/mail/seal.png", "assets/common/gold.png"]);
  // The release asked for earlier takes effect once the last user lets go.
  elsewhere.source = null;
  expect(Resources.get("assets/mail/seal.png")).toBeUndefined();
});
