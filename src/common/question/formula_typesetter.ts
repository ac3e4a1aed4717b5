import { MathJaxMhchemFontExtension } from '@mathjax/mathjax-mhchem-font-extension/js/svg.js'
import { MathJaxTexFont } from '@mathjax/mathjax-tex-font/js/svg.js'
import { AssistiveMmlHandler } from '@mathjax/src/js/a11y/assistive-mml.js'
import type { LiteDocument } from '@mathjax/src/js/adaptors/lite/Document.js'
import type { LiteElement, LiteNode } from '@mathjax/src/js/adaptors/lite/Element.js'
import type { LiteText } from '@mathjax/src/js/adaptors/lite/Text.js'
import { liteAdaptor } from '@mathjax/src/js/adaptors/liteAdaptor.js'
import { MmlMo } from '@mathjax/src/js/core/MmlTree/MmlNodes/mo.js'
import { MmlMtable } from '@mathjax/src/js/core/MmlTree/MmlNodes/mtable.js'
import { type MmlNode, TEXCLASS } from '@mathjax/src/js/core/MmlTree/MmlNode.js'
import { OPDEF } from '@mathjax/src/js/core/MmlTree/OperatorDictionary.js'
import { RegisterHTMLHandler } from '@mathjax/src/js/handlers/html.js'
import { MathML } from '@mathjax/src/js/input/mathml.js'
import { TeX } from '@mathjax/src/js/input/tex.js'
import '@mathjax/src/js/input/tex/ams/AmsConfiguration.js'
import '@mathjax/src/js/input/tex/base/BaseConfiguration.js'
import '@mathjax/src/js/input/tex/boldsymbol/BoldsymbolConfiguration.js'
import '@mathjax/src/js/input/tex/cancel/CancelConfiguration.js'
import '@mathjax/src/js/input/tex/color/ColorConfiguration.js'
import '@mathjax/src/js/input/tex/configmacros/ConfigMacrosConfiguration.js'
import '@mathjax/src/js/input/tex/enclose/EncloseConfiguration.js'
import '@mathjax/src/js/input/tex/extpfeil/ExtpfeilConfiguration.js'
import '@mathjax/src/js/input/tex/gensymb/GensymbConfiguration.js'
import '@mathjax/src/js/input/tex/mathtools/MathtoolsConfiguration.js'
import '@mathjax/src/js/input/tex/mhchem/MhchemConfiguration.js'
import NodeUtil from '@mathjax/src/js/input/tex/NodeUtil.js'
import type ParseOptions from '@mathjax/src/js/input/tex/ParseOptions.js'
import { ParseUtil } from '@mathjax/src/js/input/tex/ParseUtil.js'
import '@mathjax/src/js/input/tex/textcomp/TextcompConfiguration.js'
import '@mathjax/src/js/input/tex/textmacros/TextMacrosConfiguration.js'
import '@mathjax/src/js/input/tex/unicode/UnicodeConfiguration.js'
import '@mathjax/src/js/input/tex/units/UnitsConfiguration.js'
import '@mathjax/src/js/input/tex/upgreek/UpgreekConfiguration.js'
import { mathjax } from '@mathjax/src/js/mathjax.js'
import { SVG } from '@mathjax/src/js/output/svg.js'

/** A formula as a question has it. */
export interface Formula {
  format: 'TeX' | 'MathML'
  source: string
}

export interface TypesetFormulas {
  /** As HTML, in the same order. Nothing for one that can't be typeset. */
  formulas: (string | undefined)[]
  /** The rules that they need in their page. */
  style: string
}

/** Beside Chinese text, letters of the text's own size look too small. */
const size = 1.1
/** In pixels, for what a formula says in them. */
const textSize = 15
/** For the few formulas that fill their line. */
const phoneWidth = 330
const { x_height: exHeight } = MathJaxTexFont.defaultParams

const opening = new Set([TEXCLASS.OPEN, TEXCLASS.BIN, TEXCLASS.REL])

/** Measures in the text's size, and not in the height of its "x", which differs from device to device. */
class FormulaSvg extends SVG<LiteNode, LiteText, LiteDocument> {
  override ex(length: number): string {
    return `${this.fixed(length * size)}em`
  }

  /** The usual break is a space in a font of its own, which comes late and moves everything. */
  override addInlineBreak(next: LiteElement, space: number, isOptional: boolean): void {
    // the space is the former piece's, since a new line begins without one
    const former = this.adaptor.previous(next) as LiteElement
    if (isOptional) this.adaptor.setStyle(former, 'margin-right', this.ex(space))
    this.adaptor.insert(this.html(isOptional ? 'wbr' : 'br'), next)
  }

  /** A minus behind a bracket or another sign belongs to its number, and an arrow to its gas. */
  override markInlineBreaks(node: MmlNode | undefined): void {
    let isBehindSign = true
    for (const part of node?.childNodes ?? []) {
      const sign = part.isEmbellished ? part.coreMO() : undefined
      const text = sign instanceof MmlMo ? sign.getText() : ''
      const isArrow = /[↑↓]/.test(text)
      if (sign && (isBehindSign || isArrow)) sign.attributes.set('linebreak', 'nobreak')
      if (sign && isBehindSign && text === '|') sign.texClass = TEXCLASS.OPEN
      if (!isArrow) isBehindSign = sign !== undefined && opening.has(sign.texClass)
    }
    if (node) super.markInlineBreaks(node)
  }

  /** With the room below it, the fractions of two lines don't read as one. */
  protected override createSVG(h: number, d: number, w: number): [LiteElement, LiteElement] {
    return super.createSVG(h, d + 0.2, w) as [LiteElement, LiteElement]
  }
}

// editors put whole systems of equations into braces, fractions and tables
ParseUtil.checkEqnEnv = () => {}
// and wrap an operator before they put something above or below it
const keepInPlace = ParseUtil.checkMovableLimits.bind(ParseUtil)
ParseUtil.checkMovableLimits = (base) => {
  keepInPlace(base)
  NodeUtil.setProperties(NodeUtil.getCoreMO(base), { movablelimits: false })
}
// textbooks print fractions at full size, also in the text and in systems of equations
MmlMtable.defaults['displaystyle'] = true
// a degree, a prime or a typed square would begin the next line
const behindItsNumber = OPDEF(0, 0, TEXCLASS.ORD, { linebreak: 'nobreak' })
for (const sign of "°'′″²³")
  Object.assign(MmlMo.OPTABLE['postfix'] ?? {}, { [sign]: behindItsNumber })
const { delimiters: reactions = {} } = MathJaxMhchemFontExtension
// "⇌" grows with its conditions, as the package's own sign for it does
if (reactions[0xe408]) reactions[0x21cc] = reactions[0xe408]
MathJaxTexFont.addExtension(MathJaxMhchemFontExtension)

// what the font lacks are signs and Chinese letters, which are as wide as they are high
const width = 1 / size
const adaptor = liteAdaptor({ cjkCharWidth: width, unknownCharWidth: width })
AssistiveMmlHandler<LiteNode, LiteText, LiteDocument>(RegisterHTMLHandler(adaptor))

/** Before its parts inherit that. The fractions of two rows would touch. */
function atFullSize({ data }: { data: ParseOptions }): void {
  data.root.attributes.set('displaystyle', true)
  if (data.getList('mfrac').length === 0) return
  for (const table of data.getList('mtable')) table.attributes.set('rowspacing', '.5em')
}

const arc = String.raw`\overparen{#1}`
const input = new TeX({
  packages: `base ams boldsymbol cancel color configmacros enclose extpfeil gensymb
    mathtools mhchem textcomp textmacros unicode units upgreek`.split(/\s+/),
  macros: {
    ...Object.fromEntries(Array.from('CNQRZ', (set) => [set, String.raw`\mathbb{${set}}`])),
    // a number stays with its unit
    ',': String.raw`\mkern3mu `,
    ':': String.raw`\mkern4mu `,
    ';': String.raw`\mkern5mu `,
    tag: [String.raw`\qquad\text{(#1)}`, 1],
    Rt: String.raw`\mathrm{Rt}`,
    wideparen: [arc, 1],
    overarc: [arc, 1],
    bm: [String.raw`\boldsymbol{#1}`, 1],
    centerdot: String.raw`\cdot`,
    parallelogram: String.raw`\unicode{x25B1}`,
    textcircled: [String.raw`\enclose{circle}{#1}`, 1],
  },
  postFilters: [[atFullSize, -7]],
  formatError: (_: unknown, error: Error) => {
    throw error
  },
})
const output = new FormulaSvg({
  fontData: MathJaxTexFont,
  fontCache: 'none',
  unknownFamily: 'inherit',
})
const page = mathjax.document('', { InputJax: [input, new MathML()], OutputJax: output })

const style = adaptor.textContent(output.styleSheet(page) as LiteElement)

/** A formula as HTML: drawn, and as MathML for those who can't see it. Nothing if it can't be typeset. */
export function typesetFormula({ format, source }: Formula): string | undefined {
  const text = format === 'TeX' ? asMeant(source) : source
  try {
    // or a label that another formula has would be a fault
    input.reset()
    const node = page.convert(text, {
      format,
      display: false,
      em: textSize,
      ex: exHeight * size * textSize,
      containerWidth: phoneWidth,
    })
    // every part of the drawing names its source
    const html = adaptor.outerHTML(node).replace(/ data-latex="[^"]*"/g, '')
    return html.includes('data-mml-node="merror"') ? undefined : html
  } catch {
    return undefined
  }
}

/**
 * A row of underscores is a blank to fill in, and no index. A question has percentages, and no comments.
 * Editors put a Greek letter between spaces that they take back, and more, and raise a degree twice.
 */
function asMeant(tex: string): string {
  return tex
    .replace(/(\\text\{[^{}]*) \}\\!\\!/g, '$1}')
    .replace(/\\!\\!\\text\{ /g, '\\text{')
    .replace(/\{\{\}\^\\circ\s*\}/g, '\\circ ')
    .replace(/(?<!\\)_{2,}/g, (blank) => '\\_'.repeat(blank.length))
    .replace(/(?<!\\)%/g, '\\%')
}

export function typesetAll(formulas: readonly Formula[]): TypesetFormulas {
  return { formulas: formulas.map(typesetFormula), style }
}
