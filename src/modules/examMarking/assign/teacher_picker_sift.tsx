/*
 * Shows the school, grade and subject choices in a drawer and hands the result over on
 * confirmation. Choices change a draft held by the drawer's state, so the list behind it stays as
 * it is until then. The school decides which grades and subjects are loaded, and the grade decides
 * which subjects are offered. The school field stands outside the loaded part, so another school
 * can be chosen even when the courses of this one fail to load.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { FoldArrow } from '../../../common/icons/arrows'
import { Tick } from '../../../common/icons/tick'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { FilterDrawer } from '../../../global/filter/filter_drawer_popup_view'
import { FilterOptionGrid } from '../../../global/filter/filter_option_grid'
import { gradeOptions, subjectOptions } from '../../../global/filter/grade_and_subjects'
import type { QorId } from '../../../json/qor_json'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import {
  type PaperSchool,
  type TeacherFilter,
  TeacherPickerSiftState,
} from './teacher_picker_sift_state'
import './teacher_picker_sift.css'

interface TeacherPickerSiftProps {
  examPaperId: QorId
  /**
   * The starting point of the draft; it isn't changed by what is chosen here.
   */
  applied: TeacherFilter
  onApply: (filter: TeacherFilter) => void
}

/** The drawer in which school, grade and subject of the listed teachers are chosen. */
export const TeacherPickerSift = observer(function TeacherPickerSift(
  props: TeacherPickerSiftProps,
) {
  const state = useScreenState(() => new TeacherPickerSiftState(props.examPaperId, props.applied))
  const { filter } = state
  // The filter handed over is always complete: fields that weren't touched keep their applied
  // values.
  return (
    <FilterDrawer onConfirm={() => props.onApply(filter)}>
      <SchoolField state={state} />
      <QorLoaded load={state.courses}>
        {(courses) => (
          <>
            <FilterOptionGrid
              label="年级："
              options={gradeOptions(courses)}
              selected={filter.grade}
              onSelected={(grade) => state.choose({ grade })}
            />
            <FilterOptionGrid
              label="学科："
              options={subjectOptions(courses, filter.grade.code)}
              selected={filter.subject}
              onSelected={(subject) => state.choose({ subject })}
            />
          </>
        )}
      </QorLoaded>
    </FilterDrawer>
  )
})

const SchoolField = observer(function SchoolField({ state }: { state: TeacherPickerSiftState }) {
  const [isOpen, setOpen] = useState(false)
  const { schools, filter } = state
  const toggle = () => {
    // Opening the list is also the way to retry after a failure. A list that is loaded or still
    // loading isn't asked for again, and closing never starts a request.
    if (!isOpen && schools.status === 'failed') void schools.reload()
    setOpen(!isOpen)
  }
  return (
    <div className="teacher-picker-sift__school">
      学校：
      <ZVInkWell
        callBack={toggle}
        clickGap={0}
        pressed={isOpen}
        className="teacher-picker-sift__field"
      >
        {filter.school.name}
        <FoldArrow isOpen={isOpen} isLarge />
      </ZVInkWell>
      {isOpen && (
        <SelectorSchoolPopup
          dataSource={schools.value ?? []}
          selectedSchoolId={filter.school.schoolId}
          selectedCallback={(school) => {
            // Folds the list first; choosing then sets the school and starts loading its courses.
            setOpen(false)
            state.choose({ school })
          }}
        />
      )}
    </div>
  )
})

function SelectorSchoolPopup(props: {
  /**
   * Empty while the schools are loading or if they failed, so the popup opens without entries and
   * fills when they arrive.
   */
  dataSource: readonly PaperSchool[]
  selectedSchoolId: QorId
  selectedCallback: (school: PaperSchool) => void
}) {
  return (
    <div className="teacher-picker-sift__schools">
      <ZVPopupList choice={props.selectedSchoolId} role="menu">
        {props.dataSource.map((school) => {
          // Tapping the chosen school does nothing: the list stays open and its courses aren't
          // loaded a second time.
          const isChosen = school.schoolId === props.selectedSchoolId
          return (
            <ZVInkWell
              key={school.schoolId}
              role="menuitemradio"
              pressed={isChosen}
              callBack={() => isChosen || props.selectedCallback(school)}
            >
              {school.name}
              {isChosen && <Tick mark size={18} />}
            </ZVInkWell>
          )
        })}
      </ZVPopupList>
    </div>
  )
}
