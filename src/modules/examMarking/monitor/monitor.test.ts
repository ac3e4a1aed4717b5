/*
 * Checks the monitor from the server's raw records up to the figures, rows and chart options that
 * the screens show. Each test scripts the replies of a fake school by endpoint name, opens page or
 * tab states without rendering them, and compares what they hold. A reply stays in force until
 * another one for the same name replaces it, so the order of reply, action and settle matters.
 * Many cases concern loose input, such as numbers sent as texts, absent fields and null records,
 * or requests that fail or arrive late.
 */
import { beforeEach, expect, test } from 'vitest'
import { FakeSchool } from '../../../testing/fake_school'
import { opened, screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { done, valueOf } from '../../../net/ask'
import { markersOption } from './charts/bar_chart_options'
import { MarkingExceptionRuleChangeEvent } from './exam_monitor_events'
import { questionRow, teacherRow } from './details/detail_row'
import { askQuestionDetail } from './details/question_detail'
import {
  ExamPaperInfoModel,
  MarkingProgressByQuestionModel,
  MarkingProgressByTeacherModel,
  ScoreMarkQuestionSeqModel,
} from './models/monitor_records'
import { MarkingExceptionRules } from './pages/marking_exception_rules'
import { MonitorPageState } from './pages/monitor_page_state'
import { ProgressTabState, workByClass, workByQuestion } from './tabs/progress_tab_states'
import { QualityTabState } from './tabs/quality_tab_state'
import { TeacherProgressTabState } from './tabs/teacher_progress_tab_state'

let server: FakeSchool
// A new server for each test, so that neither replies nor recorded requests carry over; several
// tests count requests.
beforeEach(() => {
  server = new FakeSchool()
})
const scope = { examPaperId: 7 }

test('questions sort by progress, one without work above all; a reload keeps only the mark', async () => {
  // The progress of these rows is 50, none, 10 and 30 per cent. The last one adds up its three
  // kinds of work: 1 + 1 + 1 done of 5 + 2 + 3.
  server.reply('by_question_new', [
    { seqName: '50', totalCount: 10, markingedCount: '5' },
    { seqName: 'none' },
    { seqName: '10', totalCount: 10, markingedCount: 1 },
    {
      seqName: '30',
      totalCount: 5,
      allArbitrationCount: 2,
      arbitrationCount: 1,
      totalIssueCount: 3,
      markingedCount: 1,
      totalMarkedIssueCount: 1,
    },
  ])
  // The tab is built on the page state and shares its rows, so the page is opened first.
  const page = await opened(new MonitorPageState(scope, workByQuestion(scope, [])))
  const { sort, head } = await opened(new ProgressTabState(page))
  const names = () => sort.sorted(page.rows.value ?? []).map(({ seqName }) => seqName)
  sort.toggle('progress')
  expect(names()).toEqual(['10', '30', '50', 'none'])
  sort.toggle('progress')
  expect(names()).toEqual(['none', '50', '30', '10'])
  // After the reload the rows stand in the server's order, though the sort still reports "desc":
  // the order is applied by a tap, not again on new data.
  await head.refresh()
  expect([names(), sort.order?.direction]).toEqual([['50', 'none', '10', '30'], 'desc'])
  // A failed reload leaves the four old rows in place, and with them the ring: 9 of 30 is 30.
  server.cut('by_question_new')
  await head.refresh()
  expect([names().length, page.progress]).toEqual([4, 30])
})

// 29 of 100 guards against binary fractions: 0.29 * 100 is slightly less than 29 in floating
// point, and rounding that down would give 28.99. The second case has 8 of 12 done, as both
// problem papers are undecided. An empty record has a total of 0 and must not divide by it.
test.each([
  [{ markedTaskCount: 29, totalTaskCount: 100 }, 29],
  [
    { markedTaskCount: 8, totalTaskCount: 10, exceptionCount: 2, unDealMarkExceptionCount: 2 },
    66.66,
  ],
  [{}, 0],
])('the ring of the classes is exact and rounded down: %o', async (record, expected) => {
  server.reply('class_progress', [record])
  const page = await opened(new MonitorPageState(scope, workByClass(7)))
  await opened(new ProgressTabState(page))
  expect(page.progress).toBe(expected)
})

// Both ways to renew are tried: the event that follows a changed rule or a returned answer, and a
// pull in the teachers' tab, which has to reach the page's own ring and summary.
test('ring and rows renew together, in whichever tab an answer was sent back or a list pulled', async () => {
  server.reply('by_question_new', [{ totalCount: 10, markingedCount: 10 }])
  server.reply('exampaperinfo', { waitExceptionCount: 1 })
  const page = await opened(new MonitorPageState(scope, workByQuestion(scope, undefined)))
  await opened(new ProgressTabState(page))
  const teachers = await opened(new TeacherProgressTabState(page))
  const shown = () => [page.progress, page.summary.value?.waitExceptionCount]
  expect(shown()).toEqual([100, 1])
  server.reply('by_question_new', [{ totalCount: 10, markingedCount: 9 }])
  // Firing the event gives nothing to await, so settle lets the reloads it sets off finish before
  // the figures are read.
  ZVEventBus.fire(new MarkingExceptionRuleChangeEvent())
  await settle()
  expect(shown()).toEqual([90, 1])
  server.reply('exampaperinfo', { waitExceptionCount: 0 })
  server.reply('by_question_new', [{ totalCount: 10, markingedCount: 8 }])
  await teachers.head.refresh()
  await settle()
  expect(shown()).toEqual([80, 0])
})

test('only the school chosen last counts, and a change of school keeps who is online', async () => {
  server.reply('teacher_online_static', { onlineTeacherIds: ['2'] })
  server.reply('teacher_school_progress', [{ teacherId: 1 }])
  // This tab needs no more of its page than the scope and a way to renew, so a plain object stands
  // in for the page state.
  const tab = await opened(
    new TeacherProgressTabState({ scope, renew: () => Promise.resolve(done([])) }),
  )
  // Holds back the answer for the first school until late is called, which happens after the
  // second school's answer has arrived. If it were still accepted, teacher 1 would replace teacher
  // 2.
  const late = server.replyLate('teacher_school_progress', [{ teacherId: 1 }])
  tab.chooseSchool({ schoolId: 10, schoolName: '甲' })
  await settle()
  server.reply('teacher_school_progress', [{ teacherId: 2 }])
  tab.chooseSchool({ schoolId: 20, schoolName: '乙' })
  await settle()
  await late()
  // The online id came as the text '2' and the teacher's as the number 2; they match because both
  // are read into the same form.
  expect([tab.rows.query, tab.rows.value]).toMatchObject([20, [{ teacherId: 2, isOnline: true }]])
  // Two changes of school caused no further request for who is online; the refresh below does ask
  // again.
  expect(server.requests('teacher_online_static')).toHaveLength(1)
  await tab.head.refresh()
  expect(server.requests('teacher_online_static')).toHaveLength(2)
})

test('the cards of one question never stand under another; lost questions are asked for again', async () => {
  server.reply('total_review', [{ questionId: 1, markedCount: 9 }])
  // With the questions lost, the list still offers the entry for all of them, and hasQuestions
  // later makes up for the failed request.
  server.cut('question_ids')
  const tab = await opened(new QualityTabState(scope))
  expect(tab.questionList.map(({ seqName }) => seqName)).toEqual(['全部'])
  server.reply('question_ids', [{ questionId: 2, seqName: '10' }])
  expect(await tab.hasQuestions()).toBe(true)
  // The cards of all questions, with 9 marked, are loaded by now. When the request for question 10
  // fails, they must vanish rather than stay under its name.
  server.cut('question_review')
  await tab.cards.start({ questionId: 2, seqName: '10' })
  expect([tab.question.seqName, tab.cards.value]).toEqual(['10', undefined])
})

test('rules go out once, a cleared one as null, and stay after a failure', async () => {
  const first = ScoreMarkQuestionSeqModel({ questionId: 1, arbitrationScoreRange: 3 })
  const second = ScoreMarkQuestionSeqModel({ questionId: 2, arbitrationScoreRange: '1.5' })
  const rules = new MarkingExceptionRules([first, second])
  // An empty text means no rule and goes out as null. The second question is left untouched, and
  // its '1.5' is sent as a number all the same.
  rules.type(first, '')
  server.refuse('saveDoubleMarkQuestionInfo', 'FAILED')
  expect(await rules.save()).toBe(false)
  server.reply('saveDoubleMarkQuestionInfo')
  // The second call comes while the first is running, so it returns false and sends nothing. That
  // leaves two requests in the end, the refused one and this one, with the same content since the
  // typed text outlived the failure.
  expect(await Promise.all([rules.save(), rules.save()])).toEqual([true, false])
  const sent = [
    { questionId: 1, score: null },
    { questionId: 2, score: 1.5 },
  ]
  expect(server.requests('saveDoubleMarkQuestionInfo')).toEqual([sent, sent])
})

test("the system's marks are taken from the teachers, and each person counts once", async () => {
  server.reply('teacher_online_static', { onlineTeacherIds: [1] })
  // Teacher 1 keeps 25 - 10 = 15 marked of 30 - 10 = 20 assigned. Teacher 2 has nothing left after
  // the subtraction, so both figures are undefined rather than 0. The system gets a row of its own
  // with 10 + 5 = 15.
  server.reply('by_teacher_new', [
    { tchUserId: 1, tchName: '甲', missionCount: 30, autoMarkedCount: 10, markingedCount: 25 },
    { tchUserId: 2, tchName: '乙', missionCount: 5, autoMarkedCount: 5, markingedCount: 5 },
  ])
  server.reply('by_teacher_arbitration', { userInfoList: [{ arbitratorId: 1 }] })
  server.reply('by_teacher_issue', { userInfoList: [{ userId: 3 }] })
  const { signal } = screenLife()
  const detail = valueOf(await askQuestionDetail(scope, 5, signal))
  expect(detail?.markers).toMatchObject([
    { marked: 15, assigned: 20, isOnline: true },
    { marked: undefined, assigned: undefined, isOnline: false },
    { name: '系统批阅', marked: 15, assigned: 15 },
  ])
  // Teacher 1 also arbitrates but is listed once; person 3 appears through the problem papers
  // alone. The chart below leaves out teacher 2, who has no figures.
  expect(detail?.everybody.map(({ isOnline }) => isOnline)).toEqual([true, false, false])
  expect(markersOption(detail?.markers ?? []).xAxis).toMatchObject({ data: ['甲', '系统批阅'] })
  // Within one class the same replies give two markers instead of three, and no arbitrators.
  const inClass = valueOf(await askQuestionDetail({ ...scope, classId: 4 }, 5, signal))
  expect([inClass?.markers.length, inClass?.arbitrators.people]).toEqual([2, []])
})

test('schools without an id, absent teams and a row of the server for the system', async () => {
  // A school is dropped when its id is absent or null; an id sent as text is kept and becomes a
  // number.
  const schools = [{ schoolName: '甲' }, { schoolId: null }, { schoolId: '5', schoolName: '乙' }]
  expect(ExamPaperInfoModel({ schools }).schools).toEqual([{ schoolId: 5, schoolName: '乙' }])
  for (const name of ['teacher_online_static', 'by_teacher_arbitration', 'by_teacher_issue'])
    server.reply(name, null)
  // Here the server itself sends a row for the system. The chart must show that name once, not a
  // second time for the 9 automatic marks.
  const automatic = { missionCount: 9, autoMarkedCount: 9, markingedCount: 9 }
  server.reply('by_teacher_new', [{ tchUserId: 0, tchName: '系统批阅', ...automatic }])
  const detail = valueOf(await askQuestionDetail(scope, 5, screenLife().signal))
  expect([detail?.arbitrators.people, detail?.handlers.people]).toEqual([[], []])
  expect(markersOption(detail?.markers ?? []).xAxis).toMatchObject({ data: ['系统批阅'] })
})

// Undefined and 0 mean different things in these rows. Without tasks the total is a text and the
// counts are blank. Exceptions stay blank unless the question has two markers, even if a count of
// 3 was sent, and also when no count was sent. A count of 0 that was sent is shown, and its rate
// is 0 although nothing is marked, where a plain 0 / 0 would be NaN.
test.each([
  [{}, { total: '无作答', markedCount: undefined, progressText: '-' }],
  [
    { questionTotalCount: 9, markingedCount: 2 },
    { total: 0, progress: undefined, progressText: '2/0' },
  ],
  [{ doubleMarkedExceptionCount: 3 }, { exception: undefined, causeArbitrationCount: undefined }],
  [
    { doubleMarking: true },
    { exception: undefined, exceptionRate: undefined, causeArbitrationCount: 0 },
  ],
  [
    { doubleMarking: true, doubleMarkedExceptionCount: 0 },
    { exception: 0, exceptionRate: 0 },
  ],
])("a teacher's question: %o", (record, row) => {
  expect(questionRow(MarkingProgressByQuestionModel(record))).toMatchObject(row)
})

// No missionCount means a total of 0, so the progress is a dash despite 10 marks. The exception
// rate still has a base, as it is taken from the marks: 1 / 10.
test("a question's teacher without tasks has no progress", () => {
  const record = MarkingProgressByTeacherModel({
    markingedCount: 10,
    doubleMarkedExceptionCount: 1,
  })
  expect(teacherRow(record, true)).toMatchObject({
    total: 0,
    progressText: '-',
    exceptionRate: 0.1,
  })
})
