/*
 * Builds the screen that shows how far the marking of a homework has come, class by class. One
 * `MarkingOverviewState`, made from the arguments, holds the chosen class, the way of marking and
 * the loaded detail. The page reads it for the selector, the facts and the button, while
 * `Progress` reads it for the body and shows either questions or two groups of students, depending
 * on `way`. Taps go back into the state as method calls, and the observers render again from what
 * it then holds.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { QorEmptyView } from '../../common/load/qor_empty_view'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { CommonTextMenuBtn } from '../../common/pickers/common_text_menu_btn'
import { ZVSingleBtnView } from '../../kit/buttons/zv_single_btn_view'
import { useScreenState } from '../../kit/life/use_screen_state'
import {
  MarkingOverview,
  OverviewClassFacts,
  OverviewCount,
  OverviewFact,
} from '../../marking/overview/marking_overview'
import { OverviewQuestions } from '../../marking/overview/overview_questions'
import { OverviewStudents } from '../../marking/overview/overview_students'
import { getMarkingTypeName } from '../../modules/homeworkMarking/models/homework_marking_task_model'
import type { HolidayMarkingOverviewArguments } from '../homework_arguments'
import { MarkingOverviewState } from './marking_overview_state'
import { markedPercent, scoreBadgeText } from './overview_figures'

/**
 * Only these types put their own name into the labels. With `EXERCISES` the deadline label starts
 * with what `getMarkingTypeName` returns; with another type, or none, it reads 练习截止时间 and the
 * heading is plain 批改情况.
 */
const namedModules = new Set(['EXERCISES', 'PRE_EXERCISES', 'AFTER_EXERCISES'])

interface ViewProps {
  state: MarkingOverviewState
}

/** How far the marking of a homework, or of one module of a holiday homework, has come. */
export const OnlineOrFreelyMakingOverviewPage = observer(function OnlineOrFreelyMakingOverviewPage({
  args,
}: {
  args: HolidayMarkingOverviewArguments
}) {
  const state = useScreenState(() => new MarkingOverviewState(args))
  const { marking_type = '' } = args
  const moduleName = namedModules.has(marking_type) ? getMarkingTypeName(marking_type) : undefined
  const classSelector = (
    <CommonTextMenuBtn
      dataSource={state.classLabels}
      selectedIndex={state.classIndex}
      onSelected={(index) => state.selectClass(index)}
    />
  )
  // The choice between questions and persons, together with the students who have not handed in,
  // appears only when `isByClass` and `needMark` both hold. `detail.value` can be undefined while
  // nothing is loaded, hence the `?.`.
  const facts = (
    <>
      <OverviewFact name={`${moduleName ?? '练习'}截止时间`}>{state.deadline}</OverviewFact>
      {state.isByClass && state.needMark && (
        <OverviewClassFacts
          isByQuestion={state.way === 'byQuestion'}
          onWay={(isByQuestion) => state.selectWay(isByQuestion ? 'byQuestion' : 'byPerson')}
          missing={state.detail.value?.unCommitStuInfos}
        />
      )}
    </>
  )
  // Where nothing needs marking this is `false`, which React renders as nothing. Where marking is
  // needed but no data can be marked yet, the button stays and gets no callback.
  const markNow = state.needMark && (
    <ZVSingleBtnView
      title="立即批改"
      bgColor="var(--main-color)"
      callBack={state.hasCanMarkData ? () => state.markNow() : undefined}
    />
  )
  return (
    <QorSafeStack title={args.homework_name} menu={classSelector}>
      <MarkingOverview facts={facts} title={`${moduleName ?? ''}批改情况`} footer={markNow}>
        <Progress state={state} />
      </MarkingOverview>
    </QorSafeStack>
  )
})

const Progress = observer(function Progress({ state }: ViewProps) {
  // kept here, where they outlast a change of class or way
  const [expanded, setExpanded] = useState({ waiting: true, marked: true })
  const { way, needMark, hasCanMarkData } = state
  // `isEmpty` ignores the loaded detail and asks the state, so a successful load can still end in
  // the empty view. The tip tells the two cases apart: the homework has nothing to mark by hand,
  // or nobody has handed in.
  return (
    <QorLoaded
      load={state.detail}
      isEmpty={() => !needMark || !hasCanMarkData}
      empty={<QorEmptyView tip={needMark ? '暂无学生提交练习' : '本次练习无主观题批阅'} />}
    >
      {({ questionSections }) =>
        way === 'byQuestion' ? (
          <OverviewQuestions
            sections={questionSections}
            percentOf={markedPercent}
            onMark={({ totalSeq }) => state.markQuestion(totalSeq)}
          />
        ) : (
          (['waiting', 'marked'] as const).map((group) => (
            <StudentGroup
              key={group}
              group={group}
              state={state}
              isExpanded={expanded[group]}
              onToggle={() => setExpanded({ ...expanded, [group]: !expanded[group] })}
            />
          ))
        )
      }
    </QorLoaded>
  )
})

interface StudentGroupProps extends ViewProps {
  group: 'waiting' | 'marked'
  isExpanded: boolean
  onToggle: () => void
}

const StudentGroup = observer(function StudentGroup(props: StudentGroupProps) {
  // `folding` is left with `isExpanded` and `onToggle`, which go on to `OverviewStudents`
  // unchanged.
  const { group, state, ...folding } = props
  const students = group === 'waiting' ? state.waitingStudents : state.markedStudents
  const title = (
    <>
      {group === 'waiting' ? '待批改' : '已批改'}{' '}
      <OverviewCount group={group}>{students.length}</OverviewCount> 人
    </>
  )
  return (
    <OverviewStudents
      {...folding}
      title={title}
      students={students}
      badgeOf={(student) => scoreBadgeText(student, state.isOnline)}
      onMark={(student) => state.markStudent(student)}
    />
  )
})
