/*
 * Lists the bonus of one research for every level from 1 to its highest, one striped row per
 * level.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Study } from "#rules";
import { Dialog } from "#uikit";

interface Level {
  level: number;
  value: string;
}

class PreviewItem extends skinned(ItemRenderer<Level>, "ui_study_preview_item") {
  override dataChanged(): void {
    const { level, value } = this.data;
    this.levelTxt.text = `${level}级`;
    this.valueTxt.text = value;
    // Odd levels get the background, which makes the stripes.
    this.bgImg_1.visible = level % 2 === 1;
  }
}

const FIRST = 1001;

/** What a research brings at each level. */
@registered("game.ui.study.StudyPreview")
export class StudyPreview extends skinned(Dialog, "ui_study_preview") {
  declare data: number | null;
  override OnLoad(): void {
    super.OnLoad();
    // A missing, zero or non-numeric id falls back to this first research.
    const id = Number(this.data) || FIRST;
    const data = Study.getStudyConfigData(id)?.data;
    this.studyNameTxt.text = data?.Name_l ?? "";
    this.listRows(this.itemGroup, PreviewItem);
    // Index 0 stands for level 1. An unknown research has no levels and gives an empty list.
    this.itemGroup.items = Array.from({ length: data?.Level ?? 0 }, (_, i): Level => {
      return { level: i + 1, value: Study.getStudyDevelopBuffStr(id, i + 1) ?? "" };
    });
  }
}
