/*
 * Shows one photo on a board between a bar with the way back and a row with pen, undo and finish.
 * The screen state owns the board controller: pen and undo act on that board directly, while
 * finish and back go through the state, which decides whether the page may close. Observing
 * `board.isDrawing` is what switches the pen's icon and pressed look.
 */
import { observer } from 'mobx-react-lite'
import { ZVInkWell } from '../kit/buttons/zv_ink_well'
import { ZVAppBar } from '../kit/frame/zv_app_bar'
import { useScreenState } from '../kit/life/use_screen_state'
import { useBackHandler, useLayer } from '../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../kit/frame/own_picture'
import { ZVWhiteBoard } from '../whiteboard/zv_white_board'
import { PIImageDrawState } from './pi_image_draw_state'
import './pi_image_draw_page.css'

/** The teacher draws in red on one of a student's photos. */
export const PIImageDrawPage = observer(function PIImageDrawPage(props: {
  url: string
  /**
   * Called with the finished picture just before the page closes. Going back or a failed export
   * never calls it.
   */
  onDrawn: (png: Blob) => void
}) {
  const layer = useLayer()
  const state = useScreenState(() => new PIImageDrawState(props.onDrawn, () => layer.close()))
  const { board } = state
  // The bar's button and the back handler share this one path, so both ask before new strokes are
  // lost. The promise is dropped because neither waits for the answer.
  const back = () => void state.back()
  useBackHandler(back)
  return (
    <div className="pi-image-draw">
      <ZVAppBar toolbarHeight={40} backgroundColor="black" elevation={0}>
        <ZVInkWell callBack={back} clickGap={0} label="返回" className="pi-image-draw__tool">
          <OwnPicture src="images/icon_common_whiteback.svg" alt="" width={20} height={20} />
        </ZVInkWell>
      </ZVAppBar>
      <div className="pi-image-draw__board">
        <ZVWhiteBoard
          controller={board}
          fixType="maxCofFirst"
          imageUrls={[props.url]}
          showTools={false}
          bgColor="black"
          lineWidth={4}
        />
      </div>
      <div className="pi-image-draw__bar">
        <ZVInkWell
          callBack={() => board.startDrawing(!board.isDrawing)}
          label="画笔"
          pressed={board.isDrawing}
          className="pi-image-draw__tool"
        >
          <OwnPicture src={`images/wb_pen_${board.isDrawing ? 'selected' : 'normal'}.svg`} alt="" />
        </ZVInkWell>
        <ZVInkWell
          callBack={() => board.withdrawLastTrace()}
          clickGap={200}
          label="撤销"
          className="pi-image-draw__tool"
        >
          <OwnPicture src="images/wb_func_eraser.svg" alt="" />
        </ZVInkWell>
        <ZVInkWell callBack={() => void state.saveImage()} className="pi-image-draw__done">
          完成
        </ZVInkWell>
      </div>
    </div>
  )
})
