/*
 * Draws a drawer with two option grids, grades and subjects, for filtering plans. Choices go into
 * the state's own copy of the filter, and the caller hears of them when the drawer is confirmed.
 * Until then the filter that was passed in stays as it was, so closing the drawer without
 * confirming drops the choices.
 */
import { observer } from 'mobx-react-lite'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorCommonUiSetting } from '../../../common/page/qor_common_ui_setting'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { FilterDrawer } from '../../../global/filter/filter_drawer_popup_view'
import { FilterOptionGrid } from '../../../global/filter/filter_option_grid'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { type AuditFilter, TchShareSiftViewState } from './tch_share_sift_view_state'

interface TchShareSiftViewProps {
  filter: AuditFilter
  onConfirm: (filter: AuditFilter) => void
}

/** The drawer that filters the auditor's plans. */
export const TchShareSiftView = observer(function TchShareSiftView(props: TchShareSiftViewProps) {
  const state = useScreenState(() => new TchShareSiftViewState(props.filter))
  // The options are derived from what was loaded, and reading them here makes the drawer draw
  // again when the load ends or a grade is chosen.
  const { filter, grades, subjects } = state
  // Landscape has room for one more column: a setting of 3 gives 4.
  const columns = QorCommonUiSetting.instance.siftRowCount + (QorCommonDefine.isLandscape() ? 1 : 0)
  // isEmpty is fixed to false because an empty reply still leaves the options for all grades and
  // all subjects, which must stay selectable.
  return (
    <FilterDrawer onConfirm={() => props.onConfirm(state.filter)}>
      <QorLoaded load={state.offered} isEmpty={() => false}>
        {() => (
          <>
            <FilterOptionGrid
              label="年级"
              columns={columns}
              options={grades}
              selected={{ code: filter.gradeCode }}
              onSelected={({ code }) => state.chooseGrade(code)}
            />
            <FilterOptionGrid
              label="学科"
              columns={columns}
              options={subjects}
              selected={{ code: filter.subject }}
              onSelected={({ code }) => state.chooseSubject(code)}
            />
          </>
        )}
      </QorLoaded>
    </FilterDrawer>
  )
})
