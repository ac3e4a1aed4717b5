/*
 * Holds the three sheets that narrow the sample: by question, by source and by score range. Each
 * reads its present choices from the shared manager and writes the new one back through a manager
 * method that is started but not awaited, so no sheet waits for the new sample.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { CommonTextFieldNumFormatter } from '../../../common/input/common_text_field_num_formatter'
import { useInputFormatters } from '../../../common/input/use_input_formatters'
import { QorTextRows } from '../../../common/pickers/qor_text_rows'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVConfirmBar } from '../../../kit/sheets/zv_confirm_bar'
import { MarkingCommonPicker } from '../../../marking/controls/sheets/marking_common_picker'
import { hasMarkedAnswers, type SampleQuestionManager } from '../manager/sample_question_manager'
import { QuestionGrid } from '../question_grid'
import './sample_popups.css'

interface Of {
  manager: SampleQuestionManager
}

export function SampleQuestionPickerPopup({ manager }: Of) {
  const layer = useLayer()
  return (
    <MarkingCommonPicker title="选题">
      <QuestionGrid
        shape="square"
        questions={manager.questions.value ?? []}
        current={manager.question}
        canChoose={hasMarkedAnswers}
        onTap={(question) => {
          layer.close()
          // Compared by identity: a tap on the present question just closes the sheet and leaves
          // the sample as it is.
          if (question !== manager.question) void manager.chooseQuestion(question)
        }}
      />
    </MarkingCommonPicker>
  )
}

/**
 * Rows and sources share one order, so the tapped index leads straight back to an entry of
 * typeList. As an observer it moves the mark when source changes; a source outside the list gives
 * -1, so no row matches.
 */
export const SampleTypeFilterPopup = observer(function SampleTypeFilterPopup({ manager }: Of) {
  const { typeList, source } = manager
  return (
    <MarkingCommonPicker title="来源筛选">
      <QorTextRows
        dataSource={typeList.map(({ name }) => name)}
        selectedIndex={typeList.findIndex((one) => one === source)}
        onSelected={(at) => void manager.chooseSource(typeList[at])}
      />
    </MarkingCommonPicker>
  )
})

export function SampleScoreFilterPopup({ manager }: Of) {
  const layer = useLayer()
  // The nav bar opens this sheet only when fullScore is known, so the 0 merely satisfies the type.
  const maxNum = manager.fullScore ?? 0
  const rule = new CommonTextFieldNumFormatter({
    maxNum,
    maxTip: `该题最大分值为${maxNum}`,
    decimalLength: 2,
    decimalStep: 5,
    stepErrorCallBack: () => ZVToast.show('请输入0.5的倍数'),
  })
  // The spread passes the value and setter of useState as the first two arguments. Both bounds
  // start blank whenever the sheet is mounted and do not show the filter in force.
  const low = useInputFormatters(...useState(''), [rule])
  const high = useInputFormatters(...useState(''), [rule])
  return (
    <MarkingCommonPicker title="分数筛选">
      <div className="sample-score-filter">
        <div className="sample-score-filter__bounds">
          <input inputMode="decimal" placeholder="最小分值" {...low} />
          -
          <input inputMode="decimal" placeholder="最大分值" {...high} />
        </div>
        <ZVConfirmBar
          onConfirm={() => {
            layer.close()
            void manager.setScoreFilter(low.value, high.value)
          }}
        />
      </div>
    </MarkingCommonPicker>
  )
}
