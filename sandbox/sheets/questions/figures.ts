/** An address of the drawing itself: it needs no file. */
export function drawingAddress(svg: string): string {
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" ${svg}</svg>`
  return `data:image/svg+xml;base64,${Buffer.from(picture).toString('base64')}`
}

const road = drawingAddress(`viewBox="0 0 200 90" font-size="13" font-family="sans-serif">
  <path d="M15 45H185M15 39v12M110 39v12M185 39v12" stroke="#39393b" stroke-width="2"/>
  <text x="10" y="70">A</text><text x="106" y="70">C</text><text x="180" y="70">B</text>
  <text x="45" y="30">甲队</text><text x="132" y="30">乙队</text>`)

const axes =
  drawingAddress(`viewBox="-30 -80 150 110" font-size="12" font-family="serif" font-style="italic">
  <path d="M-25 0H115l-5-2v4l5-2M0 25V-75l-2 5h4l-2-5" stroke="#39393b" fill="none"/>
  <path d="M-20 -75L100 15" stroke="#5197ff" stroke-width="1.6"/>
  <text x="5" y="-62">A</text><text x="78" y="-5">B</text><text x="-11" y="13">O</text>`)

const formula = drawingAddress(`viewBox="0 0 76 40" font-size="16" font-family="serif">
  <path d="M26 20H62" stroke="#39393b"/><text y="25"><tspan font-style="italic">y</tspan>＝</text>
  <text x="27" y="15">7<tspan font-style="italic">x</tspan>－9</text><text x="40" y="36">4</text>`)

/** A layout table of a text program, and a program. */
export const roadFigures = `<table><tr>
<td style="border: none">两队从公路两端同时开工，如图所示，各自修完自己的一段后在点C处会合．</td>
<td style="border: none"><img src="${road}" width="200" alt="公路"></td></tr></table>
<p>小明用下面的程序检验他的答案：</p>
<pre><code>for x in range(1, 200):
    # 甲队每天比乙队多修 20 米，两队所用的天数相同
    if 400 * x == 320 * (x + 20):
        print("乙队每天修路", x, "米")</code></pre>`

/** A picture "over the text", as text programs have it, a formula's picture, of which only the height is told, and a wide table. */
export const lineFigures = `<p style="margin-top: 0pt; text-align: justify"><span style="height: 0pt; display: block; position: absolute; z-index: 0"><img src="${axes}" width="150" height="110" alt="直线AB" style="margin-top: 30pt; margin-left: 180pt; position: absolute"></span>另一条直线<img src="${formula}" height="40" alt="y＝(7x－9)÷4">上部分点的坐标如下表：</p>
<table border="1" cellspacing="0"><tr><td>横坐标x</td><td>－3</td><td>－2</td><td>－1</td><td>0</td><td>1</td><td>2</td><td>3</td></tr>
<tr><td>纵坐标y</td><td>－7.5</td><td>－5.75</td><td>－4</td><td>－2.25</td><td>－0.5</td><td>1.25</td><td>3</td></tr></table>`

/** A text whose lines were broken by the program that wrote it. */
export const letterFigures = `<p style="text-indent: 2em">Tom wrote: “I didn’t complain last weekend, and I didn’t expect anybody to
help me either. In the afternoon I went to the small library near the
river.”</p>
<table border="1"><tr><td>Name</td><td>Favourite subject</td><td>Transportation</td><td>Time</td></tr>
<tr><td>Tom</td><td>Mathematics</td><td>underground</td><td>7:30 a.m.</td></tr></table>`

/** Formulas as question banks build them, of small tables. */
export const builtTable = (rows: string) =>
  `<span class="formula"><table cellpadding="-1" cellspacing="-1" style="margin-right:1px">${rows}</table></span>`
export const builtFraction = (top: string, bottom: string) =>
  builtTable(
    `<tr><td style="border-bottom:1px solid black">${top}</td></tr><tr><td>${bottom}</td></tr>`,
  )
export const builtRoot = (inside: string) =>
  builtTable(`<tr><td><div>⎷</div></td><td style="border-top:1px solid black">${inside}</td></tr>`)

/** Formulas as the usual editors write them, each in its own way. */
export const solutionFormulas = String.raw`<p>下面是三位同学的解法，谁做对了？</p>
<p>甲：$$\begin{align}  & 原式=\frac{x+1-1}{x+1}\centerdot \frac{{{x}^{2}}-1}{x} \\  & =x-1 \\ \end{align}$$</p>
<p>乙：设 $y=\frac{x}{x+1}$，则原式 $=y\div \frac{x}{{{x}^{2}}-1}=x+1$．</p>
<p>丙：由 <math xmlns="http://www.w3.org/1998/Math/MathML"><msup><mi>x</mi><mn>2</mn></msup><mo>-</mo><mn>1</mn><mo>=</mo><mfenced><mrow><mi>x</mi><mo>+</mo><mn>1</mn></mrow></mfenced><mfenced><mrow><mi>x</mi><mo>-</mo><mn>1</mn></mrow></mfenced></math>，得原式 \(=\left\{ \begin{array}{*{20}{l}} {x-1\left( {x\ne 0} \right)}\\ {0\left( {x=0} \right)} \end{array} \right.\)</p>
<p>当$$x=\sqrt{2}$$时，$$x+1$$的倒数是${builtFraction('1', `${builtRoot('2')}＋1`)}．</p>`
