import { useLayoutEffect, useRef, useState } from 'react'
import type { Size } from '../../../board/board_geometry'
import { FloatingCorner } from '../../../board/floating_corner'

/** Follows how much of the board's paper lies under the view that floats over its corner. */
export function useFloatingCorner() {
  const [corner] = useState(() => new FloatingCorner())
  const board = useRef<HTMLDivElement>(null)
  const floating = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const [below, above] = [board.current, floating.current]
    if (!below || !above) return undefined
    const observer = new ResizeObserver(() => {
      // a board that is hidden for a while has no size, and keeps its corner
      if (below.clientWidth > 0) corner.setSize(overlapOf(below, above))
    })
    for (const view of [below, above]) observer.observe(view)
    return () => observer.disconnect()
  }, [corner])
  return { corner, board, floating }
}

function overlapOf(board: HTMLElement, floating: HTMLElement): Size {
  const [below, above] = [board.getBoundingClientRect(), floating.getBoundingClientRect()]
  const bottom = below.bottom - Number.parseFloat(getComputedStyle(board).paddingBottom)
  const [width, height] = [below.right - above.left, bottom - above.top]
  return above.width > 0 && height > 0 ? { width, height } : { width: 0, height: 0 }
}
