import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { isWide, restingWindow } from '../../kit/frame/resting_window'

/** The size of a view, and whether the screen was wider than high when the view had it. */
export interface ViewSize {
  readonly width: number
  readonly height: number
  readonly isLandscape: boolean
}

/** Tells the size of the view that gets the reference, at first before anything is painted. */
export function useViewSize(onSize: (size: ViewSize) => void): RefObject<HTMLDivElement | null> {
  const view = useRef<HTMLDivElement>(null)
  const tell = useEffectEvent(() => {
    const { clientWidth: width = 0, clientHeight: height = 0 } = view.current ?? {}
    // a hidden view has no size
    if (width > 0) onSize({ width, height, isLandscape: isWide(restingWindow()) })
  })
  useLayoutEffect(() => {
    tell()
    const observer = new ResizeObserver(() => tell())
    if (view.current) observer.observe(view.current)
    return () => observer.disconnect()
  }, [])
  return view
}
