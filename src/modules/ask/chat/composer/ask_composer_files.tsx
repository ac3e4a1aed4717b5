/*
 * Lists the attachments of the draft, with a player for recordings and a tile for the other files,
 * and a delete button beside each. A file has either a remote path or just a local copy, and the
 * code here picks whichever applies. A tap on a tile leads to `show`, which opens the video page
 * or a preview of all attached pictures.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { HDResource } from '../../../../common/file/hd_resource'
import { QorFile } from '../../../../common/file/qor_file'
import { AudioPlayItem } from '../../../../common/sound/audio_play_item'
import { host } from '../../../../host/current_host'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import { HomeworkDetailAudioPauseEvent } from '../../../homework/homework_detail_events'
import { previewPictures } from '../../../homework/media/hd_thumbnails'
import { AskFileTile } from '../../views/qor_ask_files_view'
import type { AskConversation } from '../ask_conversation'
import './ask_composer_files.css'

interface AskComposerFilesProps {
  conversation: AskConversation
  onLengthLearned: ((recording: HDResource, seconds: number) => void) | undefined
}

/**
 * The remote path wins; the local copy counts only when that is empty. The result is also the
 * React key of a list item, so it has to differ between attachments.
 */
const pathOf = ({ path, localCachePath }: HDResource) => path || localCachePath

/** The attachments of the answer, each to be looked at or taken away. */
export const AskComposerFiles = observer(function AskComposerFiles(props: AskComposerFilesProps) {
  const { conversation, onLengthLearned } = props
  const { composer } = conversation
  const { resources } = composer
  // Reading the length here also makes the list appear as soon as the first file is attached.
  if (resources.length === 0) return null
  return (
    <ul className="ask-composer-files">
      {resources.map((file) => (
        <li key={pathOf(file)}>
          {file.type === 'audio' ? (
            <AudioPlayItem
              path={pathOf(file)}
              duration={file.totalSec}
              reportDuration
              onDurationLearned={(seconds) => onLengthLearned?.(file, seconds)}
            />
          ) : (
            <Tile file={file} onTap={() => void show(file, conversation)} />
          )}
          <ZVInkWell
            label="删除"
            className="ask-composer-files__delete"
            callBack={() => composer.remove(file)}
          >
            <OwnPicture src="images/video_image_delete.svg" alt="" width={18} height={18} />
          </ZVInkWell>
        </li>
      ))}
    </ul>
  )
})

function Tile({ file, onTap }: { file: HDResource; onTap: () => void }) {
  const { type, path, localCachePath } = file
  // Undefined until the host has answered, and it stays so when the lookup fails; the tile is then
  // drawn without a picture.
  const [local, setLocal] = useState<string>()
  useEffect(() => {
    const shown = new AbortController()
    // Only a picture that has no remote path needs an address from the host. A video without a
    // path gets no picture here.
    if (type === 'image' && !path) {
      host()
        .files.address(localCachePath, shown.signal)
        .then(setLocal, () => {})
    }
    // Ends the lookup when the tile goes away or gets another file.
    return () => shown.abort()
  }, [type, path, localCachePath])
  const picture = path ? QorFile.thumbnailUrl(path) : local
  return <AskFileTile file={file} picture={picture} onTap={onTap} />
}

/**
 * Playback stops first, whichever kind of file is opened.
 */
async function show(file: HDResource, { audio, composer, signal }: AskConversation): Promise<void> {
  audio.stop()
  if (file.type === 'video') {
    ZVEventBus.fire(new HomeworkDetailAudioPauseEvent())
    void QorRouter.jumpToPageWithNavigator('/QorViedoPage', {
      arguments: { videoUrl: pathOf(file) },
    })
    return
  }
  // The preview pages through pictures only, so the index must be counted among them: with a
  // recording, picture A and picture B attached, a tap on B gives 1, not 2.
  const pictures = composer.resources.filter(({ type }) => type === 'image')
  try {
    // `Promise.all` keeps the order of `pictures`, on which the index below relies. One unreadable
    // picture rejects the whole, and the message is shown in place of the preview.
    const images = await Promise.all(
      pictures.map(
        async (one) => one.path || new Blob([await one.fileToUint8List()], { type: 'image/jpeg' }),
      ),
    )
    // Reading can outlast the page; then no preview opens.
    if (!signal.aborted) previewPictures(images, pictures.indexOf(file))
  } catch (error) {
    ZVToast.show((error as Error).message)
  }
}
