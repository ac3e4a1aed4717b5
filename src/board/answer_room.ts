import type { Point, Size } from './board_geometry'

/** In logical pixels: so much of a low view stays room, whatever floats over it. */
const leastRoom = 48

/**
 * Where the pictures of an answer may lie in their view. Their room ends above what floats over the
 * view's lower right corner, if they reach under that: nothing hides their last lines for good.
 */
export class AnswerRoom {
  private readonly view: Size
  /** While it is not magnified. */
  private readonly answer: Size
  private readonly floating: Size

  constructor(view: Size, answer: Size, floating: Size) {
    this.view = view
    this.answer = answer
    this.floating = floating
  }

  /**
   * Between which two points the answer's corner lies. Magnified, its beginning comes as low and its
   * end as high as before, so that a pinch keeps what is under the fingers.
   */
  limits(scale: number): [Point, Point] {
    const [width, height] = [this.answer.width * scale, this.answer.height * scale]
    const [whole, now] = [this.rest(1), this.rest(scale)]
    const spare = this.view.width - width
    return [
      { x: Math.max(0, spare / 2), y: Math.max(whole.top, now.top) },
      { x: spare > 0 ? spare / 2 : spare, y: Math.min(whole.end, now.end) - height },
    ]
  }

  /** What a new answer fills: the middle of its room, or all of it, from its beginning on. */
  rest(scale: number): { top: number; end: number } {
    const height = this.view.height - this.floating.height * this.reach(scale)
    const room = Math.max(Math.min(leastRoom, this.view.height), height)
    const top = Math.max(0, room - this.answer.height * scale) / 2
    return { top, end: room - top }
  }

  /** From 0 to 1. An answer that lies beside the corner gives way little by little while it grows. */
  private reach(scale: number): number {
    const beside = (this.view.width - this.answer.width) / 2 - this.floating.width
    const growth = (this.answer.width * (scale - 1)) / 2
    return beside > 0 ? Math.min(1, Math.max(0, growth / beside)) : 1
  }
}
