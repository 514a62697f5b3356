import { type Component, withPieces } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { Spirits } from "#rules";
import { medalOf, TabPage } from "#uikit";

export interface Hero {
  uid: string;
  name: string;
  /** Boards tell of the face, of the spirits, or of both. */
  head: number;
  level: number;
  headframe: number;
  /** A spirit's model that stands behind the name. */
  model?: number;
  value: string;
}

/** One board: the first three stand over the list of all. */
export abstract class BoardPage extends withPieces(TabPage, "rank_podium") {
  protected heroes: readonly Hero[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.shine.play();
    for (const stand of this.stands) stand.visible = false;
  }

  protected get stands(): (Component & SkinParts["rank_hero"])[] {
    return [this.first, this.second, this.third];
  }

  protected showHeroes(heroes: readonly Hero[]): void {
    this.heroes = heroes;
    for (const [place, stand] of this.stands.entries()) {
      const hero = heroes[place];
      stand.visible = !!hero;
      if (!hero) continue;
      const { name, head, level, headframe, model, value } = hero;
      const photo = (model && Spirits.getSpiritHalfLengthPhotoImgUrl(model)) || null;
      stand.state = photo ? "spirit" : "face";
      stand.heroPicture.source = photo;
      stand.heroHead.visible = !photo || head > 0;
      stand.heroHead.SetHeadData(head, level, headframe);
      stand.heroMedal.source = medalOf(place + 1);
      stand.heroName.text = name;
      stand.heroValue.text = value;
    }
  }
}
