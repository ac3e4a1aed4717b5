/*
 * Drives the states of the explanation library against a fake school server, without rendering
 * anything. The tests cover the wording before a paper's name, the classes that follow the grade,
 * the semester a library begins with, and lists whose rows can't be told apart by id. Each one
 * sets the server's replies before the request that needs them is made or let go, and then looks
 * at the state or at what was asked.
 */
import { expect, test } from 'vitest'
import { FilterChoice } from '../../global/filter/filter_choice'
import { kind } from '../../json/qor_model'
import { QorTermininfo } from '../../model/qor_termininfo'
import { QorUser } from '../../model/qor_user'
import { FakeSchool } from '../../testing/fake_school'
import { opened, screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { allClasses, VideoExplainSiftState } from './video_explain_sift_state'
import { VideoexplainListPageState } from './videoexplain_list_page_state'
import { getPrefixStr } from './videoexplain_model'
import { VideoexplainSearchPageState } from './videoexplain_search_page_state'

// Without a question number, a homework gets the fixed word 讲评 and the video's number if there is
// one, while other sources show seqName alone. So the fifth row gives 第7题（ although its video
// number is 2.
test.each([
  [true, undefined, undefined, '讲评（'],
  [true, undefined, 2, '讲评2（'],
  [true, 7, undefined, '第7题（'],
  [true, 7, 2, '第7题-2（'],
  [false, undefined, 2, '第7题（'],
  [false, 7, 2, '第7题-2（'],
])('homework %s, question %s, video %s: %s', (isHomework, totalSeq, videoSeq, prefix) => {
  expect(getPrefixStr({ totalSeq, videoSeq, seqName: '第7题' }, isHomework)).toBe(prefix)
})

test('another grade takes the class away, and never shows the late classes of the former', async () => {
  const school = new FakeSchool()
  // Holding the requests lets the later one be answered first: class 7 for grade J02, then class 1
  // for the former grade J01, which must change nothing.
  const release = school.hold('listbygrade')
  const grade = { code: 'J01', name: '初一' }
  const classorg = { code: '1', name: '(1)班' }
  const state = new VideoExplainSiftState({ ...FilterChoice.initial(), grade, classorg })
  state.open(screenLife().signal)
  state.filter.choose('grade', { code: 'J02', name: '初二' })
  await settle()
  school.reply('listbygrade', [{ id: 7, name: '(7)班' }])
  await release(1)
  school.reply('listbygrade', [{ id: 1, name: '(1)班' }])
  await release()
  expect(state.classes).toEqual([allClasses, { code: '7', name: '(7)班' }])
  // toBe asks for the very same object, which holds because followGrade assigns the shared
  // constant and the state observes classorg by reference.
  expect(state.chosen.classorg).toBe(allClasses)
})

test.each([
  ['the second semester', ['OVER', 'NOW', 'FUTURE'], { year: 2025, semester: 'SECOND' }],
  ['the summer holidays', ['OVER', 'OVER', 'FUTURE'], { year: 2025, semester: 'SECOND' }],
  ['the winter holidays', ['OVER', 'FUTURE', 'FUTURE'], { year: 2025, semester: 'FIRST' }],
  ['the days before the first semester', ['FUTURE', 'FUTURE', 'FUTURE'], undefined],
])('in %s the library begins with the latest semester', async (_, statuses, begins) => {
  const school = new FakeSchool()
  school.reply('teacher_video_list', {})
  const semesters = ['FIRST', 'SECOND', 'FIRST'].map((semester, at) => {
    const status = statuses[at] ?? ''
    // Ended semesters lie in the past and the others in the future, each later position ending an
    // hour after the one before. With OVER at 0 and 1 the ends are nine and eight hours ago, so
    // SECOND is the latest.
    const endDatetime = Date.now() + (status === 'OVER' ? at - 9 : at + 9) * 3600_000
    return { semester, status, endDatetime }
  })
  const years = [
    { year: 2025, status: 'NOW', semesters: semesters.slice(0, 2) },
    { year: 2026, semesters: semesters.slice(2) },
  ]
  // The same years are also sent with years and semesters reversed, so the beginning can't depend
  // on the order in which they arrive.
  const newestFirst = years
    .map((one) => ({ ...one, semesters: one.semesters.toReversed() }))
    .toReversed()
  for (const sent of [years, newestFirst]) {
    // The terms must be in place before the page state is made, because its filter takes the
    // latest semester as it is constructed.
    QorUser.instance.updateUserFromTermininfo(kind.list(QorTermininfo)(sent))
    await opened(new VideoexplainListPageState())
  }
  // One request is expected for each of the two orders. Without a begun semester the list ends
  // empty on its own and nothing is asked.
  expect(school.requests('teacher_video_list')).toMatchObject(begins ? [begins, begins] : [])
})

test('videos without an id are listed, on every page', async () => {
  const school = new FakeSchool()
  // Both rows lack an id and are read with the id 0. The total of 4 leaves a second page, and 2 +
  // 2 equal ids must still give four rows.
  school.reply('teacher_video_list', { dataList: [{}, {}], totalCount: 4 })
  const { pages } = await opened(
    new VideoexplainSearchPageState({ source: 'EXAM_CENTER', year: 2026, semester: 'FIRST' }),
  )
  await pages.search()
  await pages.loadMore()
  expect(pages.rows).toHaveLength(4)
})
