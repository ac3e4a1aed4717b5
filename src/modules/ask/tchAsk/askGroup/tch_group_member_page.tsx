/*
 * Lets the user tick students class by class and hands back the chosen ones. One
 * `TchGroupMemberPageState` is shared by the class bar, the student rows and the sheet of chosen
 * members, so a tick in one shows in the others. Two loads are nested: the classes come first, and
 * the students of the current class show inside them. Ticks stay in the state until the confirm
 * button closes the page with them as `selectDTO`.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { MenuArrow } from '../../../../common/icons/arrows'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import { QorSelectionBar, QorSelectionSheet } from '../../../../common/pickers/qor_selection'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { useLayer } from '../../../../kit/navigation/zv_navigator_view'
import { ZVSheet } from '../../../../kit/sheets/zv_sheet'
import type { QorAskUser } from '../../model/qor_ask_user'
import { TickBox } from '../../views/tick_box'
import { AskGradePicker } from './ask_grade_picker'
import { classLabel, TchGroupMemberPageState } from './tch_group_member_page_state'
import './ask_group.css'

interface Props {
  state: TchGroupMemberPageState
}

const closedByButton = { isDismissible: false, enableDrag: false }

export const TchGroupMemberPage = observer(function TchGroupMemberPage({
  args,
}: PageProps<'/TchGroupMemberPage'>) {
  const layer = useLayer<'/TchGroupMemberPage'>()
  const state = useScreenState(() => new TchGroupMemberPageState(args))
  // Taken apart so that `reload` below can be `loadClasses`, which goes on to load the students of
  // a class; starting `classes` alone would leave the students unloaded.
  const { value, status, failure } = state.classes
  const showChoice = () =>
    ZVSheet.sheet(() => <TchTchGroupMemberDialog state={state} />, closedByButton)
  return (
    <QorSafeStack title="选择成员">
      <div className="ask-group">
        <div className="ask-group__card">
          <ClassBar state={state} />
          <div className="ask-group__list ask-group__list--scrolling">
            <QorLoaded load={{ value, status, failure, reload: () => state.loadClasses() }}>
              {() => (
                <QorLoaded load={state.students}>
                  {(students) => (
                    <div className="ask-group__students">
                      {students.map((one) => (
                        <StudentRow key={String(one.id)} state={state} student={one} />
                      ))}
                    </div>
                  )}
                </QorLoaded>
              )}
            </QorLoaded>
          </div>
        </div>
        <QorSelectionBar
          count={state.chosen.length}
          emptyText="未选择"
          onDetails={showChoice}
          onConfirm={() => layer.close({ selectDTO: state.chosen })}
        />
      </div>
    </QorSafeStack>
  )
})

/**
 * Choosing another class only starts another load of `students`. `chosen` is a list apart from it,
 * so ticks made in one class outlast a look at the next.
 */
const ClassBar = observer(function ClassBar({ state }: Props) {
  const [pickerOpen, setPickerOpen] = useState(false)
  const { classes, students } = state
  const current = students.query
  // There is no query until `loadClasses` has found a class to start with, so the bar stays away
  // while it has no class to name.
  if (!current) return null
  const picker = () => (
    <AskGradePicker
      dataSource={classes.value ?? []}
      current={current}
      selectCallback={(classorg) => void students.start(classorg)}
    />
  )
  // The flag only turns the arrow. It is held until the sheet's `result` settles, which covers a
  // sheet closed without another class as well.
  const pick = async () => {
    setPickerOpen(true)
    await ZVSheet.sheet(picker, closedByButton).result
    setPickerOpen(false)
  }
  return (
    <div className="ask-group__bar">
      <TickBox
        label="全班"
        mark={state.hasWholeClass}
        onTap={() => state.toggleClass()}
        className="ask-group__whole-class"
      />
      <ZVInkWell callBack={() => void pick()} clickGap={300} className="ask-group__class">
        {classLabel(current)}
        <MenuArrow isOpen={pickerOpen} />
      </ZVInkWell>
    </div>
  )
})

/**
 * A tap goes to `toggle` whatever the mark is. For the fixed student, once chosen, the state keeps
 * the tick, so the row needs no case of its own.
 */
const StudentRow = observer(function StudentRow({
  state,
  student,
}: Props & { student: QorAskUser }) {
  return (
    <TickBox
      mark={state.markOf(student)}
      onTap={() => state.toggle(student)}
      className="ask-group__student"
    >
      <span>{student.name}</span>
      <small>{student.stuNo || '-'}</small>
      <small>{student.username}</small>
    </TickBox>
  )
})

const TchTchGroupMemberDialog = observer(function TchTchGroupMemberDialog({ state }: Props) {
  // Without `onRemove` the sheet has no way to take the fixed student out, which matches `untick`.
  // In a free group `fixed` is undefined, so each entry gets its callback.
  const entries = state.chosen.map((member) => ({
    key: String(member.id),
    label: (
      <>
        {member.name} <small>({member.className})</small>
      </>
    ),
    onRemove: member.id === state.fixed?.id ? undefined : () => state.toggle(member),
  }))
  // a phone on its side gives it its whole height
  return <QorSelectionSheet height="max(60vh, min(100vh, 420px))" entries={entries} />
})
