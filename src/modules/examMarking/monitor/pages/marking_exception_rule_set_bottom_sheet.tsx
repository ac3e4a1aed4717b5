/*
 * Lets the user set, for each question with two markers, the score difference that counts as a
 * marking exception, and saves them together. The sheet creates one MarkingExceptionRules and
 * shares it with the rows: each row reads and writes its own text there, and the confirm button
 * sends the whole list. It closes itself after a successful save.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { CommonTextFieldNumFormatter } from '../../../../common/input/common_text_field_num_formatter'
import { useInputFormatters } from '../../../../common/input/use_input_formatters'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { useLayer } from '../../../../kit/navigation/zv_navigator_view'
import { ZVCommonSheet } from '../../../../kit/sheets/zv_common_sheet'
import { ZVConfirmBar } from '../../../../kit/sheets/zv_confirm_bar'
import type { ScoreMarkQuestionSeqModel } from '../models/monitor_records'
import { MarkingExceptionRules } from './marking_exception_rules'
import '../views/monitor_column.css'
import './marking_exception_rule_set_bottom_sheet.css'

/** From which difference to the arbitration on a marker's score is a marking exception. */
export function MarkingExceptionRuleSetBottomSheet(props: {
  dataSource: readonly ScoreMarkQuestionSeqModel[]
}) {
  const layer = useLayer()
  // Created once for the life of the sheet, so typed texts survive a new render. The texts are
  // kept by question object, which is why the rows below must be given the same objects from
  // dataSource.
  const [rules] = useState(() => new MarkingExceptionRules(props.dataSource))
  // A false result covers a failed save as well as a second tap during a running one. In both
  // cases the sheet stays open with the typed texts.
  const save = async () => {
    if (await rules.save(layer.signal)) layer.close()
  }
  return (
    <ZVCommonSheet title="阅卷异常判定规则设置" height="min(424px, 100vh - var(--safe-area-top))">
      <div className="monitor-column">
        <div className="monitor-column__rest exception-rules">
          <p className="exception-rules__how">
            {'1、 |教师批阅分数-仲裁分数|  ≥ 所设置的差值，该结果判定为阅卷异常。\n'}
            2、不设置差值，则不进行阅卷异常判定。
          </p>
          <p>请设置以下双评题目批阅分数与仲裁结果的差值：</p>
          {props.dataSource.map((question, index) => (
            <Rule key={index} rules={rules} question={question} />
          ))}
        </div>
        <ZVConfirmBar
          leftBgColor="white"
          leftBorderColor="var(--main-color)"
          leftTextColor="var(--main-color)"
          onConfirm={() => void save()}
          btnMargin={14}
        />
      </div>
    </ZVCommonSheet>
  )
}

/**
 * An observer of its own, because textOf reads an observable map: typing in one row need not
 * render the sheet again.
 */
const Rule = observer(function Rule(props: {
  rules: MarkingExceptionRules
  question: ScoreMarkQuestionSeqModel
}) {
  const { rules, question } = props
  // Shows the typed text or else the saved difference, such as '3', and an empty field where none
  // is set. A difference can't exceed the question's full score.
  const field = useInputFormatters(rules.textOf(question), (text) => rules.type(question, text), [
    new CommonTextFieldNumFormatter({
      maxNum: question.score,
      decimalLength: 2,
      decimalStep: 5,
      maxTip: `当前题目的最大分值为${question.score}，请重新输入`,
      stepErrorCallBack: () => ZVToast.show('请输入0.5的倍数'),
    }),
  ])
  return (
    <label className="exception-rules__rule">
      <span>{question.seqName}：</span>
      <input {...field} inputMode="decimal" placeholder="请输入" />
    </label>
  )
})
