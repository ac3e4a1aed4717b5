/*
 * Draws one student's row in the batch list: the answer picture with its tags, and beside it the
 * controls that score it. The row tells the gate how much of itself and of its scoring controls is
 * in view, and whether the picture is shown. Taps on the picture or the score come back through
 * the same gate before the list changes its selection. A score leaves through scoreCallBack, which
 * names no student, so the selection has to be right by then. Two small helpers open the enlarged
 * picture and the reason for a return.
 */
import { observer } from 'mobx-react-lite'
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { MarkingUtils } from '../../../common/media/marking_utils'
import { ZVDialog } from '../../../kit/alerts/zv_dialog'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { HDPhotoPreviewPage } from '../../../modules/homework/hd_photo_preview_page'
import type { StuQuestionInfo, StuQuestionRecord } from '../../models/stu_question_info'
import { shortScore, spokenScore } from '../../controls/scores/score_values'
import { MarkingAnswerPicture } from '../../controls/answers/marking_answer_picture'
import { MarkingRadioButton } from '../../controls/answers/marking_radio_button'
import { NormalAlert } from '../normal_alert'
import type { MarkingGate } from '../../controls/marking_gate'
import type { MissionList } from '../../manager/mission_list'
import './marking_white_list_item.css'

interface MarkingWhiteListItemProps {
  answer: StuQuestionInfo
  /** The student's place in the group. */
  index: number
  /**
   * Narrowed to reading and changing the selection, which is all a row may do with the list.
   */
  list: Pick<MissionList, 'currentStuIndex' | 'selectStuQuestionAtIndex'>
  gate: MarkingGate
  scoreCallBack: (score: string) => void
}

/** Of what scrolls. */
export const listClass = 'marking-white-list-view__list'

/** Of the space around the picture: the margins, and what scores it. */
const besidePicture = 112

/** Without a known size the picture may take the whole width. */
export function blockWidth({ record }: StuQuestionInfo): number {
  // The width comes from the picture's address, so it is known before anything has loaded and the
  // row doesn't jump.
  const { w } = MarkingUtils.extractDimensions(record.stuAnswerImgUrl)
  // A picture 400 wide gives a row of 512. Infinity is never less than half the list, so a first
  // answer of unknown size keeps the list in one column, and the row turns it into 100%.
  return w > 0 ? w + besidePicture : Infinity
}

/** One student in the list: a tap on the answer selects it. */
export const MarkingWhiteListItem = observer(function MarkingWhiteListItem(
  props: MarkingWhiteListItemProps,
) {
  const { answer, index, list, gate } = props
  const view = useRef<HTMLDivElement>(null)
  useSight(view, gate, answer.markingMissionDetailId)
  // Read here and not in Student: a new selection draws this frame again, while Student gets the
  // same props and is skipped.
  const isSelected = list.currentStuIndex === index
  const width = blockWidth(answer)
  return (
    <div
      ref={view}
      className={`marking-white-list-item ${isSelected ? 'marking-white-list-item--selected' : ''}`}
      style={{ width: Number.isFinite(width) ? width : '100%' }}
    >
      <Student {...props} />
    </div>
  )
})

/**
 * Tells the gate how much of an answer is in view, or of what scores it. It goes by `name` there.
 */
function useSight(view: RefObject<HTMLElement | null>, gate: MarkingGate, name: unknown): void {
  // Runs again when the name changes; the cleanup then withdraws the old name before the new one
  // is entered.
  useLayoutEffect(() => {
    const row = view.current
    if (!row) return undefined
    // The observer reports only later. Until then the answer counts as out of view.
    gate.setView(name, 0)
    const watch = (entries: IntersectionObserverEntry[]) => {
      const entry = entries.at(-1)
      // Several changes may come in one call; the last one is the latest.
      if (entry) gate.setView(name, seenPart(entry))
    }
    // Steps of 0.05 from 0 to 1, so the gate hears of gradual scrolling and not just of entering
    // and leaving.
    const threshold = Array.from({ length: 21 }, (_, at) => at / 20)
    // The root is found by its class. Without an ancestor of that class it would be null, and the
    // browser would measure against the window instead.
    const observer = new IntersectionObserver(watch, {
      root: row.closest(`.${listClass}`),
      threshold,
    })
    observer.observe(row)
    return () => {
      observer.disconnect()
      gate.setView(name, undefined)
    }
  }, [view, gate, name])
}

/** Of as much as the list can show of it. */
function seenPart(entry: IntersectionObserverEntry): number {
  const { boundingClientRect: row, intersectionRect: seen, rootBounds: list } = entry
  // A row 1000 high in a list 500 high counts as fully seen, 500 / 500, once it fills the list.
  // Measured by its own height it could never pass 0.5. Without root bounds the row's height alone
  // decides.
  return seen.height / Math.min(row.height, list?.height ?? Infinity)
}

// a component of its own, so that a selection draws no picture again
const Student = observer(function Student(props: MarkingWhiteListItemProps) {
  const { answer, index, list, gate, scoreCallBack } = props
  const { markingMissionDetailId: id, questionScore, stuAnswerImgUrl } = answer.record
  const select = () => list.selectStuQuestionAtIndex(index)
  const choose = () => gate.choose(select)
  const name = `学生${index + 1}`
  const icons = useRef<HTMLDivElement>(null)
  // The ref object itself serves as the name: it stays the same while the component lives and
  // can't collide with the id of an answer.
  useSight(icons, gate, icons)
  // The radio button gets no callback until the gate has the picture under this id, which onShown
  // reports: an answer can't be scored unseen.
  return (
    <>
      <div className="marking-white-list-item__answer">
        <Tags answer={answer} />
        <MarkingAnswerPicture
          url={stuAnswerImgUrl}
          label={name}
          callBack={choose}
          onShown={(isShown) => gate.setPicture(id, isShown)}
        />
      </div>
      <div className="marking-white-list-item__scoring">
        <MarkingRadioButton
          score={answer.itemInfoList[0]?.score ?? ''}
          questionScore={questionScore}
          gate={gate}
          answerId={id}
          view={icons}
          select={select}
          callBack={gate.hasPicture(id) ? (score) => scoreCallBack(shortScore(score)) : undefined}
        />
        <ZVInkWell
          label="放大"
          callBack={() => openSurroundings(answer.record)}
          className="marking-white-list-item__zoom"
        >
          <OwnPicture src="images/batch_mark_zoom.svg" alt="" width={30} height={30} />
        </ZVInkWell>
        <Score answer={answer} name={name} callBack={choose} />
      </div>
    </>
  )
})

/** Above the picture, for an answer that is a problem paper or was sent back. */
const Tags = observer(function Tags({ answer }: { answer: StuQuestionInfo }) {
  const { exception, record } = answer
  if (!exception && !record.comment) return null
  return (
    <div className="marking-white-list-item__tags">
      {exception && <span className="marking-white-list-item__problem">问题卷</span>}
      {record.comment && (
        <button
          type="button"
          className="marking-white-list-item__returned"
          onClick={() => showComment(record)}
        >
          打回
          <OwnPicture src="images/icon_red_down_arrow.svg" alt="" width={12} height={12} />
        </button>
      )}
    </div>
  )
})

/** What was given, or else what can be. Whoever taps it wants to change it. */
const Score = observer(function Score(props: {
  answer: StuQuestionInfo
  name: string
  callBack: () => void
}) {
  const { answer, name, callBack } = props
  // Only the first item counts here. With no score the full marks are shown in its place; a score
  // of '0' is not empty text, so it shows as given.
  const { score = '', questionScore = '' } = answer.itemInfoList[0] ?? {}
  return (
    <button
      type="button"
      aria-label={`${name} ${spokenScore(score, questionScore)}`}
      className={`marking-white-list-item__score ${score ? 'marking-white-list-item__score--given' : ''}`}
      onClick={callBack}
    >
      {shortScore(score || questionScore)}
    </button>
  )
})

function openSurroundings({ stuAnswerImgUrl }: StuQuestionRecord): void {
  const url = MarkingUtils.getOriginImgUrlInExam(stuAnswerImgUrl)
  void QorRouter.fadeJump(() => <HDPhotoPreviewPage images={[url]} index={0} canRota={false} />)
}

function showComment({ markingTeacherName, comment }: StuQuestionRecord): void {
  const message = (
    <>
      <b>原评卷员: </b>
      {markingTeacherName}
      {'\n'}
      <b>打回原因: </b>
      {'\n'}
      {comment}
    </>
  )
  // A tap beside the dialog closes it too, as its own button does.
  ZVDialog.show(() => <NormalAlert richMessage={message} />, { barrierDismissible: true })
}
