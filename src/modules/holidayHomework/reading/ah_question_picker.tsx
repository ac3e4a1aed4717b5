/*
 * A sheet that lists the articles and marks those that are recorded. A tap marks the choice,
 * closes the sheet and then reports the index, so the caller acts after the sheet was told to
 * close. Tapping the current article merely closes it.
 */
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { usePicked } from '../../../kit/sheets/use_picked'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import type { AHInfoModel } from './ah_info_model'
import './ah_question_picker.css'

interface AHQuestionPickerProps {
  infoModel: AHInfoModel
  currentIndex: number
  /** Told only of another article. */
  selectCallback: (index: number) => void
}

export function AHQuestionPicker(props: AHQuestionPickerProps) {
  const { infoModel, currentIndex, selectCallback } = props
  const layer = useLayer()
  // The pressed mark follows `shownIndex`, while `choose` compares with `currentIndex`, the
  // article the caller named; comparing with the mark would mix up the two.
  const [shownIndex, pick] = usePicked(currentIndex)
  const choose = (index: number) => {
    pick(index)
    layer.close()
    if (index !== currentIndex) selectCallback(index)
  }
  return (
    <ZVCommonSheet title="选题" height={300}>
      <ZVPopupList choice={currentIndex} className="ah-question-picker">
        {infoModel.articles.map(({ title, recorded }, index) => (
          <ZVSingleBtn
            key={index}
            callBack={() => choose(index)}
            pressed={index === shownIndex}
            className={recorded ? 'ah-question-picker__recorded' : ''}
          >
            {title}
          </ZVSingleBtn>
        ))}
      </ZVPopupList>
    </ZVCommonSheet>
  )
}
