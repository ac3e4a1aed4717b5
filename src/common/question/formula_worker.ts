// Gets formulas and a port, and answers there with all of them typeset.
import { formulaStyle, typesetFormula, type Formula } from './formula_typesetter'
import type { TypesetFormulas } from './typeset_formulas'

addEventListener('message', ({ data, ports: [port] }: MessageEvent<Formula[]>) => {
  const answer: TypesetFormulas = { formulas: data.map(typesetFormula), style: formulaStyle }
  port?.postMessage(answer)
})
