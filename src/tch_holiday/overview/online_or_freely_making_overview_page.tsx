import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { QorEmptyView } from '../../common/load/qor_empty_view'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { CommonTextMenuBtn } from '../../common/pickers/common_text_menu_btn'
import { CommonTextPickerSheet } from '../../common/pickers/common_text_picker_sheet'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { ZVSingleBtnView } from '../../kit/buttons/zv_single_btn_view'
import { useScreenState } from '../../kit/life/use_screen_state'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { getMarkingTypeName } from '../../modules/homeworkMarking/models/homework_marking_task_model'
import type { HolidayMarkingOverviewArguments } from '../homework_arguments'
import { MarkingOverviewState, type MarkingWay } from './marking_overview_state'
import { OverviewQuestions } from './overview_questions'
import { OverviewStudents } from './overview_students'
import { UnSubmitStudentSheet } from './un_submit_student_sheet'
import './online_or_freely_making_overview_page.css'

const ways: MarkingWay[] = ['byQuestion', 'byPerson']
const wayNames = { byQuestion: '按题批改', byPerson: '按人批改' }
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
  return (
    <QorSafeStack title={args.homework_name} actions={classSelector}>
      <div className="marking-overview">
        <div className="marking-overview__facts">
          <div className="marking-overview__fact">
            {moduleName ?? '练习'}截止时间<span>{state.deadline}</span>
          </div>
          {state.isByClass && state.needMark && <ClassFacts state={state} />}
        </div>
        <h2 className="marking-overview__title">{moduleName}批改情况</h2>
        <div className="marking-overview__body">
          <Progress state={state} />
        </div>
        {state.needMark && (
          <ZVSingleBtnView
            title="立即批改"
            bgColor="var(--main-color)"
            callBack={state.hasCanMarkData ? () => state.markNow() : undefined}
          />
        )}
      </div>
    </QorSafeStack>
  )
})

const ClassFacts = observer(function ClassFacts({ state }: ViewProps) {
  const missing = state.detail.value?.unCommitStuInfos ?? []
  const missingSheet = () => <UnSubmitStudentSheet students={missing} />
  const wayPicker = () => (
    <CommonTextPickerSheet
      title="选择批改方式"
      dataSource={ways.map((way) => wayNames[way])}
      selectedIndex={ways.indexOf(state.way)}
      onSelected={(index) => state.selectWay(ways[index] ?? state.way)}
    />
  )
  return (
    <>
      <SheetFact name="批改方式" sheet={wayPicker}>
        {wayNames[state.way]}
      </SheetFact>
      <SheetFact name="未提交" sheet={missingSheet}>
        <em>{missing.length}</em> 人
      </SheetFact>
    </>
  )
})

function SheetFact(props: { name: string; sheet: () => ReactNode; children: ReactNode }) {
  return (
    <ZVInkWell
      callBack={() => ZVSheet.sheet(props.sheet)}
      clickGap={300}
      className="marking-overview__fact"
    >
      {props.name}
      <span>{props.children}</span>
      <img src="images/shchedule_item_arrow_right.svg" alt="" width={5} height={9} />
    </ZVInkWell>
  )
}

const Progress = observer(function Progress({ state }: ViewProps) {
  // kept here, where they outlast a change of class or way
  const [expanded, setExpanded] = useState({ waiting: true, marked: true })
  const { way, needMark, hasCanMarkData } = state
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
            onMark={(seq) => state.markQuestion(seq)}
          />
        ) : (
          (['waiting', 'marked'] as const).map((group) => (
            <OverviewStudents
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
