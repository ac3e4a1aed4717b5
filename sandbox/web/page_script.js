// Runs in the sandbox's web pages. A token never reaches the server in an address: the page takes it
// from behind the "#", or from a message of the app, and fetches its content with it.
let token = location.hash.slice(1)

async function show() {
  const reply = await fetch(location.href, { method: 'POST', headers: { AuthToken: token } })
  document.querySelector('main').innerHTML = await reply.text()
  enableButtons()
}

function enableButtons() {
  for (const button of document.querySelectorAll('[data-handler]')) {
    button.disabled = !window.WebViewJavascriptBridge
  }
}

async function renewedToken() {
  const reply = await fetch('/api/usercenter/nnauth/user/token/refresh', {
    headers: { AuthToken: token },
  })
  token = (await reply.json()).data?.authtoken ?? token
  history.replaceState(null, '', `#${token}`)
  await show()
  return token
}

// an id has more digits than a number holds; browsers before 114 can't keep them
function keepDigits(_key, value, text) {
  return text && typeof value === 'number' ? JSON.rawJSON(text.source) : value
}

async function callApp({ handler, sent }) {
  const data =
    handler === 'nativeRefreshToken' ? await renewedToken() : JSON.parse(sent, keepDigits)
  window.WebViewJavascriptBridge.callHandler(handler, data)
}

addEventListener('click', ({ target }) => {
  const button = target.closest('[data-handler]')
  if (button) void callApp(button.dataset)
})

addEventListener('message', ({ source, data }) => {
  if (source !== parent || typeof data?.accessToken !== 'string') return
  token = data.accessToken
  void show()
})

document.addEventListener('WebViewJavascriptBridgeReady', ({ bridge }) => {
  bridge.registerHandler('stopMediaPlay', () => {
    for (const player of document.querySelectorAll('audio, video')) player.pause()
  })
  enableButtons()
})

// the preview's token is still to come
if (!location.pathname.endsWith('/office')) void show()
