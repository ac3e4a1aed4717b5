/*
 * Prepares scenes for the note board and keeps the one on view together with what its controller
 * reports. A name is looked up among the sample answers first, then among the backgrounds; answers
 * bring stacked sheets and strokes, backgrounds one page-like area. A scene is built completely on
 * a fresh controller and then replaces the old one in a single step. Loading takes time, so a
 * request whose signal was aborted meanwhile ends without touching the scene on view.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { type Point, type Size, stackImages } from '../../src/board/board_geometry'
import { ZVBoardPictures } from '../../src/board/zv_board_pictures'
import { Newest } from '../../src/kit/life/newest'
import { QorStuNoteBoardImageModel } from '../../src/noteboard/images/qor_stu_note_board_image_model'
import { QorStuNoteBoardController } from '../../src/noteboard/qor_stu_note_board_controller'
import type { QNSBPathRecord } from '../../src/noteboard/strokes/qnsb_path_model'
import { answers } from './board_answers'

export const red = 0xffcb1a1a

/**
 * `String.raw` keeps the backslashes of the formulas; a plain template would turn the start of
 * `\triangle` into a tab. The script and the handlers of the image set `window.hasRun`, which
 * tells whether code in a question's text was run.
 */
const question = String.raw`<p>如图，在 \(\triangle ABC\) 中，\(AB=AC=5\)，\(BC=6\)，且 \(a<b\)。一本书 $5，两本 $8。</p>
<p><img src="/board/sheets/1.jpg" width="120" onerror="window.hasRun = true" onload="window.hasRun = true"></p>
<p>（1）求 \[\frac{\sqrt{AB^2-9}}{2}+\sum_{k=1}^{n}k\]（2）写出区间 <math><mfenced><mn>1</mn><mn>2</mn></mfenced></math> 内的解。</p>
<p xmlns:o="urn:o"><a xlink:href="#note">&#xffff;</a></p>
<script>window.hasRun = true</script>`

/** The backgrounds of a board that is as large as a page. The others are the answer board's sheets. */
const backgrounds = {
  'blank paper': undefined,
  question: { html: question, backgroundColor: 0xffffffff },
  photo: `${location.origin}/board/sheets/1.jpg`,
  'missing photo': `${location.origin}/board/sheets/99.jpg`,
}

/**
 * The names of both tables must differ: `show` asks the answers first, so a background of the same
 * name could not be reached.
 */
export const scenes = [...Object.keys(backgrounds), ...Object.keys(answers)]

interface Scene extends Size {
  readonly key: string
  readonly controller: QorStuNoteBoardController
  readonly hasSheets: boolean
}

/** Puts one scene after another on a note board, each with a controller of its own. */
export class NoteTrial {
  scene: Scene | undefined = undefined
  /** What the board has reported last. */
  hasContent = false
  zoom = 1
  private readonly pictures = new ZVBoardPictures()
  private readonly newest = new Newest()

  constructor() {
    // The scene is observed by reference, which leaves its controller as it is. The private
    // helpers are no state to watch.
    makeAutoObservable<NoteTrial, 'pictures' | 'newest'>(
      this,
      { scene: observableRef, pictures: false, newest: false },
      { autoBind: true },
    )
  }

  async show(name: string): Promise<void> {
    const signal = this.newest.begin()
    const controller = new QorStuNoteBoardController()
    controller.dataChangeCallBack = (hasContent) => this.set({ hasContent })
    controller.scaleUpdateCallBack = (zoom) => this.set({ zoom })
    const answer = answers[name]
    // The size for backgrounds: a window 1050 wide gives 1000 by about 2828, twice as high as a
    // page of that width.
    let size = { width: innerWidth - 50, height: (innerWidth - 50) * Math.SQRT2 * 2 }
    if (answer) {
      const pictures = (await this.pictures.take(answer.imageUrls, signal)) ?? []
      // `whole` keeps the width and height of the stack; the corners are needed to move the
      // strokes to their sheets.
      const { corners, ...whole } = stackImages(pictures, 'vertical')
      size = whole
      controller.changeImagesSize(false, pictures.map(sizeOf))
      controller.loadTraces(answer.traceUrl ? await recordsOf(answer.traceUrl, corners) : [])
      void controller.changeImageData(imageModel({ pictures, isHorizontal: false }))
    } else {
      const background = backgrounds[name as keyof typeof backgrounds]
      if (background) void controller.changeImageData(imageModel(background))
    }
    if (signal.aborted) return
    // The old controller goes only once the new scene is ready, so a request that was given up
    // leaves the visible board working.
    this.scene?.controller.dispose()
    const scene = { ...size, key: crypto.randomUUID(), controller, hasSheets: answer !== undefined }
    this.set({ scene, hasContent: controller.hasContent, zoom: 1 })
  }

  /**
   * Code after an `await` is outside the action that began it, so the changes pass through this
   * method, which is an action itself.
   */
  private set(values: Partial<Pick<NoteTrial, 'scene' | 'hasContent' | 'zoom'>>): void {
    Object.assign(this, values)
  }
}

export const imageModel = QorStuNoteBoardImageModel.initWithResource

/**
 * The natural size is that of the picture file, whatever size the element has on the page.
 */
function sizeOf({ naturalWidth: width, naturalHeight: height }: HTMLImageElement): Size {
  return { width, height }
}

/**
 * Points in the file count from the corner of their own picture, while the note board has one
 * plane for the whole stack. If the second picture begins at y 3508, its point at y 300 moves to
 * 3808. x stays, as the pictures lie below each other.
 */
async function recordsOf(address: string, corners: readonly Point[]): Promise<QNSBPathRecord[]> {
  const { histories } = (await (await fetch(address)).json()) as {
    histories: { imageIndex: number; points: [number, number][] }[]
  }
  return histories.map(({ imageIndex, points }) => ({
    type: 'pen',
    paint: { color: red, strokeWidth: 4 },
    penPoints: points.map(([x, y]) => ({ x, y: y + (corners[imageIndex]?.y ?? 0) })),
  }))
}
