/*
 * Fills an alert box with the given title, a picture and a fixed text, and its one button closes
 * the layer.
 */
import { useLayer } from '../navigation/zv_navigator_view'
import { ZVAlertBox, ZVAlertSingleBtn } from './zv_alert_box'
import { OwnPicture } from '../frame/own_picture'
import './qor_empty_alert.css'

/** Says that there is nothing to read under this title. */
export function QorEmptyAlert({ title }: { title: string }) {
  // A hook may run only during rendering, so the button's callback uses the layer taken here.
  const layer = useLayer()
  return (
    <ZVAlertBox className="qor-empty-alert">
      <h2 className="qor-empty-alert__title">{title}</h2>
      <OwnPicture src="images/icon_common_nodata.svg" alt="" width={128} height={128} />
      <p className="qor-empty-alert__text">暂无数据</p>
      <ZVAlertSingleBtn title="我知道了" callBack={() => layer.close()} />
    </ZVAlertBox>
  )
}
