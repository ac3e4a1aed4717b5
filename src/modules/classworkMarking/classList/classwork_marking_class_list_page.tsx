/*
 * Shows the classes of a classwork as cards, with a bar above them for operations on all at once.
 * One page state serves the whole screen: it holds the loaded classes, and both the cards and the
 * bar pass their operations to it. After the publishing settings are saved, the classes are loaded
 * again.
 */
import { observer } from 'mobx-react-lite'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ClassBatch, ClassCards } from '../../../global/task_tab/class_card'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { ClassworkMarkingClassListCell } from './classwork_marking_class_list_cell'
import { ClassworkMarkingClassListPageState } from './classwork_marking_class_list_page_state'
import { TeacherPublishSettingBottomSheet } from './teacher_publish_setting_bottom_sheet'

/** The classes or groups of a classwork, with the ways to mark, finish and publish them. */
export function ClassworkMarkingClassListPage({
  args,
}: PageProps<'/ClassworkMarkingClassListPage'>) {
  const state = useScreenState(() => new ClassworkMarkingClassListPageState(args))
  const showSetting = () =>
    ZVSheet.sheet(() => (
      <TeacherPublishSettingBottomSheet
        classworkId={args.classwork_id}
        onSaved={() => void state.classes.reload()}
      />
    ))
  const setting = (
    <ZVSingleBtn callBack={showSetting} label="教师公布设置" btnWidth={48} btnHeight={48}>
      <OwnPicture src="images/ic_teacher_publish_setting.svg" alt="" width={20} height={20} />
    </ZVSingleBtn>
  )
  // This component is no observer, so it doesn't follow later changes of what it reads here. The
  // counts change with the classes and are therefore read in Batch, which is one.
  return (
    <QorSafeStack
      title={state.isGroup ? '分组列表' : '班级列表'}
      actions={args.show_setting && setting}
    >
      <ClassCards title={args.classwork_name} above={<Batch state={state} />} load={state.classes}>
        {(progress) => <ClassworkMarkingClassListCell progress={progress} page={state} />}
      </ClassCards>
    </QorSafeStack>
  )
}

const Batch = observer(function Batch({ state }: { state: ClassworkMarkingClassListPageState }) {
  const { finishedCount, operablePublishedCount, total, operations } = state.batch
  // The summary waits for a loaded value, so no zeros stand there before it. With 3 finished, 1
  // published and 3 in all it ends in 3/1/3. Where offersBatch is false, the summary stays and
  // only the operations go.
  return (
    <ClassBatch
      summary={
        state.classes.value &&
        `已结束/已公布/全部：${finishedCount}/${operablePublishedCount}/${total}`
      }
      operations={state.offersBatch ? operations : []}
      onOperate={(operation) => void state.operateOnAll(operation)}
    />
  )
})
