import { Canvas, createCanvas, type Image } from '@napi-rs/canvas'

type Options = Record<string, string | undefined>

/** In pixels: no side of a picture is enlarged beyond this. */
const maxSide = 4096

/** A picture that need not exist as a whole while only a part of it is wanted. */
export interface Picture {
  readonly width: number
  readonly height: number
  cut: (x: number, y: number, w: number, h: number) => Canvas
}

/**
 * Changes a picture as an address asks: "image/crop,x_10,y_20,w_300,h_200/rotate,90". The steps
 * run in their order.
 */
export function runSteps(picture: Picture, instruction: string): Canvas {
  const [kind, ...steps] = instruction.split('/').filter(Boolean)
  if (kind !== 'image') throw new Error(`Unknown instruction: ${instruction}`)
  return whole(steps.reduce(runStep, picture))
}

export function whole(picture: Picture): Canvas {
  return picture.cut(0, 0, picture.width, picture.height)
}

export function pictureOf(image: Canvas | Image): Picture {
  const { width, height } = image
  const cut: Picture['cut'] = (x, y, w, h) => {
    // a long screenshot would take half a second to copy
    if (image instanceof Canvas && w === width && h === height) return image
    const canvas = createCanvas(w, h)
    canvas.getContext('2d').drawImage(image, -x, -y)
    return canvas
  }
  return { width, height, cut }
}

function runStep(picture: Picture, step: string): Picture {
  const [name = '', ...parameters] = step.split(',')
  const run = stepsByName[name]
  if (!run) throw new Error(`Unknown step: ${step}`)
  return pictureOf(run(picture, Object.fromEntries(parameters.map(readOption))))
}

const stepsByName: Record<string, (picture: Picture, options: Options) => Canvas> = {
  crop,
  resize,
  rotate,
}

/** "w_300" is a named value, "90" a plain one. */
function readOption(parameter: string): [string, string] {
  const at = parameter.indexOf('_')
  return at < 0 ? ['value', parameter] : [parameter.slice(0, at), parameter.slice(at + 1)]
}

function number(options: Options, name: string): number | undefined {
  const text = options[name]
  if (text === undefined) return undefined
  if (!/^\d+$/.test(text)) throw new Error(`No number: ${name}_${text}`)
  return Number(text)
}

/** A box that reaches over the edge ends there. */
function crop(picture: Picture, options: Options): Canvas {
  const [x, y] = [number(options, 'x') ?? 0, number(options, 'y') ?? 0]
  const w = Math.min(number(options, 'w') ?? picture.width, picture.width - x)
  const h = Math.min(number(options, 'h') ?? picture.height, picture.height - y)
  if (w <= 0 || h <= 0) throw new Error('The box lies outside the picture.')
  return picture.cut(x, y, w, h)
}

/** "m_lfit" puts the picture into the box, "m_fill" fills the box and cuts what sticks out. */
function resize(picture: Picture, options: Options): Canvas {
  const { m: mode = 'lfit', limit = '1' } = options
  if (mode !== 'lfit' && mode !== 'fill') throw new Error(`Unknown mode: ${mode}`)
  const [w, h] = [number(options, 'w'), number(options, 'h')]
  const scales = [(w ?? Infinity) / picture.width, (h ?? Infinity) / picture.height]
  const wanted = scales.filter(Number.isFinite)
  if (wanted.length === 0) throw new Error('No size given.')
  const scale = mode === 'fill' ? Math.max(...wanted) : Math.min(...wanted)
  // unless told otherwise, no picture is enlarged
  const allowed = limit === '1' ? Math.min(scale, 1) : scale
  const width = Math.max(1, Math.round(picture.width * allowed))
  const height = Math.max(1, Math.round(picture.height * allowed))
  if (allowed > 1 && Math.max(width, height) > maxSide) throw new Error('The size is too large.')
  const size = { width, height, angle: 0 }
  if (mode === 'lfit') return draw(picture, width, height, size)
  return draw(picture, Math.min(width, w ?? width), Math.min(height, h ?? height), size)
}

/** Clockwise; the new picture holds all of the old one. */
function rotate(picture: Picture, options: Options): Canvas {
  const degrees = number(options, 'value')
  if (degrees === undefined || degrees > 360) throw new Error('The angle is from 0 to 360.')
  const angle = (degrees * Math.PI) / 180
  const [across, down] = [Math.abs(Math.cos(angle)), Math.abs(Math.sin(angle))]
  const { width, height } = picture
  const [w, h] = [width * across + height * down, width * down + height * across]
  return draw(picture, Math.round(w), Math.round(h), { width, height, angle })
}

/** Draws the picture in this size and direction around the middle of a new one. */
function draw(
  picture: Picture,
  w: number,
  h: number,
  { width, height, angle }: { width: number; height: number; angle: number },
): Canvas {
  const canvas = createCanvas(w, h)
  const context = canvas.getContext('2d')
  context.imageSmoothingQuality = 'high'
  context.translate(w / 2, h / 2)
  context.rotate(angle)
  context.drawImage(whole(picture), -width / 2, -height / 2, width, height)
  return canvas
}
