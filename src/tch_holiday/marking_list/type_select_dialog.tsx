/*
 * Asks in a dialog which module of a topic is meant and hands the chosen code to the caller.
 * Marking and reopening share the dialog and differ in the title and in how the choices are made.
 * A choice's status decides whether it can be tapped and which note or reason stands beside it.
 */
import type { ReactNode } from 'react'
import { TimeUtils } from '../../common/format/time_utils'
import { ZVChoiceAlert } from '../../kit/alerts/zv_choice_alert'
import { ZVDialog } from '../../kit/alerts/zv_dialog'
import { ZVToast } from '../../kit/feedback/zv_toast'
import {
  getMarkingTypeName,
  type HomeworkMarkingTaskModel,
} from '../../modules/homeworkMarking/models/homework_marking_task_model'
import { unpublished } from '../topic_list/topic_entries'
import { markingChoices, type ModuleChoice, reopenChoices } from './module_choices'
import './type_select_dialog.css'

type OnTypeSelected = (type: string) => void

export function showMarkingTypeSelectDialog(
  taskModel: HomeworkMarkingTaskModel,
  onTypeSelected: OnTypeSelected,
): void {
  // The choices are worked out once, before the dialog shows. A module whose start passes while
  // the dialog is open stays pending until it is opened again.
  show({ title: '批改', choices: markingChoices(taskModel), taskModel, onTypeSelected })
}

export function showReopenTypeSelectDialog(
  taskModel: HomeworkMarkingTaskModel,
  onTypeSelected: OnTypeSelected,
): void {
  show({ title: '重开练习', choices: reopenChoices(taskModel), taskModel, onTypeSelected })
}

function show(props: TypeSelectDialogProps): void {
  // The dialog can be dismissed beside its box, and then onTypeSelected is not called.
  ZVDialog.show(() => <TypeSelectDialog {...props} />, { barrierDismissible: true })
}

interface TypeSelectDialogProps {
  title: string
  choices: ModuleChoice[]
  taskModel: HomeworkMarkingTaskModel
  onTypeSelected: OnTypeSelected
}

/** Asks which module of a topic is meant. */
function TypeSelectDialog({ title, choices, taskModel, onTypeSelected }: TypeSelectDialogProps) {
  // Unpublished and pending modules get no callback. A module whose marking is finished gets the
  // toast instead of the selection, in the reopen dialog too.
  const callBackOf = ({ code, status }: ModuleChoice) => {
    if (status !== 'enabled') return undefined
    return taskModel.isTypeMarkFinished(code) ? tellFinished : () => onTypeSelected(code)
  }
  // A finished module is marked to stay, since its tap opens no page and the user may want another
  // module. A pending one gets no reason, because its note already says when it opens.
  return (
    <ZVChoiceAlert
      title={title}
      titleStyle={{ fontSize: 18, fontWeight: 500 }}
      subTitle={taskModel.name}
      choices={choices.map((one) => ({
        text: <ModuleName {...one} />,
        note: noteOf(one),
        reason: one.status === 'unpublished' ? unpublished : undefined,
        callBack: callBackOf(one),
        stays: taskModel.isTypeMarkFinished(one.code),
      }))}
      className="type-select-dialog"
    />
  )
}

const tellFinished = () => ZVToast.show('本次练习已结束批改，如需重开请联系备课组长')

/**
 * Only undefined hides the count, so 0 is shown as (0). Reopening passes no counts, and its names
 * stand alone.
 */
function ModuleName({ code, count }: ModuleChoice) {
  return (
    <>
      {getMarkingTypeName(code)}
      {count !== undefined && <em> ({count})</em>}
    </>
  )
}

/**
 * The time is the start for a pending module and the end for an enabled one. With a start on the
 * 10th and an end on the 20th, the note names the 10th until then and the 20th afterwards, even
 * once that has passed.
 */
function noteOf({ status, time }: ModuleChoice): ReactNode {
  const when = TimeUtils.formatDateTimeStamp(time)
  if (!when || status === 'unpublished') return undefined
  if (status === 'enabled') return `${when} 截止`
  return (
    <>
      将于 <em>{when}</em> 开放
    </>
  )
}
