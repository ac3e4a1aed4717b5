/*
 * Holds the sample material for trying out downloads, previews and formulas: two documents, a
 * drawn picture, a table of files by storage path, and a question in HTML. The ending of a path
 * decides what a document becomes, and functions in the table make their bytes only when they are
 * called. The documents must be defined above the table, which reads them at once.
 */
import { createCanvas } from '@napi-rs/canvas'
import type { SchoolDocument, SchoolFile } from './school_document'

/**
 * Several entries of the table share this object, the archive among them, so a change here shows
 * in each.
 */
const lesson: SchoolDocument = {
  title: '勾股定理 导学案',
  sections: [
    [
      '一、学习目标',
      '1. 经历勾股定理的探索过程，能用面积法说明它的正确性。',
      '2. 已知直角三角形的两边，会求第三边，并能解决简单的实际问题。',
    ],
    [
      '二、课前预习',
      '在方格纸上画一个两条直角边分别为 3 和 4 的直角三角形，以三条边为边向外各作一个正方形。数一数三个正方形的面积，你发现了什么？',
    ],
    [
      '三、典型例题',
      '例 1　在 Rt△ABC 中，∠C = 90°，a = 5，b = 12，求 c。',
      '例 2　一架长 2.5 米的梯子斜靠在墙上，底端离墙 0.7 米。如果顶端下滑 0.4 米，底端将向外滑动多少米？',
    ],
    ['四、易错提醒', '题目没有指明哪条边是斜边时，要分两种情况讨论。'],
  ],
}

const exercises: SchoolDocument = {
  title: '一次函数 课后练习',
  sections: [
    [
      '一、填空题',
      '1. 直线 y = 2x − 4 与 x 轴的交点坐标是________。',
      '2. 一次函数 y = (k − 1)x + 3 中，y 随 x 的增大而减小，则 k 的取值范围是________。',
    ],
    [
      '二、解答题',
      '3. 已知一次函数的图象经过点 (1, 3) 和 (−1, −1)，求它的解析式。',
      '4. 某市出租车起步价 8 元（含 3 千米），此后每千米 1.6 元。写出车费 y 与路程 x（x > 3）的关系式。',
    ],
  ],
}

export const trialPicture = 'trial/直角三角形.png'
export const trialDocument = 'trial/勾股定理导学案.pdf'

/** A file of every kind, and for every way in which a download can go. */
export const trialFiles: Record<string, SchoolFile & { label: string }> = {
  [trialDocument]: { label: 'PDF', content: lesson },
  'trial/一次函数课后练习.docx': { label: 'Word', content: exercises },
  'trial/初二数学资料.zip': {
    label: '压缩包',
    content: { entries: { '导学案.pdf': lesson, '课后练习.docx': exercises } },
  },
  [trialPicture]: { label: '图片', content: drawTriangle },
  'trial/slow/导学案.pdf': { label: '慢速下载', content: lesson, transfer: 'slow' },
  'trial/broken/导学案.pdf': { label: '中断一次', content: lesson, transfer: 'breaksOnce' },
  'trial/unmeasured/导学案.pdf': { label: '未知大小', content: lesson, transfer: 'withoutLength' },
  'trial/课堂实录.dat': { label: '50 MB', content: () => new Uint8Array(50 * 2 ** 20) },
}

/** A question as the platform's editors write them, with every form of formula. */
export function trialQuestion(pictureAddress: string): string {
  // String.raw keeps the backslashes of the formulas; in a plain template `\(` would lose its
  // backslash and `\f` would become a form feed. The address is still filled in. The single dollar
  // signs in the last paragraph are prices, beside the `$$` that encloses a formula.
  return String.raw`<p class="stem">如图，在 \(\mathrm{Rt}\triangle ABC\) 中，\(\angle C=90^\circ\)，\(a<b\)，且 \(\frac{a}{b}=\frac{3}{4}\)，点 \(A'\) 是 \(AB\) 的中点。</p>
<p><img src="${pictureAddress}" alt="直角三角形" width="200"></p>
<p>(1) 求证：$$c=\sqrt{a^2+b^2}$$</p>
<p>(2) 解方程组 \[\begin{cases}a+b=14\\4a=3b\end{cases}\]</p>
<p>(3) 点 <math><mi>B</mi><mfenced><mn>0</mn><mfrac><mn>3</mn><mn>2</mn></mfrac></mfenced></math> 处的围栏每米 $5，其余每米 $8，求总价。</p>`
}

function drawTriangle(): Uint8Array {
  const canvas = createCanvas(400, 300)
  const pen = canvas.getContext('2d')
  pen.lineWidth = 3
  pen.font = 'italic 30px serif'
  // Each corner has x, y and the sideways shift of its letter. The legs are 260 - 35 = 225 and 350
  // - 50 = 300 long, which fits the a : b = 3 : 4 of the trial question.
  const corners = { A: [350, 260, 10], B: [50, 35, -30], C: [50, 260, -30] } as const
  for (const [name, [x, y, beside]] of Object.entries(corners)) {
    // On an empty path the first lineTo only sets the starting point, so no moveTo is needed.
    // Writing the letters in between leaves the path as it is.
    pen.lineTo(x, y)
    pen.fillText(name, x + beside, y + 10)
  }
  // This draws the side from C back to A, and must come before rect, which starts a new subpath.
  pen.closePath()
  // The mark of the right angle sits in corner C: 238 + 22 = 260.
  pen.rect(50, 238, 22, 22)
  pen.stroke()
  return canvas.encodeSync('png')
}
