/*
 * Brings the skin sample_page to life: it fills the texts and lists, and reports taps, choices and
 * input in one status line through say. The parts come from the skin by id, so the ids in the
 * skin, the declaration below and the fields used here must agree. The list and the add button
 * share the friends collection, so a name is added to the collection and not to the list itself.
 */
import {
  type BitmapLabel,
  type Button,
  Clock,
  Component,
  ItemCollection,
  ItemRenderer,
  type ItemTapEvent,
  type Label,
  type List,
  type RadioButton,
  type SkinAnimation,
  skinned,
  type TextInput,
  type Toggle,
  type TouchEvent,
  UIEvent,
} from "#engine";

// The resource build writes these types for skins that are files.
declare module "#engine/skin/format" {
  // Merged into the engine's interface, so that skinned can type the parts by the skin's name. The
  // declaration creates nothing; an id that the skin lacks shows up only at run time.
  interface SkinParts {
    sample_page: {
      story: Label;
      styled: Label;
      cards: List<string>;
      digits: BitmapLabel;
      shineButton: Button;
      shine: SkinAnimation;
      tab_0: Button;
      tab_1: Button;
      tab_2: Button;
      sound: Toggle;
      /**
       * One radio button is enough here, as the whole group is reached through it.
       */
      level_0: RadioButton;
      nameInput: TextInput;
      addButton: Button;
      list: List<Friend>;
      status: Label;
    };
    sample_row: { title: Label };
    sample_card: { title: Label };
  }
}

interface Friend {
  name: string;
}

class FriendRow extends skinned(ItemRenderer<Friend>, "sample_row") {
  override dataChanged(): void {
    // itemIndex counts from 0, so the first row starts with "1.".
    this.title.text = `${this.itemIndex + 1}. ${this.data.name}`;
  }
}

class Card extends skinned(ItemRenderer<string>, "sample_card") {
  override dataChanged(): void {
    this.title.text = this.data;
  }
}

/** Every component of the engine at work. */
export class SamplePage extends skinned(Component, "sample_page") {
  readonly friends = new ItemCollection<Friend>(Array.from({ length: 5000 }, (_, i) => ({ name: `灵狐 ${i + 1} 号` })));

  protected override createChildren(): void {
    this.fillTexts();
    this.fillLists();
    this.bindButtons();
    this.bindInput();
  }

  private say(text: string): void {
    this.status.text = text;
  }

  private fillTexts(): void {
    this.story.text =
      "夜色渐深，灯笼下的妖怪们正等着你。Wednesday 的集市（只开一晚）卖 1,250 金的面具，也卖没人听过的故事，还有许多别的东西。";
    this.styled.runs = [
      { text: "恭喜 " },
      { text: "小夜", color: "#f0b84a", bold: true, size: 32 },
      { text: " 得到传说面具，" },
      { text: "去看看", color: "#8fd0ff", underline: true, href: "mask" },
    ];
    this.styled.on(UIEvent.Link, (href: string) => this.say(`链接 ${href}`));
    const start = Clock.now();
    this.on(UIEvent.EnterFrame, () => {
      // Counts hundredths of a second: 1234 ms after the start it reads +123. The sample's digit
      // font has frames for the ten digits and the plus sign, so other characters have no picture.
      this.digits.text = `+${Math.floor((Clock.now() - start) / 10)}`;
    });
  }

  private fillLists(): void {
    this.cards.renderer = Card;
    // Spreading the string gives one card for each of its eight characters.
    this.cards.items = [..."春夏秋冬风花雪月"];
    this.cards.on(UIEvent.ItemTap, ({ item }: ItemTapEvent<string>) => this.say(`卡片 ${item}`));

    this.list.renderer = FriendRow;
    this.list.items = this.friends;
    this.list.on(UIEvent.ItemTap, ({ item, itemIndex }: ItemTapEvent<Friend>) =>
      this.say(`选中 ${item.name}（${itemIndex + 1}）`),
    );
    // The greet button sits inside the rows, so one listener on the list serves them all and tells
    // the button by its name.
    this.list.on(UIEvent.Tap, (event: TouchEvent) => {
      if (event.target.name === "greet") this.say("你好！");
    });
  }

  private bindButtons(): void {
    this.shineButton.on(UIEvent.Tap, () => this.shine.play());
    this.shine.on(UIEvent.Complete, () => this.say("动画结束"));

    const tabs = [this.tab_0, this.tab_1, this.tab_2];
    // The open tab is the disabled one, so it can't be chosen again; the first is open at the
    // start.
    tabs[0].enabled = false;
    for (const tab of tabs) {
      tab.on(UIEvent.Tap, () => {
        for (const other of tabs) other.enabled = other !== tab;
        this.say(`分页 ${tab.label}`);
      });
    }

    this.sound.on(UIEvent.Tap, () => this.say(this.sound.selected ? "声音开" : "声音关"));
    const { group } = this.level_0;
    // Set before the listener is added, so a Change fired by this line itself writes no status.
    group.selectedValue = 1;
    group.on(UIEvent.Change, () => this.say(`难度 ${group.selectedValue}`));
  }

  private bindInput(): void {
    this.nameInput.on(UIEvent.FocusOut, () => this.say(`名字 ${this.nameInput.text}`));
    this.addButton.on(UIEvent.Tap, () => {
      // Index 0 puts the new friend at the top. An empty field adds nobody.
      if (this.nameInput.text) this.friends.add({ name: this.nameInput.text }, 0);
      this.nameInput.text = "";
    });
  }
}
