import { useLayoutEffect, useRef } from 'react'
import type { CameraController } from './camera_controller'
import './camera_preview.css'

/** The live picture of an initialised controller. It covers the box around it. */
export function CameraPreview({ controller }: { controller: CameraController }) {
  const box = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const preview = controller.buildPreview()
    if (preview) box.current?.replaceChildren(preview)
  }, [controller])
  const { lensDirection } = controller.description
  return <div ref={box} className={`camera-preview camera-preview--${lensDirection}`} aria-hidden />
}
