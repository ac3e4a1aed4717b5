/*
 * Shows the pictures of a student's answer and below them the inputs that fit the kind of
 * question: option buttons for a choice, score fields for a scored question, and a switch for each
 * member of a group. The inputs change the question's model directly, but do so inside
 * `state.edit`, so that the sheet's state has a part in every change. The components that read the
 * model are observers and follow it without local copies.
 */
import { observer } from 'mobx-react-lite'
import { withFraction } from '../common/format/with_fraction'
import { MarkingUtils } from '../common/media/marking_utils'
import { CommonTextFieldNumFormatter } from '../common/input/common_text_field_num_formatter'
import { useInputFormatters } from '../common/input/use_input_formatters'
import { QorTabBar } from '../common/tabs/qor_tab_bar'
import { ZVInkWell } from '../kit/buttons/zv_ink_well'
import { QorRouter } from '../kit/navigation/qor_router'
import { MarkingAnswerPicture } from '../marking/controls/answers/marking_answer_picture'
import { HDPhotoPreviewPage } from '../modules/homework/hd_photo_preview_page'
import type { EPQuestionSheetState } from './ep_question_sheet_state'
import { optionLabels } from './models/ep_choices'
import {
  type EPChoiceQuestion,
  type EPMember,
  type EPScore,
  imagesOf,
} from './models/ep_student_question_model'
import './ep_question_body.css'

interface Props {
  state: EPQuestionSheetState
}

/** What the student wrote to the question on the sheet, and the inputs that correct it. */
export const EPQuestionBody = observer(function EPQuestionBody({ state }: Props) {
  const question = state.currentQuestion
  return (
    <div className="ep-question-body">
      <Pictures images={imagesOf(question)} />
      {question.kind === 'choice' && <Choices state={state} question={question} />}
      {question.kind === 'scored' && (
        <div className={question.isSplit ? 'ep-question-body__parts' : undefined}>
          {question.scores.map((score, at) => (
            <ScoreField key={at} state={state} score={score} />
          ))}
        </div>
      )}
      {question.kind === 'group' &&
        question.members.map((member, at) => <Member key={at} state={state} member={member} />)}
    </div>
  )
})

/**
 * Only the first picture is laid out here; the preview gets the whole list and starts at that
 * first one.
 */
function Pictures({ images }: { images: readonly string[] }) {
  const [first] = images
  const { w, h } = MarkingUtils.extractDimensions(first ?? '')
  // a picture of unknown height has all the room there is: the inputs stay in their place when it comes
  const isUnknown = first !== undefined && w === 0
  // A picture of 1000 by 500 gives a ratio of 0.5 and does not grow. One with a width of 0 gets a
  // ratio of 1 and grows by 1. Without a picture nothing grows, and `w || 1` keeps the division
  // from being by zero.
  const room = { '--ratio': isUnknown ? 1 : h / (w || 1), flexGrow: Number(isUnknown) }
  const preview = () =>
    void QorRouter.fadeJump(() => <HDPhotoPreviewPage images={images} index={0} />)
  return (
    <div className="ep-question-body__pictures" style={room}>
      <p>
        原卷:（共{images.length}张）{first && <small>点击图片查看大图</small>}
      </p>
      {first && <MarkingAnswerPicture url={first} label="原卷" callBack={preview} />}
    </div>
  )
}

/**
 * The row of buttons ends with `undefined`, which stands for no answer. It is pressed while
 * `choices` is empty, and a tap on it toggles without a label. With A and C chosen, those two are
 * pressed and the last is not. The score below is only shown, not typed.
 */
const Choices = observer(function Choices({
  state,
  question,
}: Props & { question: EPChoiceQuestion }) {
  const { choices, stuScore } = question
  return (
    <>
      <span>TA的选择：</span>
      <div className="ep-question-body__choices">
        {[...optionLabels(question.row), undefined].map((label) => (
          <ZVInkWell
            key={label ?? ''}
            pressed={label ? choices.includes(label) : choices.length === 0}
            clickGap={0}
            callBack={() => state.edit(() => question.toggle(label))}
          >
            {label ?? <small>未作答</small>}
          </ZVInkWell>
        ))}
      </div>
      <div className="ep-question-body__line">
        TA的得分：<strong>{withFraction(stuScore)}</strong>
      </div>
    </>
  )
})

/**
 * `value` is what `choose` receives and writes to `isChose`, so the two must stay booleans.
 */
const sides = [
  { value: true, label: '已选' },
  { value: false, label: '未选' },
]

const Member = observer(function Member({ state, member }: Props & { member: EPMember }) {
  const seq = member.row.questionShowSeq
  const choose = (isChose: boolean) => {
    // A tap on the side that is already selected changes nothing, and so must not count as an
    // edit. The score field below is there only while the member is chosen.
    if (isChose !== member.isChose) state.edit(() => (member.isChose = isChose))
  }
  return (
    <div role="group" aria-label={`第${seq}题`} className="ep-question-body__member">
      <div className="ep-question-body__line">
        <span>{seq}：</span>
        <QorTabBar look="segments" tabs={sides} selected={member.isChose} onSelect={choose} />
      </div>
      {member.isChose && <ScoreField state={state} score={member.score} />}
    </div>
  )
})

const ScoreField = observer(function ScoreField({ state, score }: Props & { score: EPScore }) {
  // The field edits the score's text, not a number. Its upper limit comes from this score's own
  // `totalScore`, so the parts of a split question can each have a different one.
  const field = useInputFormatters(score.text, (text) => state.edit(() => (score.text = text)), [
    new CommonTextFieldNumFormatter({ maxNum: score.totalScore, decimalLength: 1, decimalStep: 5 }),
  ])
  return (
    <label className="ep-question-body__line">
      <span>{score.showName || 'TA的得分'}：</span>
      <input {...field} inputMode="decimal" placeholder="请输入" autoComplete="off" />
    </label>
  )
})
