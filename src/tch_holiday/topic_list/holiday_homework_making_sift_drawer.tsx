/*
 * Draws the drawer that filters topics by subject, air date and content. Taps go to a
 * SiftDrawerState, which holds a working copy of the filter, and the observers redraw from that
 * copy. The caller hears of the choices only through onConfirm, so leaving the drawer without
 * confirming changes nothing for it.
 */
import { observer } from 'mobx-react-lite'
import { TimeUtils } from '../../common/format/time_utils'
import { Tick } from '../../common/icons/tick'
import { QorDatePicker } from '../../common/pickers/qor_date_picker'
import { FilterDrawer } from '../../global/filter/filter_drawer_popup_view'
import { FilterOptionGrid } from '../../global/filter/filter_option_grid'
import type { QorId } from '../../json/qor_json'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { SiftDrawerState } from './sift_drawer_state'
import { contentTypes, type TopicFilter } from './topic_filter'
import './holiday_homework_making_sift_drawer.css'

export interface SiftDrawerOffer {
  /** Given, only this task's subjects are offered. */
  holidayTaskId?: QorId
  /**
   * Left out, all the content types are offered.
   */
  typeList?: readonly string[]
}

interface SiftDrawerProps extends SiftDrawerOffer {
  /** Copied once, on opening. */
  filter: TopicFilter
  /**
   * Gets the working copy as it stands at the moment of confirming.
   */
  onConfirm: (filter: TopicFilter) => void
}

/** The filter of a holiday task's topics. */
export const HolidayHomeworkMakingSiftDrawer = observer(function HolidayHomeworkMakingSiftDrawer(
  props: SiftDrawerProps,
) {
  const { holidayTaskId, typeList = contentTypes, onConfirm } = props
  // The factory reads the filter and the task when the state is made, so later changes of these
  // props do not reach an open drawer.
  const state = useScreenState(() => new SiftDrawerState(props.filter, holidayTaskId))
  const { filter } = state
  // "All subjects" has the code '' in the grid but is undefined in the filter: the ?? '' marks it
  // as selected, and chooseSubject() turns '' back into undefined.
  return (
    <FilterDrawer onConfirm={() => onConfirm(filter)}>
      <FilterOptionGrid
        label="科目："
        options={state.subjects}
        selected={{ code: filter.currentSubjectCode ?? '' }}
        onSelected={({ code }) => state.chooseSubject(code)}
      />
      <Dates state={state} />
      <FilterOptionGrid
        label="内容："
        options={typeList.map((name) => ({ code: name, name }))}
        selected={{ code: filter.currentType }}
        onSelected={({ code }) => state.chooseType(code)}
      />
    </FilterDrawer>
  )
})

/**
 * An observer itself, since it reads the filter from the state; it takes the whole state so that
 * each tap can call a method on it.
 */
const Dates = observer(function Dates({ state }: { state: SiftDrawerState }) {
  const { startDatetime, endDatetime, onlyToday } = state.filter
  return (
    <div className="sift-dates">
      视频开播日期：
      <div className="sift-dates__line">
        <Day name="开始日期" time={startDatetime} onChosen={(day) => state.chooseStart(day)} />
        -
        <Day name="结束日期" time={endDatetime} onChosen={(day) => state.chooseEnd(day)} />
      </div>
      <div className="sift-dates__line">
        <ZVInkWell
          callBack={() => state.toggleOnlyToday()}
          clickGap={0}
          pressed={onlyToday}
          className="sift-dates__today"
        >
          <Tick mark={onlyToday} size={16} />
          只看今天
        </ZVInkWell>
        <ZVInkWell callBack={() => state.resetDates()} clickGap={0} className="sift-dates__reset">
          重置日期
        </ZVInkWell>
      </div>
    </div>
  )
})

/**
 * Needs no observer: it gets plain values, and Dates redraws it when they change.
 */
function Day(props: { name: string; time: number | undefined; onChosen: (day: Date) => void }) {
  const { name, time, onChosen } = props
  // Compared with undefined and not by truth, so that a time of 0 still counts as a day.
  const day = time === undefined ? undefined : new Date(time)
  // The picker starts from the day already chosen, if any. The chosen Date goes on as it is; the
  // state moves it to the start or the end of that day.
  const pick = () =>
    ZVSheet.sheet(() => (
      <QorDatePicker title={`选择${name}`} initialDateTime={day} onConfirm={onChosen} />
    ))
  // With no time to format, the button shows its name, such as 开始日期, in place of a date.
  return (
    <ZVInkWell callBack={pick} className={`sift-dates__day ${day ? '' : 'sift-dates__day--empty'}`}>
      {TimeUtils.formatDateTimeStamp(time, 'yyyy.MM.dd') || name}
    </ZVInkWell>
  )
}
