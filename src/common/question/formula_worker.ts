// Gets formulas and a port, and answers there with all of them typeset.
import { typesetAll, type Formula } from './formula_typesetter'

addEventListener('message', ({ data, ports: [port] }: MessageEvent<Formula[]>) => {
  port?.postMessage(typesetAll(data))
})
