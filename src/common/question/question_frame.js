// Runs in a question's frame. The app's Content-Security-Policy names it by its digest.
const question = document.querySelector('main')

const report = () => parent.postMessage(question.getBoundingClientRect().height, '*')
new ResizeObserver(report).observe(question)

addEventListener('message', ({ source, data }) => {
  if (source !== parent) return
  if (data.font) {
    document.fonts.add(new FontFace(data.font.family, data.font.bytes))
  } else {
    Object.assign(question.style, data.style)
    question.innerHTML = data.html
  }
  // a frame that is out of sight is not told of its own size
  report()
})
for (const name of ['load', 'error']) question.addEventListener(name, report, { capture: true })

// a link would put another page in the question's place
addEventListener('click', (event) => {
  if (event.target.closest('a, area')) event.preventDefault()
})
