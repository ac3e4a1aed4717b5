import { observer } from 'mobx-react-lite'
import type { QorImageSize } from '../../common/media/get_image_size'
import { QorGallery, type QorGalleryPage } from '../../common/media/qor_gallery'
import { ZVRing } from '../../kit/feedback/zv_ring'
import { RQDScaffold } from '../../kit/frame/rqd_scaffold'
import { ZVBackButton } from '../../kit/frame/zv_nav_bar'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { layOutPhoto, type Rect } from './ai_check_layout'
import type { HolidayAIImageInfoDTO } from './ai_check_stu_info'
import { type CheckedPhoto, TchAiCheckDetailPageState } from './tch_ai_check_detail_page_state'
import './tch_ai_check_detail_page.css'

/** A student's photos, with a tick or a cross wherever the check has judged. */
export const TchAiCheckDetailPage = observer(function TchAiCheckDetailPage({
  args,
}: PageProps<'/TchAiCheckDetailPage'>) {
  const state = useScreenState(() => new TchAiCheckDetailPageState(args.imgMarkInfo))
  const { photos, currentIndex } = state
  const renderPage: QorGalleryPage = (_, { ref, index }) =>
    photos[index] && <Page {...photos[index]} box={ref} />
  const gallery = (
    <QorGallery
      images={photos.map(({ image }) => image.url)}
      defaultIndex={currentIndex}
      maxZoom={2}
      onIndexChange={(index) => state.showPage(index)}
      imageRender={renderPage}
    />
  )
  return (
    <div className="tch-ai-check-detail-page">
      <RQDScaffold
        title={args.stuName}
        navColor="black"
        backgroundColor="black"
        leading={<ZVBackButton icon="icon_common_whiteback" />}
        actions={
          photos.length > 0 && (
            <span className="tch-ai-check-detail-page__counter">
              {currentIndex + 1}/{photos.length}
            </span>
          )
        }
        body={
          photos.length > 0 ? (
            gallery
          ) : (
            <div className="tch-ai-check-detail-page__page">暂无图片</div>
          )
        }
      />
    </div>
  )
})

const Page = observer(function Page({
  image,
  size,
  box,
}: CheckedPhoto & { box: { current: HTMLElement | null } }) {
  const { width, height } = size.value
    ? layOutPhoto(image, size.value).answerBox
    : { width: 1, height: 1 }
  return (
    <div className="tch-ai-check-detail-page__page">
      {/* the gallery fits, magnifies and moves this: the answer box, with the photo reaching over it */}
      <div
        ref={(element) => {
          box.current = element
        }}
        className="tch-ai-check-detail-page__box"
        style={{ width: `min(100cqw, 100cqh * ${width / height})`, aspectRatio: width / height }}
      >
        {size.value ? (
          <ImageWithMarks image={image} size={size.value} />
        ) : size.status === 'failed' ? (
          <button type="button" onClick={() => void size.reload()}>
            图片加载失败，点击重试
          </button>
        ) : (
          <ZVRing />
        )}
      </div>
    </div>
  )
})

function ImageWithMarks({ image, size }: { image: HolidayAIImageInfoDTO; size: QorImageSize }) {
  const { answerBox, marks } = layOutPhoto(image, size)
  const placed = ({ left, top, width, height }: Rect) => ({
    left: `${(100 * (left - answerBox.left)) / answerBox.width}%`,
    top: `${(100 * (top - answerBox.top)) / answerBox.height}%`,
    width: `${(100 * width) / answerBox.width}%`,
    height: `${(100 * height) / answerBox.height}%`,
  })
  return (
    <>
      <img src={image.url} alt="作业照片" style={placed({ left: 0, top: 0, ...size })} />
      {marks.map((mark, index) => (
        <img
          key={index}
          src={`images/${mark.correct}.svg`}
          alt={mark.correct ? '正确' : '错误'}
          style={placed(mark)}
        />
      ))}
    </>
  )
}
