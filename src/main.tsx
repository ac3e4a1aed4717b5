import { type ReactNode, StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { MyApp } from './app/my_app'
import { startApp } from './app/start_app'
import { AppWindow } from './host/browser/app_window'
import { BrowserBackKey } from './host/browser/browser_back_key'
import { BrowserHost } from './host/browser/browser_host'
import { isClosed } from './host/browser/close_app'
import { ClosedNotice, OtherWindowNotice, UnsafeAddressNotice } from './host/browser/start_notices'
import { setHost } from './host/current_host'
import type { Host } from './host/host'
import { NativeHost } from './host/native/native_host'
import type { NativePort } from './host/native/native_link'
import './kit/theme.css'

declare global {
  interface Window {
    /** Only a native host's web view has it. */
    qorHost?: NativePort
  }
}

const place = document.querySelector('#app')
if (!place) throw new Error('The page has no place for the app.')
const root = createRoot(place)

// `lh` came with 109. An older browser keeps the launch picture, where app.html says what it needs.
if (CSS.supports('width: 1lh')) start()

function start(): void {
  if (!isSecureContext) show(<UnsafeAddressNotice />)
  else if (window.qorHost) openApp(new NativeHost(window.qorHost))
  else if (window.frameElement) void openInFrame(window.frameElement)
  else location.replace('./')
}

async function openInFrame(frame: Element): Promise<void> {
  // the page around the frame ends a swipe that nothing takes
  document.documentElement.style.overscrollBehavior = 'auto'
  const openHere = () => openApp(new BrowserHost(frame))
  if (isClosed()) showNotice(<ClosedNotice />)
  else if (await AppWindow.claim()) openHere()
  else showNotice(<OtherWindowNotice openHere={openHere} />)
}

/** Without the app, the browser's back button leaves the page. */
function showNotice(notice: ReactNode): void {
  BrowserBackKey.release(parent)
  show(notice)
}

function openApp(host: Host): void {
  setHost(host)
  startApp()
  show(<MyApp />)
}

function show(view: ReactNode): void {
  root.render(<StrictMode>{view}</StrictMode>)
}
