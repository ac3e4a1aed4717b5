/*
 * Draws the filter drawer over a state of its own, so a choice stays inside until the drawer is
 * confirmed and the whole of it goes to onApply. The steppers for the semester are there even when
 * the options couldn't be loaded, while the grids then give way to a view that can retry.
 */
import { observer } from 'mobx-react-lite'
import { QorLoadView } from '../../common/load/qor_load_view'
import {
  FilterDrawer,
  TermSteppers,
  useShownOptions,
} from '../../global/filter/filter_drawer_popup_view'
import { FilterOptionGrid } from '../../global/filter/filter_option_grid'
import { useScreenState } from '../../kit/life/use_screen_state'
import { type ExplainFilter, VideoExplainSiftState } from './video_explain_sift_state'
import './video_explain_sift.css'

interface VideoExplainSiftProps {
  applied: ExplainFilter
  /**
   * Gets the complete filter with its class, not just what was changed, so the receiver can
   * replace its own.
   */
  onApply: (filter: ExplainFilter) => void
}

/** The drawer in which semester, subject, grade and class of the listed videos are chosen. */
export const VideoExplainSift = observer(function VideoExplainSift(props: VideoExplainSiftProps) {
  const state = useScreenState(() => new VideoExplainSiftState(props.applied))
  const { options } = state.filter
  return (
    <FilterDrawer onConfirm={() => props.onApply(state.chosen)}>
      <TermSteppers filter={state.filter} />
      {options.status === 'failed' ? (
        <QorLoadView failure={options.failure} retry={() => void options.load()} />
      ) : (
        <Grids state={state} />
      )}
    </FilterDrawer>
  )
})

/**
 * This is a component of its own because useShownOptions is a hook, and hooks can't be called only
 * in the branch where the options haven't failed.
 */
const Grids = observer(function Grids({ state }: { state: VideoExplainSiftState }) {
  const { filter } = state
  // Waiting disables subject and grade, whose options come from the filter. The classes are loaded
  // by a request of their own and stay selectable.
  const { shown, isWaiting } = useShownOptions(filter)
  return (
    <>
      <FilterOptionGrid
        label="学科："
        options={shown.subjectList(state.subjectsOf)}
        selected={filter.choice.subject}
        disabled={isWaiting}
        onSelected={(subject) => filter.choose('subject', subject)}
      />
      <FilterOptionGrid
        label="年级："
        options={shown.gradeList}
        selected={filter.choice.grade}
        disabled={isWaiting}
        onSelected={(grade) => filter.choose('grade', grade)}
      />
      <div className="video-explain-sift__classes">
        <FilterOptionGrid
          label="班级："
          options={state.classes}
          selected={state.classorg}
          onSelected={(classorg) => state.chooseClass(classorg)}
        />
      </div>
    </>
  )
})
