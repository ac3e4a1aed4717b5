import { kind } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { ask } from '../../../net/ask'
import { QorVideocenterNet } from '../../../net/qor_videocenter_net'

/** Asks for the id under which watching this video is logged, and opens the player with it. */
export async function jumpToVideo(videoUrl: string, signal: AbortSignal): Promise<void> {
  const sender = QorVideocenterNet.get_videocenter_video_log_transfer(videoUrl)
  const answer = await ZVLoading.whileReading(ask(sender, kind.lenient.text, signal), { signal })
  if (answer.status !== 'done') return
  void QorRouter.jumpToPageWithNavigator('/QorViedoPage', {
    arguments: { videoUrl, videoId: answer.value },
  })
}
