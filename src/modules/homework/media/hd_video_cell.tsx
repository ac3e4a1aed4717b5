/*
 * Renders a video tile whose tap first fires the audio pause event and then looks up and opens the
 * player. The lookup runs under the signal of the surrounding layer, which `jumpToVideo` also
 * hands to the loading display.
 */
import { useState } from 'react'
import type { HDResource } from '../../../common/file/hd_resource'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { Once } from '../../../kit/life/once'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { HomeworkDetailAudioPauseEvent } from '../homework_detail_events'
import { jumpToVideo } from './jump_to_video'
import './hd_video_cell.css'

/** A tile that opens its video in the player. */
export function HDVideoCell({ resource }: { resource: HDResource }) {
  const { signal } = useLayer()
  // The initializer runs on the first render only, so later renders share this guard; one made per
  // render would know nothing of an opening in progress.
  const [opening] = useState(() => new Once())
  const open = () => {
    ZVEventBus.fire(new HomeworkDetailAudioPauseEvent())
    void opening.run(() => jumpToVideo(resource.path, signal))
  }
  return (
    <button type="button" className="hd-video-cell" onClick={open}>
      <OwnPicture className="hd-video-cell__ground" src="images/icon_videoplay_bg.svg" alt="" />
      <OwnPicture
        src="images/homeworkDetail_videoPlayGray.svg"
        alt="播放视频"
        width={36}
        height={36}
      />
    </button>
  )
}
