import type { Formula, TypesetFormulas } from './formula_typesetter'
// oxlint-disable-next-line import/default -- the address of its program
import program from './formula_worker?worker&url'

// it is large, and should be there by the time that a question is opened, but must not hold up the first answers
setTimeout(() => void fetch(program, { priority: 'low' }).catch(() => {}), 10_000)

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
  const started = new Worker(program, { type: 'module' })
  started.addEventListener('error', () => {
    started.terminate()
    worker = undefined
  })
  return started
}
