import { makeAutoObservable, observableShallow } from 'mobx'
import type { QorInteractiveViewer } from '../../board/qor_interactive_viewer'
import type { QorStuNoteBoardFrame } from '../qor_stu_note_board_frame'
import { ImageUtils, type QorSNBPicture } from './image_utils'
import { imageInset, QNSBImageModel } from './qnsb_image_model'
import {
  calculatePaintBoardRect,
  QSNBImageViewMenuController,
} from './qsnb_image_view_menu_controller'

/** The pictures that were put on a board, and the menu of the one that is selected. */
export class QNSBInsertedImages {
  /** Oldest first. */
  list: QNSBImageModel[] = []
  readonly menu = new QSNBImageViewMenuController()
  private readonly viewer: QorInteractiveViewer

  constructor(viewer: QorInteractiveViewer) {
    this.viewer = viewer
    makeAutoObservable<QNSBInsertedImages, 'viewer'>(this, {
      list: observableShallow,
      menu: false,
      viewer: false,
    })
  }

  get selected(): QNSBImageModel | undefined {
    return this.list.find(({ isSelected }) => isSelected)
  }

  /** In the middle of the board's width, at the top of what is in view. It is selected. */
  add(picture: QorSNBPicture, frame: QorStuNoteBoardFrame): void {
    const side = frame.board.width - 2 * imageInset
    const size = ImageUtils.maxStackSize(picture, { width: side, height: side })
    const { top, bottom } = calculatePaintBoardRect(this.viewer.place, frame)
    const isTooHigh = top > 0 && size.height > bottom - top
    const y = isTooHigh ? Math.max(0, bottom - size.height - 2 * imageInset) : top
    const image = new QNSBImageModel(picture.element, { x: (side - size.width) / 2, y }, size)
    this.deselect()
    this.list.push(image)
    this.placeMenu(image, frame)
  }

  /** By a hand that is on it. */
  select(image: QNSBImageModel, frame: QorStuNoteBoardFrame): void {
    for (const one of this.list) one.isSelected = one === image
    this.placeMenu(image, frame)
    this.menu.rest()
  }

  /** The board lies otherwise in its view, or that has another size. */
  followView(frame: QorStuNoteBoardFrame): void {
    if (this.menu.show && this.selected) this.placeMenu(this.selected, frame)
  }

  deselect(): void {
    for (const image of this.list) image.isSelected = false
    this.menu.hide()
  }

  /**
   * The menu stays under the finger. What would stick out at the top or at the left is missing in a
   * picture of the board.
   */
  privateRevolveAddImage(frame: QorStuNoteBoardFrame): void {
    const { selected } = this
    selected?.revolve()
    selected?.comeIn(calculatePaintBoardRect(this.viewer.place, frame))
  }

  privateDeleteAddImage(): void {
    const { selected } = this
    this.list = this.list.filter((image) => image !== selected)
    this.menu.hide()
  }

  clear(): void {
    this.list = []
    this.menu.hide()
  }

  private placeMenu({ box }: QNSBImageModel, frame: QorStuNoteBoardFrame): void {
    const { place } = this.viewer
    this.menu.showAt(box, calculatePaintBoardRect(place, frame), place.scale)
  }
}
