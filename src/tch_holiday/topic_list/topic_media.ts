/*
 * Turns a tap on a topic into a video lesson, a web page or the page of its materials. `watch`
 * either goes to the web view with an address built from the topic's id, or has `requestVideoInfo`
 * fetch the data that `watchLesson` needs. Only that fetch takes time, so it alone uses the shared
 * `playCheck`, which `endWith` ties to the owner's signal.
 */
import { platformAddress } from '../../common/web/platform_address'
import type { QorId } from '../../json/qor_json'
import { kind } from '../../json/qor_model'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { Newest } from '../../kit/life/newest'
import { QorRouter } from '../../kit/navigation/qor_router'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { watchLesson } from '../../modules/homework/cards/watch_lesson'
import { ask, valueOf } from '../../net/ask'
import { QorHolidayvideoNet } from '../../net/qor_holidayvideo_net'

interface Topic {
  id: QorId
  name: string
}

/** Opens the video and the materials of a topic. */
export class TopicMedia {
  private readonly playCheck = new Newest()

  endWith(signal: AbortSignal): void {
    this.playCheck.endWith(signal)
  }

  /** Videos that explain questions are shown with those, on a web page. */
  watch(topic: Topic, { isOnWeb }: { isOnWeb: boolean }): void {
    if (!isOnWeb) {
      void this.requestVideoInfo(topic)
      return
    }
    const url = platformAddress('tch-holiday-topic', { topicId: topic.id })
    void QorRouter.jumpToPageWithNavigator('/CommonWebView', {
      arguments: { url, orientation: 'portrait' },
    })
  }

  openResources({ id, name }: Topic): void {
    void QorRouter.jumpToPageWithNavigator('/HolidayResourcePage', {
      arguments: { navTitle: name, homework_id: id, isTaskResource: true },
    })
  }

  private async requestVideoInfo({ id, name }: Topic): Promise<void> {
    // Kept before the wait, to be compared with the top afterwards: a reply that comes once
    // another screen lies there opens nothing.
    const list = zvNavigator.top
    const sender = QorHolidayvideoNet.get_holidayvideo_teacher_studentholidayvideo_info(id)
    // One signal serves both the request and its loading display.
    const signal = this.playCheck.begin()
    const asked = ask(sender, kind.map, signal)
    const resultDic = valueOf(await ZVLoading.whileReading(asked, { signal }))
    // the host may have opened something else
    if (resultDic && zvNavigator.top === list) watchLesson(name, resultDic)
  }
}
