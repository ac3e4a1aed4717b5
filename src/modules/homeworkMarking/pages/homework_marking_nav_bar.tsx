/*
 * Fills the top bar with a title, a count and a menu, and sends its taps on to `clickNavButton`.
 * Problem papers show the student and class as plain text; otherwise the title is the student or
 * question at hand and opens the question picker. The titles are observers of their own, so a new
 * answer redraws them and not the whole bar.
 */
import { observer } from 'mobx-react-lite'
import { MarkingNavBar, MarkingNavQuestion } from '../../../marking/controls/bar/marking_nav_bar'
import type { ControlProps } from './homework_marking_controls'
import { clickNavButton, showQuestionPicker } from './homework_marking_sheets'
import './homework_marking_nav_bar.css'

const menu = ['重阅', '进度', '记录', '继续批阅'] as const
/**
 * These change the wording only. The actions are looked up by the titles in `menu`, so a key must
 * match one there.
 */
const labels = { 继续批阅: '继续批改', 重阅: '重批' }

export function HomeworkMarkingNavBar({ page }: ControlProps) {
  const isException = page.work.markingMode === 'exception'
  return (
    <MarkingNavBar
      notify={page.ui}
      menu={menu}
      labels={isException ? { ...labels, 记录: '查看记录' } : labels}
      callBack={(title) => clickNavButton(page, title)}
    >
      {isException ? <ProblemTitle page={page} /> : <Title page={page} />}
    </MarkingNavBar>
  )
}

const Title = observer(function Title({ page }: ControlProps) {
  const { questions } = page
  // A current student takes precedence over the question's name; with neither there is no title.
  const name = questions.getCurrentStu()?.stuName ?? questions.getCurrentQuestion()?.name
  if (!name) return null
  return (
    <MarkingNavQuestion
      name={name}
      count={countText(page)}
      callBack={() => showQuestionPicker(page)}
    />
  )
})

const ProblemTitle = observer(function ProblemTitle({ page }: ControlProps) {
  const record = page.missions.answer?.record
  if (!record) return null
  return (
    <h1 className="homework-marking-problem-title">
      <span className="homework-marking-problem-title__count">{countText(page)}</span>
      <span className="homework-marking-problem-title__name">
        {record.stuName}
        <small>（{record.stuGradeName + record.stuClassName}）</small>
      </span>
    </h1>
  )
})

/** Which mission is up. By student, and while none is: how many are marked. No missions, no count. */
function countText({ work, missions: { list } }: ControlProps['page']): string {
  // Under a quota the total comes from the list's own counter, not from the length of the missions
  // it holds.
  const total = work.markingMode === 'unified' ? list.totalMissionCount : list.missionList.length
  if (total === 0 && !list.current) return ''
  // The index starts at 0, so the third of 30 missions reads 3/30. By student, 2 marked out of 10
  // reads 2/10, whichever is open.
  const isPlace = work.markingMode !== 'byPerson' && list.current
  return `（${isPlace ? list.currentMissionIndex + 1 : list.markedCount}/${total}）`
}
