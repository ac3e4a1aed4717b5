/** What a path is painted with. Lines have round caps and joins. */
export interface QorSNBPaint {
  /** 32 bits: alpha, red, green, blue. */
  readonly color: number
  readonly strokeWidth: number
  readonly style: 'stroke' | 'fill'
  /** `clear` takes away the ink of earlier strokes. */
  readonly blendMode: 'srcOver' | 'clear'
}

export function linePaint(color: number, strokeWidth: number): QorSNBPaint {
  return { color, strokeWidth: Math.fround(strokeWidth), style: 'stroke', blendMode: 'srcOver' }
}

export function clearingPaint(style: QorSNBPaint['style'], strokeWidth: number): QorSNBPaint {
  return { color: 0, strokeWidth, style, blendMode: 'clear' }
}

/** Of everything that guides the hand: the lasso, the eraser's trail, the frame of a picture. */
export const guideColor = 0xff5197ff

export function cssColor(color: number): string {
  const digits = (color >>> 0).toString(16).padStart(8, '0')
  return `#${digits.slice(2)}${digits.slice(0, 2)}`
}
