import { observer } from 'mobx-react-lite'
import { type MouseEvent, useEffect, useLayoutEffect } from 'react'
import { endComposition } from '../life/end_composition'
import { ZVLoading } from './zv_loading'
import './zv_loading_view.css'

/** What `ZVLoading` shows, over everything but the short messages. */
export const ZVLoadingView = observer(function ZVLoadingView() {
  return ZVLoading.visible ? (
    <>
      <LoadingBox text={ZVLoading.text} progress={ZVLoading.progress} />
      {ZVLoading.holdsBack && <EditsBlocked />}
    </>
  ) : null
})

function LoadingBox({ text, progress }: { text: string; progress: number | undefined }) {
  useBlockedKeys()
  return (
    <div className="zv-loading-view" onClick={leave}>
      <div className="zv-loading-view__box" role="status">
        <div className="zv-loading-view__wave" role="img" aria-label="加载中">
          <i />
          <i />
          <i />
          <i />
          <i />
        </div>
        {text && <div className="zv-loading-view__text">{text}</div>}
        {progress !== undefined && <progress aria-label="进度" max={1} value={progress} />}
      </div>
    </div>
  )
}

const backButton = 'button:is([aria-label="返回"], :has(> img[alt="返回"]))'

/** Whoever may leave with the back key may do so with the arrow below, too. */
function leave({ clientX, clientY }: MouseEvent): void {
  if (ZVLoading.holdsBack) return
  const below = document.elementsFromPoint(clientX, clientY)
  const arrow = below.find((one) => one.matches(backButton))
  if (arrow instanceof HTMLElement) arrow.click()
}

/**
 * No key presses a button below. The focus stays where it is, so that the keyboard of a tablet does
 * not fold away and come back.
 */
function useBlockedKeys(): void {
  useEffect(() => {
    const block = (event: KeyboardEvent) => {
      event.stopPropagation()
      const isTyped = event.key === ' ' && (event.target as Element).matches?.(':read-write')
      if (['Enter', ' ', 'Tab'].includes(event.key) && !isTyped) event.preventDefault()
    }
    window.addEventListener('keydown', block, true)
    window.addEventListener('keyup', block, true)
    return () => {
      window.removeEventListener('keydown', block, true)
      window.removeEventListener('keyup', block, true)
    }
  }, [])
}

/** What a save has taken stands as it is until the save has ended. While something is read, typing goes on. */
function EditsBlocked() {
  useLayoutEffect(blockEdits, [])
  return null
}

function blockEdits(): () => void {
  endComposition()
  const life = new AbortController()
  const options = { capture: true, signal: life.signal }
  window.addEventListener('beforeinput', (event) => event.preventDefault(), options)
  window.addEventListener('input', takeBack, options)
  return () => life.abort()
}

/**
 * The edits of a tablet's keyboard can't be prevented. React keeps the text that it has drawn as the
 * field's default.
 */
function takeBack(event: Event): void {
  if (!(event instanceof InputEvent)) return
  const field = event.target as HTMLInputElement
  field.value = field.defaultValue
  event.stopPropagation()
}
