import { TimeUtils } from '../../common/format/time_utils'
import { RowArrow } from '../../common/icons/arrows'
import { ZVDialog } from '../../kit/alerts/zv_dialog'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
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
  show({ title: '批改', choices: markingChoices(taskModel), taskModel, onTypeSelected })
}

export function showReopenTypeSelectDialog(
  taskModel: HomeworkMarkingTaskModel,
  onTypeSelected: OnTypeSelected,
): void {
  show({ title: '重开练习', choices: reopenChoices(taskModel), taskModel, onTypeSelected })
}

function show(props: TypeSelectDialogProps): void {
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
  const layer = useLayer()
  const choose = (code: string) => {
    if (taskModel.isTypeMarkFinished(code)) {
      ZVToast.show('本次练习已结束批改，如需重开请联系备课组长')
      return
    }
    layer.close()
    onTypeSelected(code)
  }
  return (
    <div className="type-select-dialog">
      <h2 className="type-select-dialog__title">{title}</h2>
      <p className="type-select-dialog__name">{taskModel.name}</p>
      <div className="type-select-dialog__items">
        {choices.map((one) => (
          <TypeItem key={one.code} {...one} onTap={() => choose(one.code)} />
        ))}
      </div>
    </div>
  )
}

function TypeItem({ code, status, count, time, onTap }: ModuleChoice & { onTap: () => void }) {
  const when = TimeUtils.formatDateTimeStamp(time)
  return (
    <ZVInkWell
      callBack={status === 'enabled' ? onTap : undefined}
      className="type-select-dialog__item"
    >
      <span className="type-select-dialog__texts">
        <span>
          {getMarkingTypeName(code)}
          {count !== undefined && <em> ({count})</em>}
        </span>
        {status === 'pending' && when && (
          <small>
            将于 <em>{when}</em> 开放
          </small>
        )}
        {status === 'enabled' && when && <small>{when} 截止</small>}
      </span>
      {status === 'unpublished' && <small>{unpublished}</small>}
      {status === 'enabled' && <RowArrow />}
    </ZVInkWell>
  )
}
