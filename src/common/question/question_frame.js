// Runs in a question's frame. The app's Content-Security-Policy names it by its digest.
const question = document.querySelector('main')

function report() {
  question.querySelectorAll('.question-wide').forEach(showWhereItGoesOn)
  parent.postMessage(question.getBoundingClientRect().height, '*')
}

function showWhereItGoesOn({ classList, firstElementChild }) {
  const { clientWidth, scrollLeft, scrollWidth } = firstElementChild
  classList.toggle('has-left', scrollLeft > 1)
  classList.toggle('has-right', scrollWidth - clientWidth - scrollLeft > 1)
}
question.addEventListener('scroll', report, { capture: true })

new ResizeObserver(report).observe(question)

addEventListener('message', ({ source, data }) => {
  if (source !== parent) return
  if (data.formulas) {
    placeFormulas(data)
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

function placeFormulas({ formulas, first, style }) {
  if (style) document.querySelector('#formulas').textContent = style
  const places = question.querySelectorAll('[data-qor-formula]')
  for (const [at, formula] of formulas.entries()) {
    const place = places[first + at]
    place.removeAttribute('style')
    if (formula) place.innerHTML = formula
  }
}
