/*
 * Shows how far a class is marked and leads into the marking. The page state holds the chosen
 * class, the mode and the loaded counts; the components here only read it and pass taps back to
 * it. Being observers, they redraw when it changes. The one thing kept outside it is which student
 * lists are expanded.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import { EmptyView } from '../../../common/load/empty_view'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { CommonTextMenuBtn } from '../../../common/pickers/common_text_menu_btn'
import { ZVSingleBtnView } from '../../../kit/buttons/zv_single_btn_view'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { useNextScreens } from '../../../kit/navigation/next_screens'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import {
  MarkingOverview,
  OverviewClassFacts,
  OverviewCount,
} from '../../../marking/overview/marking_overview'
import { OverviewQuestions } from '../../../marking/overview/overview_questions'
import { OverviewStudents } from '../../../marking/overview/overview_students'
import {
  ClassworkMarkingOverviewPageState,
  progressOf,
} from './classwork_marking_overview_page_state'
import './classwork_marking_overview_page.css'

/**
 * The keys are the names of the lists in the overview, so one key finds a list, its title and
 * whether it is expanded.
 */
const listNames = { padStudents: '平板作业名单', paperStudents: '纸质作业名单' }

interface ViewProps {
  state: ClassworkMarkingOverviewPageState
}

export const ClassworkMarkingOverviewPage = observer(function ClassworkMarkingOverviewPage({
  args,
}: PageProps<'/ClassworkMarkingOverviewPage'>) {
  const state = useScreenState(() => new ClassworkMarkingOverviewPageState(args))
  const layer = useLayer<'/ClassworkMarkingOverviewPage'>()
  const { classworkName, classOptions } = args
  // Classes that cannot be marked stay in the menu but are disabled, so the indexes still match
  // `classOptions`, which `selectClass` relies on. With only the first of three classes closed to
  // marking, the disabled set is {0}.
  const classSelector = (
    <CommonTextMenuBtn
      label={state.classTitle}
      dataSource={classOptions.map(({ name }) => name)}
      selectedIndex={classOptions.findIndex(({ classId }) => classId === state.choice.classId)}
      disabledIndexes={
        new Set(classOptions.flatMap(({ enabled }, index) => (enabled ? [] : index)))
      }
      onSelected={(index) => state.selectClass(index)}
    />
  )
  const facts = (
    <OverviewClassFacts
      isByQuestion={state.isByQuestion}
      onWay={(isByQuestion) => state.selectMode(isByQuestion ? 'byQuestion' : 'byStudent')}
      missing={state.overview?.unsubmittedStudents}
    />
  )
  // This is `false` when there is nothing to start, and React draws nothing for it.
  const start = state.canStart && (
    <ZVSingleBtnView
      title="立即批改"
      bgColor="var(--main-color)"
      callBack={() => void state.start()}
    />
  )
  // Going back closes the layer with `true`, whether or not anything was marked from here.
  return (
    <QorSafeStack title={classworkName} menu={classSelector} navBackClick={() => layer.close(true)}>
      <MarkingOverview
        facts={facts}
        title="批改情况"
        counts={<Counts state={state} />}
        hints={state.hints}
        footer={start}
      >
        <QorRefreshList head={state.head}>
          <Content state={state} />
        </QorRefreshList>
      </MarkingOverview>
    </QorSafeStack>
  )
})

const Counts = observer(function Counts({ state }: ViewProps) {
  const { overview, students } = state
  if (!overview) return null
  if (state.isByQuestion)
    return (
      <span>
        已提交 <OverviewCount group="marked">{overview.submitCount}</OverviewCount>
      </span>
    )
  // Both numbers come from the student lists and not from `submitCount`, so they add up to the
  // rows below: 5 students with 2 marked give 3 waiting.
  const markedCount = students.filter(({ marked }) => marked).length
  return (
    <>
      <span>
        待批改: <OverviewCount group="waiting">{students.length - markedCount}</OverviewCount>
      </span>
      <span>
        已批改: <OverviewCount group="marked">{markedCount}</OverviewCount>
      </span>
    </>
  )
})

const Content = observer(function Content({ state }: ViewProps) {
  // kept here, where they outlast a change of class or mode
  const [expanded, setExpanded] = useState({ padStudents: true, paperStudents: true })
  const { overview, load } = state
  // A hook has to run on each render, so this stands before the early returns.
  useNextScreens(overview !== undefined)
  // Failure is asked first: a failed load has no overview either, and would otherwise look like
  // one that is still loading.
  if (load.status === 'failed')
    return (
      <QorLoadView failure={load.failure} tip="加载失败，请重试" retry={() => state.loadAnew()} />
    )
  // This appears only while there are no counts at all. During a reload the overview keeps its old
  // value, and the list stays on screen.
  if (!overview) return <QorLoadView />
  // By student, both lists are drawn even without entries, each with its own empty text, so
  // `canStart` is not asked here.
  if (!state.isByQuestion)
    return (['padStudents', 'paperStudents'] as const).map((list) => (
      <OverviewStudents
        key={list}
        title={<span className="classwork-overview__list">{listNames[list]}</span>}
        students={overview[list]}
        empty={<EmptyView tip="暂无学生提交" height={180} />}
        isExpanded={expanded[list]}
        onToggle={() => setExpanded({ ...expanded, [list]: !expanded[list] })}
        badgeOf={({ errorCount }) => String(errorCount)}
        onMark={(student) => void state.mark({ student })}
      />
    ))
  // With an overview by question, `canStart` fails for one of two reasons: nobody has submitted,
  // or there are no sections to mark. The submit count tells which text fits.
  if (!state.canStart)
    return <QorEmptyView tip={overview.submitCount > 0 ? '本场作业无主观题' : '暂无学生提交'} />
  return (
    <OverviewQuestions
      sections={overview.questionSections}
      percentOf={progressOf}
      onMark={(question) => void state.mark({ question })}
    />
  )
})
