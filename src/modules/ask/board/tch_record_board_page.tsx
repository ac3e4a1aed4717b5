/*
 * Sets up the board that is filmed: one state for the screen with a way to close its layer, in the
 * common frame with two sheets and the whole offered width. It passes no submit handler, as the
 * result here is a film.
 */
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { BoardPageFrame } from './board_page_frame'
import { TchRecordBoardPageState } from './tch_record_board_page_state'

/** A teacher explains a question at the board, and the screen is filmed. */
export function TchRecordBoardPage({ args }: PageProps<'/TchRecordBoardPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new TchRecordBoardPageState(args, () => layer.close()))
  return (
    <BoardPageFrame
      state={state}
      title={state.title}
      margin={25}
      widthIn={(width) => width}
      sheets={2}
    />
  )
}
