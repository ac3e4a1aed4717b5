/*
 * Draws the maintenance notice with a single button that asks for the update data again. While
 * that request yields something the page stays; once it yields nothing, the page closes its own
 * layer and what lies beneath shows again.
 */
import { useState } from 'react'
import { useBackHandler, useLayer } from '../kit/navigation/zv_navigator_view'
import { ZVSingleBtn } from '../kit/buttons/zv_single_btn'
import { OwnPicture } from '../kit/frame/own_picture'
import { getUpdateJson } from './update_json'
import './qor_system_unusable_page.css'

/** Covers the app while the server is under maintenance. */
export function QorSystemUnusablePage() {
  const layer = useLayer()
  const [isChecking, setIsChecking] = useState(false)
  // An empty handler, so that going back does not close the notice.
  useBackHandler(() => {})
  const refresh = async () => {
    // Until this is false again the button has no callback, so a second tap starts no second
    // request.
    setIsChecking(true)
    if (!(await getUpdateJson())) layer.close()
    setIsChecking(false)
  }
  return (
    <main className="qor-system-unusable-page">
      <OwnPicture src="images/icon_system_unusable.svg" alt="" width={220} height={181} />
      <h1 className="qor-system-unusable-page__title">网站维护中</h1>
      <p className="qor-system-unusable-page__text">
        为了让您更好地使用系统，我们正在对服务器进行升级，升级期间暂时无法访问。给您带来不便，敬请谅解！
      </p>
      <ZVSingleBtn
        callBack={isChecking ? undefined : () => void refresh()}
        className="qor-system-unusable-page__refresh"
        borderColor="var(--main-color)"
        btnWidth={200}
        btnHeight={40}
        radius={40}
      >
        刷新
      </ZVSingleBtn>
    </main>
  )
}
