/*
 * Draws a test picture, passes its encoded bytes to the image editor and paints what comes back
 * onto the same canvas, so the toast can tell its size and which corners are red. The other view
 * involves no canvas and prints the chosen colour in hex beside the paper type.
 */
import { editImage } from '../../src/common/media/qor_image_editor'
import { ZVToast } from '../../src/kit/feedback/zv_toast'
import { showPageStyleAlert } from '../../src/modules/ask/board/snb_page_style_alert'

/** The two views of the board pages that no control opens. Each tells its result in a toast. */
export function openTrial(view: 'editor' | 'style'): void {
  if (view === 'editor') void edit()
  else
    showPageStyleAlert({ boardColor: 0xfffffae7, paperType: 'none' }, ({ boardColor, paperType }) =>
      ZVToast.show(`${boardColor.toString(16)} ${paperType}`),
    )
}

/** 800 × 400, with a red quarter at the top left. */
async function edit(): Promise<void> {
  const canvas = new OffscreenCanvas(800, 400)
  const pen = canvas.getContext('2d', { willReadFrequently: true })
  if (!pen) return
  pen.fillStyle = '#9edfff'
  pen.fillRect(0, 0, 800, 400)
  pen.fillStyle = 'red'
  pen.fillRect(0, 0, 400, 200)
  const saved = await editImage(new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer()))
  if (!saved?.data) {
    ZVToast.show('nothing')
    return
  }
  const picture = await createImageBitmap(new Blob([saved.data.slice()]))
  // Squeezing the result into 100 × 100 puts its corners at the same points whatever its size.
  pen.drawImage(picture, 0, 0, 100, 100)
  const corners = {
    'top left': [5, 5],
    'top right': [95, 5],
    'bottom left': [5, 95],
    'bottom right': [95, 95],
  } as const
  // Green tells the colours apart: red has 0, while #9edfff has 0xdf = 223, well above 90.
  const red = Object.entries(corners).filter(
    ([, [x, y]]) => (pen.getImageData(x, y, 1, 1).data[1] ?? 0) < 90,
  )
  ZVToast.show(`${picture.width} × ${picture.height}, red: ${red.map(([name]) => name).join(', ')}`)
}
