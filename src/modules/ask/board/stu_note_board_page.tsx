/*
 * Sets up the board for drawing over pictures: one state for the screen, which is given a way to
 * close its layer, in the common frame with a single sheet and a submit handler.
 */
import { restingWindow } from '../../../kit/frame/resting_window'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { BoardPageFrame } from './board_page_frame'
import { StuNoteBoardPageState } from './stu_note_board_page_state'

const margin = 15

/**
 * Takes the shorter side less both margins, so turning the window keeps the width: 800 by 1200 and
 * 1200 by 800 both give 800 - 30 = 770.
 */
function uprightWidth(): number {
  const { width, height } = restingWindow()
  return Math.min(width, height) - 2 * margin
}

/** A teacher draws over a student's pictures, and hands back a picture or a film. */
export function StuNoteBoardPage({ args }: PageProps<'/StuNoteBoardPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new StuNoteBoardPageState(args, () => layer.close()))
  return (
    <BoardPageFrame
      state={state}
      title="涂鸦"
      margin={margin}
      widthIn={uprightWidth}
      sheets={1}
      submitHandle={() => void state.submitHandle()}
    />
  )
}
