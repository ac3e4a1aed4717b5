import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { showSheet } from '../../../marking/controls/sheets/marking_common_picker'
import type { SampleQuestionManager } from '../manager/sample_question_manager'
import {
  SampleQuestionPickerPopup,
  SampleScoreFilterPopup,
  SampleTypeFilterPopup,
} from './sample_popups'
import '../../../marking/controls/bar/marking_nav_bar.css'

/** Names question, score range and source of the sample, and opens the choice of each. */
export const SampleNavBar = observer(function SampleNavBar(props: {
  manager: SampleQuestionManager
}) {
  const { question, questions, isQuestionFixed, fullScore, scoreFilterText, source } = props.manager
  const layer = useLayer()
  const hasOthers = !isQuestionFixed && (questions.value?.length ?? 0) > 1
  return (
    <header className="marking-nav-bar">
      <ZVSingleBtn callBack={() => layer.close()} label="返回" className="marking-nav-bar__back">
        <img src="images/icon_common_whiteback.svg" alt="" width={9} height={16} />
      </ZVSingleBtn>
      <div className="marking-nav-bar__title">
        {question && (
          <Choice
            kind="question"
            sheet={!isQuestionFixed && <SampleQuestionPickerPopup {...props} />}
            hasArrow={hasOthers}
          >
            第{question.seqName}题
          </Choice>
        )}
      </div>
      <Choice sheet={fullScore !== undefined && <SampleScoreFilterPopup {...props} />}>
        分值：{scoreFilterText}
      </Choice>
      <Choice sheet={<SampleTypeFilterPopup {...props} />}>来源：{source?.name}</Choice>
    </header>
  )
})

interface ChoiceProps {
  kind?: 'question' | 'button'
  /** What a tap opens, if anything. */
  sheet: ReactNode
  hasArrow?: boolean
  children: ReactNode
}

function Choice({ kind = 'button', sheet, hasArrow = true, children }: ChoiceProps) {
  return (
    <ZVSingleBtn
      callBack={sheet ? () => showSheet(() => sheet, { customWidth: '306px' }) : undefined}
      clickGap={300}
      nullClickGray={false}
      className={`marking-nav-bar__${kind}`}
    >
      {children}
      {hasArrow && <img src="images/icon_marking_downArrow.svg" alt="" width={16} height={16} />}
    </ZVSingleBtn>
  )
}
