import { expect, test } from 'vitest'
import { type Formula, typesetFormula } from './formula_typesetter'

const typeset = (source: string, format: Formula['format'] = 'TeX') =>
  typesetFormula({ format, source })

/** The letters and signs that are drawn. */
const drawn = (source: string) =>
  Array.from(typeset(source)?.matchAll(/data-c="([^"]+)"/g) ?? [], ([, code = '']) =>
    String.fromCodePoint(parseInt(code, 16)).normalize('NFKD'),
  )
    .join('')
    .replace(/[^!-~−→∠]/g, '')

test.each([
  [String.raw`\left\{ \begin{align}  & x+y=3 \\  & x-y=1 \\ \end{align} \right.`, '{x+y=3x−y=1'],
  [String.raw`\overset{\to }{\mathop{AB}}\,`, 'AB→'],
  [String.raw`AB\mathop{//}CD`, 'AB//CD'],
  [String.raw`\underset{x\to 0}{\mathop{\lim }}\,`, 'limx→0'],
  [String.raw`x=__\times100%+50\%`, 'x=__100%+50%'],
  [String.raw`\wideparen{AB}\bm{a}\textcircled{1}`, 'ABa1'],
])('%s shows all its letters', (source, letters) => {
  expect(drawn(source)).toBe(letters)
})

test('no formula changes those that follow', () => {
  expect(typeset(String.raw`\def\frac#1#2{#2}x`)).toBeUndefined()
  expect(drawn(String.raw`\frac{1}{2}`)).toBe('12')
  const labelled = String.raw`\begin{equation}x\label{1}\end{equation}`
  expect([drawn(labelled), drawn(labelled)]).toEqual(['x', 'x'])
})

test('fractions have their full size in the text and in systems of equations', () => {
  const fraction = String.raw`\frac{1}{2}`
  expect(size(fraction)).toBe(size(String.raw`\displaystyle${fraction}`))
  expect(height(String.raw`\begin{cases}${fraction}\\${fraction}\end{cases}`)).toBeGreaterThan(
    2 * height(fraction),
  )
})

test.each([String.raw`2\,\text{s}`, String.raw`\{-2\}`, '|-2|', String.raw`\text{O}_2\uparrow`])(
  '%s stays on one line',
  (source) => expect(typeset(source)).not.toContain('<wbr'),
)

test('a degree and a prime stay on the line of their number', () => {
  const angle = "<math><mn>60</mn><mo>°</mo><mi>f</mi><mo>'</mo></math>"
  expect(typeset(angle, 'MathML')).not.toContain('<wbr')
})

const height = (source: string) => Number(/height="([\d.]+)em/.exec(typeset(source) ?? '')?.[1])

const size = (tex: string) => /width="[^"]+" height="[^"]+"/.exec(typeset(tex) ?? '')?.[0]

test.each([
  [String.raw`{{90}^{{}^\circ }}`, String.raw`90^\circ`],
  [String.raw`\text{2 }\!\!\pi\!\!\text{ }r`, String.raw`\text{2}\pi r`],
])('%s looks like %s', (source, usual) => {
  expect(size(source)).toBe(size(usual))
})

test('a limit stands below its operator also where there is little room', () => {
  expect(height(String.raw`\textstyle\underset{x}{\mathop{\lim }}`)).toBeGreaterThan(
    height(String.raw`\textstyle\lim_x`),
  )
})

test.each([
  ['TeX', String.raw`\frac{1}`],
  ['TeX', String.raw`\unheard{x}`],
  ['MathML', '<math><unheard>x</unheard></math>'],
] as const)('%s that can’t be typeset gives nothing: %s', (format, source) => {
  expect(typeset(source, format)).toBeUndefined()
})
