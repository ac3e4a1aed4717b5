/*
 * Checks the texts for a class's progress and state, with one table of cases for each.
 */
import { expect, test } from 'vitest'
import {
  ClassProgressModel,
  classProgressText,
  ownProgressText,
  statusName,
} from './class_progress_model'

// Shares are cut off, not rounded: 14 / 78 is 0.17948…, hence 17.94%. 0.29 and 0.57 guard against
// floating point, where 0.29 * 100 falls just below 29. No own share, or a class still being
// edited, gives a dash.
test.each([
  { all: 14 / 78, own: 0.5, text: '17.94%', ownText: '50%' },
  { all: 0.29, own: 0.57, text: '29%', ownText: '57%' },
  { all: 0.99999, own: 1, text: '99.99%', ownText: '100%' },
  { all: 1, own: null, text: '100%', ownText: '-' },
  { status: 'EDITING', all: 0, own: 0, text: '-', ownText: '-' },
])('$status $all, own $own: $text and $ownText', ({ status, all, own, text, ownText }) => {
  const classProgress = ClassProgressModel({
    classId: 1,
    status: status ?? 'MARKINGPROCESS',
    classTypeMarkRadio: all,
    myClassTypeMarkRadio: own,
  })
  expect([classProgressText(classProgress), ownProgressText(classProgress)]).toEqual([
    text,
    ownText,
  ])
})

// The parents' flag counts only once students can see the scores, as the last row shows.
test.each([
  ['MARKINGPROCESS', true, true, '未结束'],
  ['FINISHED', false, false, '已结束'],
  ['SCOREPUBLISHED', true, true, '已对学生及家长公布'],
  ['SCOREPUBLISHED', true, false, '已仅对学生公布'],
  ['SCOREPUBLISHED', false, true, '已公布'],
])('%s, to students %s, to parents %s: %s', (status, toStudent, toParent, name) => {
  const published = { publishedToStudent: toStudent, publishedToParent: toParent }
  expect(statusName(ClassProgressModel({ classId: 1, status, ...published }))).toBe(name)
})
