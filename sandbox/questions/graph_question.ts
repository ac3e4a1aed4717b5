import { drawingAddress } from '../sheets/questions/figures'

/** The line y = kx + b in a system of axes. */
function graph(k: number, b: number, size = 96): string {
  const y = (x: number) => -(k * x + b * 14)
  const address =
    drawingAddress(`viewBox="-50 -50 100 100" font-size="11" font-family="serif" font-style="italic">
    <path d="M-46 0H46l-5-2v4l5-2M0 46V-46l-2 5h4l-2-5" stroke="#39393b"/>
    <path d="M-28 ${y(-28)}L28 ${y(28)}" stroke="#5197ff" stroke-width="1.6"/>
    <text x="40" y="12">x</text><text x="-11" y="-39">y</text><text x="-10" y="11">O</text>`)
  return `<img src="${address}" width="${size}" height="${size}" alt="函数图象">`
}

/** Question 8 of the newest exam. The machine marks it, so no answer sheet has a box for it. */
export const graphQuestion = {
  seqName: '8',
  questionContent: String.raw`<p>一次函数 \(y=kx+b\) 的图象如图所示，它与 \(x\) 轴交于点 \((-2,0)\)．</p><p>${graph(0.8, 1, 130)}</p>`,
  subContents: [
    String.raw`<p>\(\frac{k}{b}\) 的值为（&emsp;）</p>`,
    String.raw`<div class="stem">函数 \(y=bx-k\) 的图象大致是（&emsp;）</div>`,
  ],
  questionAnswerItems: [
    [String.raw`\(\frac{1}{2}\)`, String.raw`\(-\frac{1}{2}\)`, '2', '－2'],
    [graph(1, -1), graph(-1, -1), graph(1, 1), graph(-1, 1)].map((one) => `<p>${one}</p>`),
  ],
}
