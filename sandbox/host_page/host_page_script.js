// Plays the host app: sends its calls to the app, and lists what the app tells it.
const { channel, refusals } = document.querySelector('main').dataset
const app = new BroadcastChannel(channel)
const send = app.postMessage.bind(app)
const element = (name, members) => Object.assign(document.createElement(name), members)

function note(title, details = '') {
  const entry = element('li', { textContent: title })
  entry.append(element('code', { textContent: details }))
  document.querySelector('[role=log]').prepend(entry)
  return entry
}

async function tap({ call, method }) {
  if (method) send(JSON.stringify({ method }))
  if (!call) return
  const reply = await fetch(`/host/call/${call}`)
  // as a text, in which long ids keep their digits
  const text = await reply.text()
  if (reply.status === 200) send(text)
  else note(text)
}

/** A picture or a film that the app hands over by its path. */
async function showFile(entry, path) {
  const names = path.split('/').filter(Boolean)
  const fileName = names.pop()
  let directory = await navigator.storage.getDirectory()
  for (const name of names) directory = await directory.getDirectoryHandle(name)
  const src = URL.createObjectURL(await (await directory.getFileHandle(fileName)).getFile())
  const isFilm = fileName.endsWith('.mp4')
  entry.append(isFilm ? element('video', { src, controls: true }) : element('img', { src }))
}

app.addEventListener('message', ({ data }) => {
  const details = /"argument":(.*)}$/s.exec(data)?.[1] ?? ''
  const { method, argument } = JSON.parse(data)
  const entry = note(method, details.replace(/("\w*(?:token|auth)":")[^"]*/gi, '$1••••'))
  if (/\.(png|jpg|mp4)$/.test(argument?.filePath)) void showFile(entry, argument.filePath)
})

addEventListener('click', ({ target }) => void tap(target.dataset))

/** The short messages that no phone receives. */
async function showMessages() {
  const messages = await (await fetch('/host/messages')).json()
  const list = document.querySelector('#messages')
  // a code that is being copied stays selected
  if (list.textContent === messages.join('')) return
  list.replaceChildren(...messages.map((textContent) => element('li', { textContent })))
}
setInterval(() => showMessages().catch(() => {}), 1000)

const switches = [...document.querySelectorAll('[type=checkbox]')]
for (const one of switches) {
  one.checked = (sessionStorage.getItem(refusals) ?? '').split(' ').includes(one.value)
}
addEventListener('change', () => {
  const refused = switches.filter(({ checked }) => checked).map(({ value }) => value)
  sessionStorage.setItem(refusals, refused.join(' '))
})
