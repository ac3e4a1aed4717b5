/*
 * Shows a sheet of roles to tick and stores the choice on confirmation. The chosen list lives in
 * the state object: a tap on a role toggles it there, and the observer draws the ticks again. A
 * successful save first tells the caller and then closes the sheet, while a failed one leaves it
 * open with the choice intact.
 */
import { observer } from 'mobx-react-lite'
import { Tick } from '../../../common/icons/tick'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { DictionaryUtils } from '../../../global/dictionary_utils'
import type { QorId } from '../../../json/qor_json'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { ZVConfirmBar } from '../../../kit/sheets/zv_confirm_bar'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import { PublishSettingState } from './publish_setting_state'
import './teacher_publish_setting_bottom_sheet.css'

/**
 * The order here is the order on the screen. A loaded role that is missing here gets no button,
 * but it stays in the list and is stored again with the rest.
 */
const offeredRoles = [
  'SCHOOLADMIN',
  'ACADEMICADMIN',
  'GRADELEADER',
  'TEAMLEADER',
  'LESSONLEADER',
  'HEADTEACHER',
  'COURSETEACHER',
]

interface TeacherPublishSettingBottomSheetProps {
  classworkId: QorId
  onSaved: () => void
}

/** Lets a leader choose the roles that may see the analysis of a classwork, for all its classes. */
export const TeacherPublishSettingBottomSheet = observer(function TeacherPublishSettingBottomSheet({
  classworkId,
  onSaved,
}: TeacherPublishSettingBottomSheetProps) {
  const state = useScreenState(() => new PublishSettingState(classworkId))
  const layer = useLayer()
  const confirm = async () => {
    if (!(await state.save())) return
    onSaved()
    layer.close()
  }
  // No chosen role is a valid state, so isEmpty is fixed to false and the buttons still appear for
  // a first tick. The confirm bar has no action until the roles are loaded; an empty list is
  // truthy, so confirming with none ticked is possible.
  return (
    <ZVCommonSheet title="教师公布设置">
      <ZVPopupList className="publish-setting">
        <p className="publish-setting__prompt">请选择教师公布成绩的角色：</p>
        <div className="publish-setting__roles">
          <QorLoaded load={state.roles} isEmpty={() => false}>
            {(chosen) =>
              offeredRoles.map((role) => (
                <Role key={role} code={role} isChosen={chosen.includes(role)} state={state} />
              ))
            }
          </QorLoaded>
        </div>
        <p className="publish-setting__note">
          所有班级统一设置教师公布对象。点击确定后，已勾选的角色在上传答题卡/学生平板作业批改后可查看作业分析
        </p>
      </ZVPopupList>
      <ZVConfirmBar onConfirm={state.roles.value && (() => void confirm())} />
    </ZVCommonSheet>
  )
})

/**
 * Gets isChosen from outside and uses the state only to toggle, so it needn't observe anything
 * itself.
 */
function Role(props: { code: string; isChosen: boolean; state: PublishSettingState }) {
  const { code, isChosen, state } = props
  return (
    <ZVInkWell
      callBack={() => state.toggle(code)}
      clickGap={0}
      pressed={isChosen}
      className="publish-setting__role"
    >
      <Tick mark={isChosen} size={16} />
      {DictionaryUtils.getRoleName(code)}
    </ZVInkWell>
  )
}
