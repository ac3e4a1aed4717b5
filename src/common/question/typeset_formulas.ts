import type { Formula } from './formula_typesetter'

export interface TypesetFormulas {
  /** As HTML, in the same order. Nothing for one that can't be typeset. */
  formulas: (string | undefined)[]
  /** The rules that they need in their page. */
  style: string
}

let worker: Worker | undefined

/** A worker typesets them: sixty would block a slow tablet for seconds. Rejects if its program doesn't come. */
export function typesetFormulas(formulas: Formula[]): Promise<TypesetFormulas> {
  const typesetter = (worker ??= startWorker())
  const { port1, port2 } = new MessageChannel()
  typesetter.postMessage(formulas, [port2])
  return new Promise((resolve, reject) => {
    port1.addEventListener('message', ({ data }: MessageEvent<TypesetFormulas>) => {
      port1.close()
      resolve(data)
    })
    port1.start()
    typesetter.addEventListener('error', () => reject(new Error('No formula can be typeset.')))
  })
}

function startWorker(): Worker {
  const started = new Worker(new URL('./formula_worker.ts', import.meta.url), { type: 'module' })
  started.addEventListener('error', () => {
    started.terminate()
    worker = undefined
  })
  return started
}
