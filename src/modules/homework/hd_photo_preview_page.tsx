import { observer } from 'mobx-react-lite'
import { QorGallery, type QorGalleryPage } from '../../common/media/qor_gallery'
import { onEnd } from '../../kit/life/lifetime'
import { useScreenState } from '../../kit/life/use_screen_state'
import { ZVAppBar } from '../../kit/frame/zv_app_bar'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { ZVBoardController } from '../../whiteboard/zv_board_controller'
import { ZVWhiteBoard } from '../../whiteboard/zv_white_board'
import { type HDPhoto, HDPhotoPreviewPageState } from './hd_photo_preview_page_state'
import { HomeworkRotatedPhoto } from './homework_rotated_photo'
import { useLongPress } from '../../kit/buttons/use_long_press'
import { OwnPicture } from '../../kit/frame/own_picture'
import './hd_photo_preview_page.css'

interface HDPhotoPreviewPageProps {
  images: readonly HDPhoto[]
  /** The picture that is shown first. */
  index: number
  /** Shows the buttons that turn the pictures. */
  canRota?: boolean
  /** Shows the pictures below each other, as one page. They must be addresses. */
  needMerge?: boolean
  /** Each picture has a turn of its own, and none can be saved. */
  imageOnly?: boolean
  /** Draws on the picture with this index. Given, there is a button for it. */
  drawFunc?: ((index: number) => void) | undefined
}

/** Shows pictures on the whole screen, to be magnified, turned and saved. */
export const HDPhotoPreviewPage = observer(function HDPhotoPreviewPage(
  props: HDPhotoPreviewPageProps,
) {
  const { images, index, canRota = true, needMerge = false, imageOnly = false, drawFunc } = props
  const state = useScreenState(() => new HDPhotoPreviewPageState(images, index, !imageOnly))
  const layer = useLayer()
  return (
    <div className="hd-photo-preview-page">
      <ZVAppBar toolbarHeight={0} backgroundColor="black" elevation={0} />
      <div className="hd-photo-preview-page__content">
        {needMerge ? (
          <MergedPhotos images={images} />
        ) : (
          <Gallery state={state} images={images} canSave={!imageOnly} />
        )}
        {!needMerge && !imageOnly && (
          <div className="hd-photo-preview-page__number">
            {state.currentIndex + 1}/{images.length}
          </div>
        )}
        {canRota && !needMerge && (
          <div className="hd-photo-preview-page__turns">
            <IconButton
              label="向左旋转"
              icon="icon_board_leftRota"
              callBack={() => state.rota(-1)}
            />
            <IconButton
              label="向右旋转"
              icon="icon_board_rightRota"
              callBack={() => state.rota(1)}
            />
          </div>
        )}
        <div className="hd-photo-preview-page__close">
          <IconButton label="关闭" icon="icon_close_white" callBack={() => layer.close()} />
        </div>
        {drawFunc && !imageOnly && (
          <button
            type="button"
            className="hd-photo-preview-page__pen"
            onClick={() => drawFunc(state.currentIndex)}
          >
            <OwnPicture src="images/icon_board_redPen.svg" alt="" width={20} height={20} />
            红笔点评
          </button>
        )}
      </div>
    </div>
  )
})

const Gallery = observer(function Gallery(props: {
  state: HDPhotoPreviewPageState
  images: readonly HDPhoto[]
  canSave: boolean
}) {
  const { state, images, canSave } = props
  const layer = useLayer()
  const urls = usePhotoUrls(images)
  const press = useLongPress(() => canSave && openSaveSheet(state))
  const renderPhoto: QorGalleryPage = (url, { ref, index }) => {
    const page = state.pages[index]
    return page && <HomeworkRotatedPhoto url={url} page={page} state={state} box={ref} />
  }
  const tap = () => {
    // the finger that has opened the sheet is lifted
    if (zvNavigator.top === layer && !state.retry()) layer.close()
  }
  return (
    <div className="hd-photo-preview-page__gallery" {...press}>
      <QorGallery
        // begins anew with the whole picture
        key={state.turnCount}
        images={urls}
        defaultIndex={state.currentIndex}
        maxZoom={5}
        onTap={tap}
        onIndexChange={(shown) => state.showPage(shown)}
        imageRender={renderPhoto}
      />
    </div>
  )
})

function MergedPhotos({ images }: { images: readonly HDPhoto[] }) {
  const board = useScreenState(() => new ZVBoardController())
  const imageUrls = images.filter((image) => typeof image === 'string')
  return (
    <ZVWhiteBoard
      controller={board}
      // as wide as the screen: four pages that fit into it as a whole are too small to read
      fixType="portraitFirst"
      imageUrls={imageUrls}
      showTools={false}
      bgColor="black"
    />
  )
}

/** Addresses under which the page can show the pictures. */
function usePhotoUrls(images: readonly HDPhoto[]): string[] {
  const { urls } = useScreenState(() => {
    const urls = images.map((image) =>
      typeof image === 'string' ? image : URL.createObjectURL(image),
    )
    // an address that was not made here is left alone
    const revoke = () => urls.forEach((url) => URL.revokeObjectURL(url))
    return { urls, open: (signal: AbortSignal) => onEnd(signal, revoke) }
  })
  return urls
}

function IconButton(props: { label: string; icon: string; callBack: () => void }) {
  const { label, icon, callBack } = props
  return (
    <button
      type="button"
      className="hd-photo-preview-page__icon"
      aria-label={label}
      onClick={callBack}
    >
      <OwnPicture src={`images/${icon}.svg`} alt="" width={32} height={32} />
    </button>
  )
}

function openSaveSheet(state: HDPhotoPreviewPageState): void {
  const sheet = ZVSheet.sheet(() => (
    <div className="hd-photo-preview-page__save">
      <ZVSingleBtn
        callBack={() => {
          void state.saveToLibrary()
          sheet.close()
        }}
      >
        保存到相册
      </ZVSingleBtn>
    </div>
  ))
}
