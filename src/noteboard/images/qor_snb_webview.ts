import type { Size } from '../../board/board_geometry'
import { inTime } from '../../board/zv_board_pictures'
import { canBeShown } from '../../common/media/show_picture'
import { stillFigureStyle } from '../../common/question/question_figures'
import { placeFormulas } from '../../common/question/question_formulas'
import { questionStyle, readQuestion } from '../../common/question/question_html'
import { signPictures } from '../../common/question/table_formulas'
import { typesetFormulas } from '../../common/question/typeset_formulas'
import { fetchBlob, FileLost } from '../../host/fetch_stream'
import { cssColor } from '../strokes/qor_snb_paint'
import type { QorSNBFormulaPage } from './qor_stu_note_board_image_model'

const missing = '［图片缺失］'

/** Between the question and each edge of the board. */
const inset = 15

/**
 * A question as a picture. In a picture no script runs and nothing is fetched, so the question's own
 * pictures are written into it. It stays sharp at every zoom.
 */
export class QorSNBWebview {
  private readonly markup: string
  private picture: (Size & { element: HTMLImageElement }) | undefined

  private constructor(markup: string) {
    this.markup = markup
  }

  /**
   * Rejects when its formulas or one of its pictures do not come: it would be explained without them.
   * In place of a picture that is lost stands that it is missing.
   */
  static async make(page: QorSNBFormulaPage, signal: AbortSignal): Promise<QorSNBWebview> {
    const { question: body, formulas } = readQuestion(page.html)
    const question = body.ownerDocument.createElement('div')
    question.append(...body.childNodes)
    const [typeset] = await Promise.all([
      formulas.length > 0 && inTime(signal, () => typesetFormulas(formulas)),
      ...Array.from(question.querySelectorAll('img'), (image) => inlineImage(image, signal)),
      ...Array.from(question.querySelectorAll<HTMLElement>(signPictures), (sign) =>
        inlineSign(sign, signal),
      ),
    ])
    if (typeset === undefined) throw new Error('The formulas have not come.')
    if (typeset) placeFormulas(question, typeset)
    const style = question.ownerDocument.createElement('style')
    style.textContent = (typeset ? typeset.style : '') + questionStyle + stillFigureStyle
    question.append(style)
    question.setAttribute('lang', 'zh-CN')
    question.style.cssText = `
      font: 16px/1.7 ${getComputedStyle(document.body).fontFamily};
      color: #39393b;
      background: ${cssColor(page.backgroundColor)};
      overflow-wrap: anywhere`
    return new QorSNBWebview(encodeURIComponent(xmlOf(question)))
  }

  /** The picture for a whole board, which may still be loading. */
  pictureFor(board: Size): HTMLImageElement {
    const { width, height } = board
    if (this.picture?.width !== width || this.picture.height !== height) {
      const element = new Image()
      element.alt = '题目'
      element.src = this.addressFor(board)
      this.picture = { element, width, height }
    }
    return this.picture.element
  }

  /** From a `blob:` address it could not go into a screenshot. */
  private addressFor({ width, height }: Size): string {
    const [across, down] = [width, height].map((side) => Math.max(0, side - 2 * inset))
    const opening = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><foreignObject x="${inset}" y="${inset}" width="${across}" height="${down}">`
    return `data:image/svg+xml,${opening}${this.markup}</foreignObject></svg>`
  }
}

/** Pasted texts have names and characters that XML doesn't allow, and one spoils the whole picture. */
function xmlOf(question: Element): string {
  for (const element of question.querySelectorAll('*')) {
    for (const { name, namespaceURI } of Array.from(element.attributes)) {
      if (!namespaceURI && !/^[a-z_][\w.-]*$/i.test(name)) element.removeAttribute(name)
    }
  }
  return new XMLSerializer()
    .serializeToString(question)
    .replace(/(?![\n\t])[\p{Cc}\p{Cs}\p{Noncharacter_Code_Point}]/gu, ' ')
}

async function inlineImage(image: HTMLImageElement, signal: AbortSignal): Promise<void> {
  const address = image.getAttribute('src') ?? ''
  image.removeAttribute('srcset')
  if (address === '' || address.startsWith('data:')) return
  const file = await inlined(address, signal).catch(async (error) => {
    if (error instanceof FileLost) return undefined
    if (!(await isWithheld(error, address, signal))) throw error
    // or the network has come back meanwhile
    return inlined(address, signal).catch(() => undefined)
  })
  if (file) image.setAttribute('src', file)
  else image.replaceWith(missing)
}

/** A sign in a formula is the background of a tiny box. */
async function inlineSign(sign: HTMLElement, signal: AbortSignal): Promise<void> {
  const [, address = ''] = /url\("(.+)"\)/.exec(sign.style.backgroundImage) ?? []
  if (address === '' || address.startsWith('data:')) return
  const file = await inlined(address, signal).catch(() => undefined)
  sign.style.cssText = file ? sign.style.cssText.replace(address, file) : 'font-size: 12px'
  if (!file) sign.textContent = missing
}

/** To `fetch`, a storage that lets nobody read its pictures looks like a network that fails. */
async function isWithheld(error: unknown, address: string, signal: AbortSignal): Promise<boolean> {
  if (!(error instanceof TypeError)) return false
  return (await inTime(signal, (waiting) => canBeShown(address, waiting))) ?? false
}

/** A file as a `data:` address. */
async function inlined(address: string, signal: AbortSignal): Promise<string> {
  const data = await inTime(signal, async (waiting) => {
    const file = await fetchBlob(address, { signal: waiting, credentials: 'omit' })
    const reader = new FileReader()
    reader.readAsDataURL(file)
    await new Promise((done) => reader.addEventListener('loadend', done))
    return typeof reader.result === 'string' ? reader.result : undefined
  })
  if (data === undefined) throw new Error(`${address} has not come.`)
  return data
}
