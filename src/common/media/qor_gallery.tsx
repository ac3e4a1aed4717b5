import 'antd-mobile/es/components/image-viewer/image-viewer.css'
import { Slides, type SlidesType } from 'antd-mobile/es/components/image-viewer/slides'
import { observer } from 'mobx-react-lite'
import { QorCommonDefine } from '../qor_common_define'
import './qor_gallery.css'

/** Draws the picture of an index. Its `ref` takes the element that is magnified and moved. */
export type QorGalleryPage = NonNullable<SlidesType['imageRender']>

/** Pictures to swipe through and to magnify, as wide as the screen. */
export const QorGallery = observer(function QorGallery(props: SlidesType) {
  return (
    <div className="qor-gallery">
      {/* it measures the screen only once */}
      <Slides key={QorCommonDefine.screenWidth()} {...props} />
    </div>
  )
})
