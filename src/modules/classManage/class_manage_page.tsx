/*
 * Shows the classes of one grade as cards, with a menu of grades in the top bar. The frame waits
 * for the right, then one loader waits for the grades and a second, inside it, for the classes.
 * Taps and menu choices go back to the page state as indexes, so the order on screen has to be the
 * order of the state's lists.
 */
import { observer } from 'mobx-react-lite'
import { QorRefreshList } from '../../common/list/qor_refresh_list'
import { QorEmptyView } from '../../common/load/qor_empty_view'
import { QorLoaded } from '../../common/load/qor_loaded'
import { CommonTextMenuBtn } from '../../common/pickers/common_text_menu_btn'
import { DictionaryUtils } from '../../global/dictionary_utils'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import { OwnPicture } from '../../kit/frame/own_picture'
import { ClassManageFrame } from './class_manage_frame'
import { ClassManagePageState } from './class_manage_page_state'
import { classDisplayName, type UserClassBean } from './model/user_class_bean'
import './class_manage_cards.css'

const noClasses = <QorEmptyView tip="此年级暂时没有班级数据" />

/** The way into class management: the classes, grade by grade. */
export const ClassManagePage = observer(function ClassManagePage() {
  const state = useScreenState(() => new ClassManagePageState())
  // The names stand in the order of the grade codes, so the chosen index fits selectGrade
  // unchanged. Until the grades have come the menu is empty.
  const gradeSwitch = (
    <CommonTextMenuBtn
      dataSource={(state.grades.value ?? []).map((code) =>
        DictionaryUtils.getNameByGradeCode(code),
      )}
      selectedIndex={state.gradeIndex}
      onSelected={(index) => state.selectGrade(index)}
    />
  )
  // The index is a place in the loaded list, which openClass looks up again. Sorting or filtering
  // here alone would open the wrong class.
  const cards = (classes: UserClassBean[]) => (
    <QorRefreshList head={state.head}>
      <div className="class-manage-cards">
        {classes.map((one, index) => (
          <ClassInfoCell key={String(one.id)} info={one} onTap={() => state.openClass(index)} />
        ))}
      </div>
    </QorRefreshList>
  )
  return (
    <ClassManageFrame right={state.right} menu={gradeSwitch}>
      <QorLoaded load={state.grades} empty={noClasses}>
        {() => (
          <QorLoaded load={state.classes} empty={noClasses}>
            {cards}
          </QorLoaded>
        )}
      </QorLoaded>
    </ClassManageFrame>
  )
})

function ClassInfoCell({ info, onTap }: { info: UserClassBean; onTap: () => void }) {
  // Two head teachers are shown as "A,B". Without any, the joined text is empty and the card shows
  // a dash; the counts use ?? instead, so that a 0 stays a 0 and only an absent count becomes a
  // dash.
  const heads = info.headTeacherList.map(({ name }) => name).join(',')
  return (
    <ZVInkWell callBack={onTap} className="class-manage-card">
      <span className="class-manage-card__title">
        <OwnPicture src="images/class_manager_static_image.svg" alt="" width={28} height={28} />
        {classDisplayName(info)}
      </span>
      <span className="class-manage-card__facts">
        <span>班主任: {heads || '-'}</span>
        <span>学生人数: {info.stuCount ?? '-'}</span>
        <span>任课老师: {info.courseTeacherCount ?? '-'}</span>
      </span>
    </ZVInkWell>
  )
}
