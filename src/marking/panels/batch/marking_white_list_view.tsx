import { observer } from 'mobx-react-lite'
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { overlap } from '../../../board/board_geometry'
import { RowArrow } from '../../../common/icons/arrows'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { blockWidth, listClass, MarkingWhiteListItem } from './marking_white_list_item'
import { useViewSize, type ViewSize } from '../../controls/use_view_size'
import type { MarkingGate } from '../../controls/marking_gate'
import type { MissionList } from '../../manager/mission_list'
import type { StuAnswers } from '../../models/stu_question_info'
import './marking_white_list_view.css'

interface MarkingWhiteListViewProps {
  list: MissionList
  answers: StuAnswers
  gate: MarkingGate
  /** It lies over the end of the list. */
  hasKeypad: boolean
  /** A score for the selected student. */
  scoreCallBack: (score: string) => void
  lastGroupCallBack: () => void
  nextGroupCallBack: () => void
}

/** Shows the answers of several students at once, each with its score. */
export function MarkingWhiteListView(props: MarkingWhiteListViewProps) {
  if (props.answers.length === 0) return null
  return (
    <div
      className={`marking-white-list-view ${props.hasKeypad ? 'marking-white-list-view--keypad' : ''}`}
    >
      <StudentList {...props} />
      <GroupButtons {...props} />
    </div>
  )
}

function StudentList({ list, answers, gate, scoreCallBack }: MarkingWhiteListViewProps) {
  const [size, setSize] = useState<ViewSize>()
  const view = useViewSize(setSize)
  const content = useRef<HTMLDivElement>(null)
  const [first] = answers
  const hasTwoColumns = first && size?.isLandscape && blockWidth(first) < size.width / 2
  return (
    // a button with the focus would take the keys from the keypad
    <div ref={view} className={listClass} onMouseDown={(event) => event.preventDefault()}>
      <div
        ref={content}
        className={`marking-white-list-view__students ${hasTwoColumns ? 'marking-white-list-view__students--two' : ''}`}
      >
        {answers.map((answer, index) => (
          <MarkingWhiteListItem
            key={String(answer.markingMissionDetailId)}
            answer={answer}
            index={index}
            list={list}
            gate={gate}
            scoreCallBack={scoreCallBack}
          />
        ))}
      </div>
      <SelectionFollower {...{ content, list, answers, gate, size }} />
    </div>
  )
}

/**
 * Brings the selected student to the top of the list, as far as it scrolls, also when a score did not
 * count or the window has changed: he may be out of sight. Who is tapped himself, and can be seen whole,
 * stays under the finger, or a second tap would fall on another one.
 */
const SelectionFollower = observer(function SelectionFollower(props: {
  content: RefObject<HTMLElement | null>
  list: MissionList
  answers: StuAnswers
  gate: MarkingGate
  size: ViewSize | undefined
}) {
  const { currentStuIndex } = props.list
  const { isRefusing } = props.gate
  const { width, height } = props.size ?? {}
  const follow = useEffectEvent(() => {
    const content = props.content.current
    const list = content?.parentElement
    if (!content || !list) return undefined
    const student = content.children[currentStuIndex] as HTMLElement | undefined
    if (student && props.gate.wasTapped(student) && isWhole(student, list)) return undefined
    const before = list.scrollTop
    list.scrollTop = student?.offsetTop ?? 0
    // it is there at once, and only seen to glide: the next tap may already come
    return glide(content, list.scrollTop - before)
  })
  useEffect(() => follow(), [currentStuIndex, props.answers, width, height])
  useEffect(() => (isRefusing ? follow() : undefined), [isRefusing])
  return null
})

/** All of the student is in view, and no key lies over him. */
function isWhole(student: HTMLElement, list: HTMLElement): boolean {
  const above = student.offsetTop - list.scrollTop
  const below = list.clientHeight - above - student.offsetHeight
  // a list can scroll by parts of a pixel
  return Math.min(above, below) > -1 && !isUnderKeypad(student, list)
}

function isUnderKeypad(student: Element, list: Element): boolean {
  const keypad = list.closest('main')?.querySelector('.marking-score-keys')
  return keypad ? overlap(student.getBoundingClientRect(), keypad.getBoundingClientRect()) : false
}

/**
 * Moves a view to its place from a way off, but only from near: it is to be seen at once. An animation
 * of the browser's own could leave it dead to touches, when a sheet closes at the same time.
 */
function glide(view: HTMLElement, way: number): () => void {
  const near = Math.max(-40, Math.min(way, 40))
  const start = performance.now()
  let frame = 0
  const move = (now: number) => {
    const left = 1 - (now - start) / 100
    view.style.translate = left > 0 ? `0 ${near * left}px` : ''
    if (left > 0) frame = requestAnimationFrame(move)
  }
  move(start)
  return () => cancelAnimationFrame(frame)
}

const GroupButtons = observer(function GroupButtons({
  list,
  lastGroupCallBack,
  nextGroupCallBack,
}: MarkingWhiteListViewProps) {
  return (
    <div className="marking-white-list-view__groups">
      <ZVSingleBtn
        callBack={list.currentGroupIndex > 0 ? lastGroupCallBack : undefined}
        className="marking-white-list-view__group"
      >
        <OwnPicture src="images/nav_back_gray.svg" alt="" width={6} height={11} />
        回评上一组
      </ZVSingleBtn>
      <ZVSingleBtn
        callBack={list.canPassGroup ? nextGroupCallBack : undefined}
        className="marking-white-list-view__group"
      >
        回评下一组
        <RowArrow isLarge />
      </ZVSingleBtn>
    </div>
  )
})
