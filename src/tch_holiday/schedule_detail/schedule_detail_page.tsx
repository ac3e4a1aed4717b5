/*
 * Builds the page that lists the students of a class by whether their punch-in or reading is
 * corrected yet, and leads on to the correction. `ScheduleDetailState` holds the class, the loaded
 * detail and the two lists of students; `QorLoaded` hands the detail to the parts below once it is
 * there. `Overview` draws the counts and names of those who have not handed in, and `Section`
 * draws one group of rows. Taps end in methods of the state, apart from folding, which the page
 * keeps itself, and the dialog of students who do not take part.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { needsCorrection } from '../../audio_homework/correction_record'
import { AHAppBar } from '../../audio_homework/views/ah_app_bar'
import { FoldArrow, RowArrow } from '../../common/icons/arrows'
import { EmptyView } from '../../common/load/empty_view'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { QorPortrait } from '../../common/people/qor_portrait'
import { CommonTextMenuBtn } from '../../common/pickers/common_text_menu_btn'
import { ReadMoreText } from '../../common/text/read_more_text'
import { ZVAlertBox, ZVAlertClose } from '../../kit/alerts/zv_alert_box'
import { ZVDialog } from '../../kit/alerts/zv_dialog'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import { OwnPicture } from '../../kit/frame/own_picture'
import { HDEnumDefine } from '../../modules/homework/hd_enum_define'
import { ScheduleDetailState } from './schedule_detail_state'
import type {
  ScheduleOrReadingDetailModel,
  ScheduleOrReadingStuInfo,
} from './schedule_or_reading_detail_model'
import './schedule_detail_page.css'

interface DetailProps {
  state: ScheduleDetailState
  detail: ScheduleOrReadingDetailModel
}

/** The page from which the punch-ins or readings of a class are corrected. */
export const ScheduleDetailPage = observer(function ScheduleDetailPage({
  args,
}: PageProps<'/ScheduleDetailPage'>) {
  const state = useScreenState(() => new ScheduleDetailState(args))
  // kept here, where they outlast a change of class
  const [expanded, setExpanded] = useState({ waiting: true, marked: true })
  // Choosing another class selects it by its index in `classLabels`. Choosing the one already
  // shown reloads the detail, so the menu also serves to refresh the page.
  const topBar = (
    <AHAppBar
      title={args.homework_name}
      menu={
        <CommonTextMenuBtn
          dataSource={state.classLabels}
          selectedIndex={state.classIndex}
          onSelected={(index) => state.selectClass(index)}
          onReselected={() => void state.detail.reload()}
        />
      }
    />
  )
  // Everything inside `QorLoaded` can rely on `detail` being there. If nobody has handed in, the
  // empty view appears below the heading. Both groups are tried in any case, as `Section` leaves
  // itself out when it has no students.
  return (
    <QorSafeStack title={args.homework_name} topBar={topBar}>
      <div className="schedule-detail">
        <QorLoaded load={state.detail}>
          {(detail) => (
            <>
              <Overview state={state} detail={detail} />
              <div className="schedule-detail__tips">
                <h2>批改情况</h2>
                {detail.aimarking && (
                  <ZVInkWell callBack={() => state.jumpToAiCheckPage()}>AI检查</ZVInkWell>
                )}
              </div>
              {detail.submittedStuInfos.length === 0 && (
                <EmptyView tip="暂无学生提交作业" height={320} />
              )}
              {(['waiting', 'marked'] as const).map((group) => (
                <Section
                  key={group}
                  {...{ state, detail, group }}
                  isExpanded={expanded[group]}
                  onToggle={() => setExpanded({ ...expanded, [group]: !expanded[group] })}
                />
              ))}
            </>
          )}
        </QorLoaded>
      </div>
    </QorSafeStack>
  )
})

function Overview({ state, detail }: DetailProps) {
  // Empty names are dropped before joining, so that no two separators meet: '甲', '' and '乙' give
  // 甲、乙. If no name is left, the text below is omitted, while the count of those who have not
  // handed in is still shown.
  const missing = detail.unSubmitNames.filter(Boolean).join('、')
  // Used only when there are names to list; otherwise the count gets no callback. The dialog keeps
  // the detail of the moment it was opened, so a later reload does not change it.
  const showUnjoined = () =>
    ZVDialog.show(() => <UnjoinDialog detail={detail} />, { barrierDismissible: true })
  return (
    <div className="schedule-detail__overview">
      <p className="schedule-detail__counts">
        <strong>{detail.unSubmitCount}</strong>
        人未提交，未参与学生：
        <ZVInkWell callBack={detail.unJoinNames.length > 0 ? showUnjoined : undefined}>
          {detail.unJoinCount}
        </ZVInkWell>
      </p>
      {missing && <ReadMoreText text={missing} />}
      <ZVInkWell callBack={() => state.showInstructions()} className="schedule-detail__guide">
        <OwnPicture src="images/practice_tips.svg" alt="" width={14} height={14} />
        {state.instructionsTitle}
      </ZVInkWell>
    </div>
  )
}

/**
 * The total comes from `unJoinCount` and the list from `unJoinNames`, two separate fields of the
 * detail. Names may repeat, so a row's key is its position.
 */
function UnjoinDialog({ detail }: Pick<DetailProps, 'detail'>) {
  return (
    <ZVAlertBox title="未参与学生名单" className="schedule-unjoined">
      <ZVAlertClose />
      <p>共{detail.unJoinCount}人</p>
      <ZVPopupList>
        <ul>
          {detail.unJoinNames.map((name, at) => (
            <li key={at}>{name}</li>
          ))}
        </ul>
      </ZVPopupList>
    </ZVAlertBox>
  )
}

interface SectionProps extends DetailProps {
  group: 'waiting' | 'marked'
  isExpanded: boolean
  onToggle: () => void
}

/**
 * An observer of its own, because it reads the student lists from the state: when a list changes,
 * its section can render again by itself.
 */
const Section = observer(function Section(props: SectionProps) {
  const { state, detail, group, isExpanded, onToggle } = props
  const isWaiting = group === 'waiting'
  const students = isWaiting ? state.waitingStudents : state.markedStudents
  // A group without students loses its head as well, unlike one that is merely folded, which keeps
  // its head and hides its rows.
  if (students.length === 0) return null
  const title = isWaiting ? '待批改' : '已批改'
  // The waiting head takes its number from `detail.unMarkedCount`, the marked head from the length
  // of its list. `jumpToCorrectPage` gets the whole list of the group with a position in it, so
  // the rows have to be drawn from that same array, unfiltered and in its order. Marked rows show
  // the text for their level, and a level that is not there is looked up as 0.
  return (
    <section className={`schedule-section schedule-section--${group}`} aria-label={title}>
      <ZVInkWell callBack={onToggle} clickGap={0} className="schedule-section__head">
        <span>
          {title} <em>{isWaiting ? detail.unMarkedCount : students.length}</em> 人
        </span>
        <FoldArrow isOpen={isExpanded} />
      </ZVInkWell>
      {isExpanded &&
        students.map((student, at) => (
          <ZVInkWell
            key={student.stuId}
            callBack={() => state.jumpToCorrectPage(students, at)}
            className="schedule-section__row"
          >
            <QorPortrait name={student.stuName} size={30} />
            <span className="schedule-section__name">{student.stuName}</span>
            {isWaiting && <SentBackBadge student={student} />}
            <em>{isWaiting ? '批改' : HDEnumDefine.levelStrMap.get(student.level ?? 0)}</em>
            <RowArrow />
          </ZVInkWell>
        ))}
    </section>
  )
})

/**
 * Only work whose level is `needsCorrection` gets a badge. `status` then tells whether the student
 * has handed in again (已修正) or still has to (待修正); with any other status there is no badge. Marked
 * rows do not use it, as they show the level itself.
 */
function SentBackBadge({ student: { level, status } }: { student: ScheduleOrReadingStuInfo }) {
  if (level !== needsCorrection) return null
  if (status === 'SUBMITED') return <small className="schedule-section__mended">已修正</small>
  return status === 'UN_SUBMIT' ? <small>待修正</small> : null
}
