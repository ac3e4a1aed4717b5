// The web page's side of the bridge: `window.WebViewJavascriptBridge`. It comes to be when the app,
// in whose frame the page lies, says that it listens, and the page has had its chance to.

// oxlint-disable-next-line no-unused-vars -- bridge_script.ts adds the call
function installBridge(appOrigins) {
  const handlers = new Map()
  const waiting = new Map()
  let defaultHandler
  let counter = 1
  let appOrigin
  let isBeingRead = document.readyState === 'loading'

  function send(message, callback) {
    if (callback) {
      message.callbackId = `cb_${counter++}_${Date.now()}`
      waiting.set(message.callbackId, callback)
    }
    parent.postMessage({ bridge: 'message', json: JSON.stringify(message) }, appOrigin)
  }

  function receive({ responseId, responseData, callbackId, handlerName, data }) {
    if (responseId) {
      const callback = waiting.get(responseId)
      waiting.delete(responseId)
      callback?.(responseData)
      return
    }
    const respond = (value) => callbackId && send({ responseId: callbackId, responseData: value })
    try {
      const handler = handlerName ? handlers.get(handlerName) : defaultHandler
      handler?.(data, respond)
    } catch (error) {
      // oxlint-disable-next-line no-console -- the page's own console
      console.log('WebViewJavascriptBridge: WARNING: javascript handler threw.', error)
    }
  }

  const bridge = {
    init(handler) {
      if (defaultHandler) throw new Error('WebViewJavascriptBridge.init called twice')
      defaultHandler = handler ?? (() => {})
    },
    send: (data, callback) => send({ data }, callback),
    registerHandler: (name, handler) => void handlers.set(name, handler),
    callHandler: (handlerName, data, callback) => send({ handlerName, data }, callback),
  }

  function begin() {
    if (!appOrigin || isBeingRead || window.WebViewJavascriptBridge) return
    window.WebViewJavascriptBridge = bridge
    document.dispatchEvent(Object.assign(new Event('WebViewJavascriptBridgeReady'), { bridge }))
  }

  addEventListener('DOMContentLoaded', () => {
    // the page's own listeners come later, and some pages listen for the bridge only from there
    setTimeout(() => {
      isBeingRead = false
      begin()
    })
  })

  addEventListener('message', ({ source, origin, data }) => {
    if (source !== parent || !appOrigins.includes(origin)) return
    if (data?.bridge === 'init') {
      appOrigin = origin
      begin()
    }
    // a page may have got the script twice
    if (window.WebViewJavascriptBridge !== bridge) return
    if (data?.bridge === 'message') receive(JSON.parse(data.json))
    if (data?.bridge === 'reload') location.reload()
  })
}
