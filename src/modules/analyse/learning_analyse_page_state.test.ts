/*
 * Checks which module opens each kind of work, what address an analysis gets and when a practice
 * offers a menu. The permission replies come from a `FakeSchool`, made anew for each test, and the
 * shared `QorUser` gets its user type and token again each time because both influence the
 * results.
 */
import { beforeEach, expect, test } from 'vitest'
import { QorUser } from '../../model/qor_user'
import { FakeSchool } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { analyseAddress, analyseMenu, type Analysis } from './analyse_menu'
import {
  AnalyseBindExamModel,
  AnalyseClassworkModel,
  AnalyseExamLevelScoreModel,
  AnalyseExamModel,
  AnalyseHomeworkModel,
  type AnalyseRow,
} from './analyse_models'
import { LearningAnalysePageState } from './learning_analyse_page_state'

let school: FakeSchool
beforeEach(() => {
  school = new FakeSchool()
  Object.assign(QorUser.instance, { usertypeCode: 'TEACHER', authtoken: 'a+b' })
})

// The same kind of work hangs on different modules: homework needs `HOMEWORK_CENTER` for a teacher
// but `HOMEWORK_ANALYSIS` for the specialist, who counts as a manager.
test.each([
  ['TEACHER', 'HOMEWORK_ANALYSIS', 'homework', false],
  ['TEACHER', 'HOMEWORK_CENTER', 'homework', true],
  ['TEACHER', 'HOMEWORK_CENTER', 'classwork', false],
  ['TEACHER', 'EXAM_ANALYSIS', 'combine', true],
  ['OPERATION_SPECIALIST', 'EXAM_ANALYSIS', 'combine', false],
  ['OPERATION_SPECIALIST', 'HOMEWORK_ANALYSIS', 'homework', true],
] as const)('a %s with only %s at %s: %s', async (usertypeCode, module, type, isGranted) => {
  QorUser.instance.usertypeCode = usertypeCode
  school.reply('modulepermission', { [module]: true })
  const state = new LearningAnalysePageState()
  state.open(screenLife().signal)
  state.selectType(type)
  await settle()
  expect(state.permission.isGranted).toBe(isGranted)

  // Once the modules cannot be asked for, the next type is granted, even in the cases refused just
  // before: a failed check does not lock the user out.
  school.cut('modulepermission')
  state.selectType('assign')
  await settle()
  expect(state.permission.isGranted).toBe(true)
})

/**
 * Two classes, to show that only the first reaches the address.
 */
const practice = { id: 5, type: 'FREELY', myClassOrgList: [{ classorgId: 8 }, { classorgId: 9 }] }

// The first id, 2 to the power of 60, must keep all its digits; as a plain number it would print
// as 1152921504606847000.
test.each<[AnalyseRow, Analysis, string]>([
  [
    AnalyseExamModel({ examinationId: 2n ** 60n }),
    '联考分析',
    'anal-union&examinationId=1152921504606846976',
  ],
  [AnalyseBindExamModel({ id: 5 }), '分组分析', 'anal-group&bindExaminationId=5'],
  [AnalyseClassworkModel({ id: 5 }), '分层分析', 'homework-anal&homeworkId=5&currentType=GROUP'],
  [
    AnalyseHomeworkModel(practice),
    '校级分析',
    'practice-anal&homeworkId=5&classId=8&currentType=PRACTICE_SCHOOL&practiceType=FREELY',
  ],
  [
    AnalyseExamLevelScoreModel({ examinationId: 5 }),
    '联考分析',
    'score-anal&examinationId=5&currentType=UNION&unionLevelScore=true',
  ],
  [
    AnalyseExamLevelScoreModel({ bindExaminationId: 6 }),
    '班级分析',
    'score-anal&bindExaminationId=6&examinationId=&currentType=CLASS&unionLevelScore=false',
  ],
])('the address of analysis %#', (row, analysis, query) => {
  // The token follows the `#` as it is, with its plus sign not escaped.
  expect(analyseAddress(row, analysis).split('/login?type=')[1]).toBe(`${query}#a+b`)
})

test('a practice offers nothing until somebody has handed in', () => {
  const flags = { showClassAnalysis: true, showGroupAnalysis: true }
  expect(analyseMenu(AnalyseHomeworkModel(flags))).toEqual([])
  expect(analyseMenu(AnalyseHomeworkModel({ ...flags, submittedCount: 1 }))).toEqual([
    '班级分析',
    '分组分析',
  ])
})
