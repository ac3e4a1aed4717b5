/*
 * Shows the files of a message: voice as players, everything else as square tiles. Taps on tiles
 * run through `showFile`, which opens pictures by the caller's callback and videos by itself, then
 * tells the caller that a file was tapped. When a player learns the length of a recording,
 * `reportLength` passes it on to the server.
 */
import { observer } from 'mobx-react-lite'
import { use } from 'react'
import { iconOf } from '../../../common/file/file_resource_type'
import type { HDResource } from '../../../common/file/hd_resource'
import { QorFile } from '../../../common/file/qor_file'
import { ThumbnailPicture } from '../../../common/media/thumbnail_picture'
import { AudioManagerContext, AudioPlayItem } from '../../../common/sound/audio_play_item'
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import { silent } from '../../../net/qor_sender'
import { write } from '../../../net/write'
import { jumpToVideo } from '../../homework/media/jump_to_video'
import type { QorAskReplyInfo } from '../model/qor_ask_reply_info'
import './qor_ask_files_view.css'

/**
 * The two callbacks work together: without `onImageTap` no tile takes taps, even if `onFileTap` is
 * given.
 */
interface QorAskFilesViewProps {
  reply: QorAskReplyInfo
  /** Absent: pictures and videos leave their taps to what lies around them. */
  onImageTap?: ((url: string) => void) | undefined
  /** After a picture or a video was tapped. */
  onFileTap?: (() => void) | undefined
  /** May set other columns and gaps than three at 12. */
  className?: string
}

/** The pictures, voice and videos of a message. The page provides its `AudioManager`. */
export const QorAskFilesView = observer(function QorAskFilesView(props: QorAskFilesViewProps) {
  const { reply, onImageTap, onFileTap, className = '' } = props
  // The context may be empty, hence the `?.` on the manager further down.
  const audio = use(AudioManagerContext)
  // The signal of the surrounding layer goes along with the jump to a video.
  const { signal } = useLayer()
  // A message without content counts as one without files. The hooks stand above this early return
  // because React needs them called in the same order on each render.
  const files = reply.content?.fileInfo ?? []
  if (files.length === 0) return null
  // Playing voice is stopped before the video opens, so the two don't sound together. `onFileTap`
  // runs for whatever type was tapped; a document does nothing besides.
  const showFile = ({ type, path }: HDResource) => {
    if (type === 'image') onImageTap?.(path)
    if (type === 'video') {
      audio?.stop()
      void jumpToVideo(path, signal)
    }
    onFileTap?.()
  }
  // nothing opens a document here
  const isIdle = ({ type }: HDResource) => !onFileTap && type !== 'image' && type !== 'video'
  // A tile gets its tap only if it has an effect. A document therefore reacts where `onFileTap` is
  // given, as on a question that is marked as read, and stays idle in a message without it.
  return (
    <div className={`qor-ask-files ${className}`}>
      {files.map((file, at) =>
        file.type === 'audio' ? (
          <AudioPlayItem
            key={at}
            path={file.path}
            duration={file.totalSec}
            reportDuration
            onDurationLearned={(seconds) => void reportLength(reply.replyId, file, seconds)}
          />
        ) : (
          <AskFileTile
            key={at}
            file={file}
            picture={QorFile.thumbnailUrl(file.path)}
            onTap={onImageTap && !isIdle(file) ? () => showFile(file) : undefined}
          />
        ),
      )}
    </div>
  )
})

/**
 * Knows nothing of messages, so it can show any `HDResource` whose tap the caller handles.
 */
interface AskFileTileProps {
  file: HDResource
  /** Of a picture. */
  picture: string | undefined
  /**
   * Undefined for a tile that is only to be looked at; it has to be passed explicitly.
   */
  onTap: (() => void) | undefined
}

/** A square for a picture, a video or a document. */
export function AskFileTile({ file, picture, onTap }: AskFileTileProps) {
  const { type } = file
  // Undefined for any type but these two, and that is what selects the document's name and icon
  // below. A new type with a label would need its own picture there.
  const label = { image: '图片', video: '视频' }[type as string]
  return (
    <ZVInkWell label={label} className="ask-file-tile" callBack={onTap}>
      {type === 'image' && <ThumbnailPicture url={picture} />}
      {type === 'video' && (
        <>
          <OwnPicture src="images/icon_ask_video.svg" alt="" />
          <OwnPicture
            className="ask-file-tile__play"
            src="images/homeworkDetail_videoPlayGray.svg"
            alt=""
          />
        </>
      )}
      {!label && <DocumentName file={file} />}
    </ZVInkWell>
  )
}

/**
 * The icon follows the type; an empty or missing name gives way to a general word.
 */
function DocumentName({ file: { type, name } }: { file: HDResource }) {
  return (
    <span className="ask-file-tile__document">
      <OwnPicture src={iconOf(type)} alt="" width={28} height={28} />
      <span>{name || '文件'}</span>
    </span>
  )
}

/** Tells the server how long a recording is that it had no length for. */
export async function reportLength(
  replyId: QorId,
  { path, localCachePath }: HDResource,
  totalSec: number,
): Promise<void> {
  // A recording without a `path` is named by its `localCachePath` instead.
  const lengths = [{ url: path || localCachePath, totalSec }]
  const sender = QorQACenterNet.post_qacenter_teacher_question_updateReplyTotalSec(replyId, lengths)
  // The result is dropped, so a failed report has no consequence here. It may be repeated because
  // it sends the same length for the same url.
  await write(silent(sender), kind.nothing, { isRepeatable: true })
}
