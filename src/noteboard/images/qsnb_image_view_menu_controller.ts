import { makeAutoObservable } from 'mobx'
import { type Bounds, overlap } from '../../board/board_geometry'
import type { ViewerPlace } from '../../board/qor_interactive_viewer'
import { clamp } from '../../common/format/clamp'
import { canBeSecondTap, doubleTapTime, type Tap } from '../../kit/buttons/tapped_control'
import type { QorStuNoteBoardFrame } from '../qor_stu_note_board_frame'

/** On the screen, at every zoom. */
export const menuSize = { width: 130, height: 40 }
const menuMargin = 10

/** The menu of the selected picture: whether it is shown, and where on the board. */
export class QSNBImageViewMenuController {
  show = false
  menuLeft = 0
  menuTop = 0
  private restsFrom = -Infinity

  constructor() {
    makeAutoObservable(this)
  }

  /** It may have come up under the hand that is on its picture. */
  rest(): void {
    this.restsFrom = performance.now()
  }

  /** Whether a tap on it is the end of the one that has selected the picture, or follows in a hurry. */
  ignores(tap: Tap): boolean {
    return canBeSecondTap(tap) && tap.timeStamp - this.restsFrom < doubleTapTime
  }

  hide(): void {
    this.show = false
  }

  /** Above the box, or left of it, below it, right of it, over it: where it is in view first. */
  showAt(box: Bounds, visible: Bounds, scale: number): void {
    const [width, height] = [menuSize.width / scale, menuSize.height / scale]
    const left = (box.left + box.right - width) / 2
    const top = (box.top + box.bottom - height) / 2
    const fitsAcross = left > visible.left && left + width < visible.right
    const fitsDown = top > visible.top && top + height < visible.bottom
    const [above, before] = [box.top - height - menuMargin, box.left - width - menuMargin]
    const [below, after] = [box.bottom + menuMargin, box.right + menuMargin]
    const beside = [
      { left, top: above, fits: fitsAcross && above > visible.top },
      { left: before, top, fits: fitsDown && before > visible.left },
      { left, top: below, fits: fitsAcross && below + height < visible.bottom },
      { left: after, top, fits: fitsDown && after + width < visible.right },
    ].find(({ fits }) => fits)
    const over = {
      left: fitsAcross ? left : overSeen(box.left, box.right, visible.left, visible.right, width),
      top: fitsDown ? top : overSeen(box.top, box.bottom, visible.top, visible.bottom, height),
    }
    // with a picture that is out of view the menu is so too
    const place = overlap(box, visible) ? (beside ?? over) : { left, top }
    this.menuLeft = place.left
    this.menuTop = place.top
    this.show = true
  }
}

/** Where a menu of this length begins over the middle of what is seen of a side, all of it in view. */
function overSeen(start: number, end: number, from: number, to: number, length: number): number {
  const middle = (Math.max(start, from) + Math.min(end, to)) / 2
  return clamp(middle - length / 2, from, to - length)
}

/** The part of the board that is in view, in board coordinates. */
export function calculatePaintBoardRect(
  { x, y, scale }: ViewerPlace,
  { board, view }: QorStuNoteBoardFrame,
): Bounds {
  const [across, down] = [Number(Math.abs(x).toFixed(2)), Number(Math.abs(y).toFixed(2))]
  const margin = (view.width - board.width) / 2
  const left = Math.max(across / scale - margin, 0)
  const top = down / scale
  const before = Math.max(margin * scale - across, 0)
  const after = Math.max(view.width - before - board.width * scale, 0)
  const width = (view.width - before - after) / scale
  const height = Math.min(board.height - top, view.height / scale)
  return { left, top, right: Math.min(left + width, board.width), bottom: top + height }
}
