import { QorJson } from '../../../src/json/qor_json'
import { asHtml, asMathml } from '../../classwork/question_text'
import { Refusal } from '../../server/refusal'
import { clipAddress } from '../../videos/clips'
import { Html } from '../../web/html'
import { bridgeButton, buttons, card, heading } from '../../web/page_parts'
import type { WebPage } from '../../web/web_page'
import { punchInQuestions } from './correction_records'
import { moduleOf } from '../homework'

/** A student's personal questions of a punch-in. Without a student, the first one's. */
export const questionPage: WebPage = {
  types: ['tch-view-question', 'stu-view-question'],
  content: ({ state, user, origin, query }) => {
    const homework = state.homework.find(user, QorJson.id(query.get('homeworkId') ?? '0'))
    const stuId = query.get('stuUserId')
    const work = moduleOf(homework, 'SCHEDULING').works.find(
      ({ student }) => stuId === null || String(student.id) === stuId,
    )
    if (!work) throw new Refusal('STUDENT_NOT_FOUND', '该学生没有这份练习')
    const videoUrl = clipAddress(state.storage, origin, 'pythagoras')
    // the panel of the correcting page and the whole-screen page are told of a video differently
    const source = stuId === null ? videoUrl : { videoUrl, navTitle: '讲解视频' }
    return [
      heading(`${work.student.name}的原题`, homework.name),
      ...punchInQuestions(work).map(({ prompt }, at) =>
        card(`第${at + 1}题`, new Html(asHtml(prompt, asMathml))),
      ),
      card('讲解', buttons(bridgeButton('播放视频', 'nativeVideoPlay', { source }))),
    ]
  },
}
