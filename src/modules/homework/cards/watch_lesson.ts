import type { QorJsonMap } from '../../../json/qor_json'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { QorRouter } from '../../../kit/navigation/qor_router'

/** Opens the videos of a holiday homework, if the server's reply says that it is their time. */
export function watchLesson(navTitle: string, resultDic: QorJsonMap): void {
  if (resultDic['inPlayPeriod'] !== true) {
    ZVToast.show('当前时间不可观看')
    return
  }
  void QorRouter.jumpToPageWithNavigator('/videoHomeworkPage', {
    arguments: { navTitle, resultDic, holidayTask: true },
  })
}
