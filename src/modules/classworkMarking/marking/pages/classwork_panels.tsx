/*
 * Opens the sheets and popups that lie over the marking page and ties the bar's titles to them.
 * Each panel reads from the page state and reports the choice back to the page, which carries it
 * out. The titles are guarded by the activity's status in action, while showPicker is also called
 * directly and has a guard of its own.
 */
import type { MarkingNavTitle } from '../../../../marking/controls/bar/marking_nav_bar'
import { MarkingCommonPicker } from '../../../../marking/controls/sheets/marking_common_picker'
import { isFillBlank } from '../../../../marking/models/question_type'
import { HomeworkMarkingSettingPopup } from '../../../homeworkMarking/settings/homework_marking_setting_popup'
import type { ClassworkMarkingPageState } from '../flow/classwork_marking_page_state'
import { ClassworkQuestionPicker } from './classwork_question_picker'
import { ClassworkRecordSheet } from './classwork_record_sheet'

type Page = ClassworkMarkingPageState

/** What the buttons of the top bar do. While a request is under way they would show the wrong thing. */
export function action(page: Page, title: MarkingNavTitle): void {
  // Going back works in every status. After a failure the papers and the record can still be
  // opened, but not the setting.
  const { status } = page.activity
  if (title === '返回') void page.leave(() => 'leaveWanted')
  else if (status === 'ready' || (status === 'failed' && title !== '设置')) actions[title]?.(page)
}

/**
 * A title without an entry does nothing, since the lookup may come up empty. 返回 is missing here
 * because action deals with it before the lookup.
 */
const actions: Partial<Record<MarkingNavTitle, (page: Page) => void>> = {
  原卷: ({ previews }) => void previews.paper(),
  原题: ({ previews }) => previews.question(),
  记录: (page) => void showRecord(page),
  打分板: ({ uiNotify }) => uiNotify.change({ scoreBoardShow: !uiNotify.scoreBoardShow }),
  设置: showSetting,
}

export function showPicker(page: Page): void {
  // Only a submission blocks the picker, so after a failed load the teacher can still choose
  // another question.
  if (page.activity.status === 'submitting') return
  MarkingCommonPicker.showPicker(() => (
    <ClassworkQuestionPicker
      place={page.place}
      onSelect={(totalSeq) => page.chooseQuestion(totalSeq)}
    />
  ))
}

async function showRecord(page: Page): Promise<void> {
  const results = await page.loadRecord()
  // The sheet opens only once the results are there; without them nothing opens.
  if (!results) return
  MarkingCommonPicker.showPicker(() => (
    <ClassworkRecordSheet
      place={page.place}
      results={results}
      onSelect={(index) => page.chooseTask(index)}
    />
  ))
}

function showSetting(page: Page): void {
  const { place, local, scoring } = page
  // Questions without points don't support automatic submission either, but the tip speaks of
  // blanks and so is given for them alone.
  const isBlank = isFillBlank(place.currentQuestionType)
  MarkingCommonPicker.showPicker(() => (
    <HomeworkMarkingSettingPopup
      isClasswork
      setting={local.setting}
      fullScore={place.currentMarkingItem?.fullScore}
      supportsAutoSubmit={scoring.supportsAutoSubmit}
      autoSubmitUnsupportedTip={isBlank ? '① 填空题按组批阅不支持自动提交' : undefined}
      onConfirm={(edited) => void page.run(() => page.changeSetting(edited))}
    />
  ))
}
