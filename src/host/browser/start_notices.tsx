/*
 * Shows full-page notices in place of the app: for an address that isn't secure, after the app was
 * closed, and while another window has it open. The last keeps a status that picks both its text
 * and whether its button works.
 */
import { useState } from 'react'
import { AppWindow } from './app_window'
import { StartNotice } from './start_notice'
import './start_notices.css'

/** Elsewhere than at a safe address, a browser withholds encryption, private files and the camera. */
export function UnsafeAddressNotice() {
  // `port` is an empty string on the scheme's default port, so nothing follows the host name then;
  // 8080 adds `:8080`.
  const { origin, port } = location
  return (
    <StartNotice title="请通过安全地址打开">
      <p>当前地址 {origin} 不是安全连接，浏览器不允许应用加密保存数据、读写文件和使用相机。</p>
      <dl className="safe-addresses">
        <dt>使用安全连接的地址</dt>
        <dd>https://…</dd>
        <dt>如果应用就运行在这台设备上</dt>
        <dd>http://localhost{port && `:${port}`}</dd>
      </dl>
    </StartNotice>
  )
}

export function ClosedNotice() {
  return (
    <StartNotice title="应用已关闭" button="重新打开" callBack={() => parent.location.reload()}>
      <p>现在可以关闭此页面。</p>
    </StartNotice>
  )
}

const otherWindowTexts = {
  waiting: '同一时间只能在一个窗口中使用。在此处打开后，另一个窗口将停止使用。',
  asking: '正在等待另一个窗口关闭应用…',
  refused: '另一个窗口没有响应，请先关闭它，再点击下方按钮。',
}

/** `openHere` is called once the other window has given the app up. */
export function OtherWindowNotice({ openHere }: { openHere: () => void }) {
  const [status, setStatus] = useState<keyof typeof otherWindowTexts>('waiting')
  // While the answer is awaited the button has no callback, so a second press can't ask again; a
  // refusal gives it back.
  const takeOver = async () => {
    setStatus('asking')
    if (await AppWindow.takeOver()) openHere()
    else setStatus('refused')
  }
  return (
    <StartNotice
      title="应用已在另一个窗口中打开"
      button="在此处打开"
      callBack={status === 'asking' ? undefined : () => void takeOver()}
    >
      <p>{otherWindowTexts[status]}</p>
    </StartNotice>
  )
}
