/*
 * Paints the background of a scan before anything else is put on it. The shaded, grainy paper is
 * painted once, on first use, and kept for all sheets; its mirroring, the dust and the tilt are
 * drawn by chance for each sheet. The calls to chance come in a fixed order, and changing it
 * changes how sheets look.
 */
import { createCanvas, type Canvas, type SKRSContext2D } from '@napi-rs/canvas'
import { Chance } from './chance'
import { sheetHeight, sheetWidth } from './paper'

let paper: Canvas | undefined

/**
 * Lays empty paper on the scanner, not quite white, clean or straight. What is drawn on it from
 * now on lies as crooked as the paper.
 */
export function layPaper(context: SKRSContext2D, chance: Chance): void {
  paper ??= scannedPaper()
  const [flipX, flipY] = [chance.pick(1, -1), chance.pick(1, -1)]
  context.save()
  context.scale(flipX, flipY)
  // A negative scale mirrors across the origin, so the picture starts at minus its size to land on
  // the sheet again.
  context.drawImage(paper, flipX < 0 ? -sheetWidth : 0, flipY < 0 ? -sheetHeight : 0)
  context.restore()
  dust(context, chance)
  context.translate(chance.between(-4, 4), chance.between(-4, 4))
  // At most 0.002 rad, about 7 pixels over the height of 3508.
  context.rotate(chance.between(-0.002, 0.002))
}

function dust(context: SKRSContext2D, chance: Chance): void {
  for (let speck = 0; speck < 22; speck++) {
    const grey = Math.round(chance.between(120, 215))
    context.fillStyle = `rgb(${grey}, ${grey}, ${grey})`
    const size = chance.between(1, 4)
    context.fillRect(chance.between(0, sheetWidth), chance.between(0, sheetHeight), size, size)
  }
}

/** The lamp is weaker at the sides, and one corner does not lie flat. */
function scannedPaper(): Canvas {
  const canvas = createCanvas(sheetWidth, sheetHeight)
  const context = canvas.getContext('2d')
  const across = context.createLinearGradient(0, 0, sheetWidth, 0)
  const corner = context.createRadialGradient(0, 0, 0, 0, 0, 1300)
  const greys: [number, string][] = [
    [0, '#dededc'],
    [0.012, '#f3f3f2'],
    [0.4, '#fafaf9'],
    [0.988, '#f4f4f3'],
    [1, '#e4e4e2'],
  ]
  for (const [place, grey] of greys) across.addColorStop(place, grey)
  corner.addColorStop(0, 'rgba(0, 0, 0, 0.06)')
  corner.addColorStop(1, 'rgba(0, 0, 0, 0)')
  // The opaque gradient has to come first; the corner's shade and the grain are translucent and
  // lie over it.
  for (const fill of [across, corner, context.createPattern(grain(), 'repeat') ?? '']) {
    context.fillStyle = fill
    context.fillRect(0, 0, sheetWidth, sheetHeight)
  }
  return canvas
}

export function grain(): Canvas {
  const size = 512
  const canvas = createCanvas(size, size)
  const context = canvas.getContext('2d')
  const picture = context.createImageData(size, size)
  const chance = new Chance('grain')
  // Index 3 is the first alpha byte. The colour bytes stay 0, so the grain is black of varying
  // opacity.
  for (let at = 3; at < picture.data.length; at += 4) picture.data[at] = chance.next() * 8
  context.putImageData(picture, 0, 0)
  return canvas
}
