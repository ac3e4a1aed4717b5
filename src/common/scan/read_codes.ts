import { after, onEnd } from '../../kit/life/lifetime'

export interface CodeListener {
  onCode: (text: string) => void
  /** No code can be read any more. */
  onFailure: () => void
}

/** Milliseconds between two looks. */
const pace = 250

/** Looks for QR codes in a camera's live picture. A worker does it, so that taps don't wait. */
export function readCodes(
  preview: HTMLVideoElement,
  listener: CodeListener,
  signal: AbortSignal,
): void {
  const worker = new Worker(new URL('./qr_worker.ts', import.meta.url), { type: 'module' })
  // it ends itself, after it has closed the frame that it is looking at
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- that is for windows
  onEnd(signal, () => worker.postMessage(undefined))
  const look = () => {
    try {
      const frame = new VideoFrame(preview)
      worker.postMessage(frame, [frame])
    } catch {
      // the camera has no frame just now
      after(pace, look, signal)
    }
  }
  const hear = ({ data: text }: MessageEvent<string | undefined>) => {
    if (text !== undefined) listener.onCode(text)
    after(pace, look, signal)
  }
  worker.addEventListener('message', hear, { signal })
  worker.addEventListener('error', () => listener.onFailure(), { signal })
  // one that has failed does not hear that it should end
  worker.addEventListener('error', () => worker.terminate())
  look()
}
