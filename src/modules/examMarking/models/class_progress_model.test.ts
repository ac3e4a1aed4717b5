import { expect, test } from 'vitest'
import { ClassProgressModel, progressTexts, statusName } from './class_progress_model'

test.each([
  { all: 0.456, own: 0.999, ownClass: '45% (个人99%)', otherClass: '(45%)' },
  { all: 0.29, own: 0.57, ownClass: '29% (个人57%)', otherClass: '(29%)' },
  { all: 0.999, own: 1, ownClass: '99% (个人100%)', otherClass: '(99%)' },
  { all: 1, own: null, ownClass: '100% (个人-)', otherClass: '(100%)' },
  { status: 'EDITING', all: 0, own: 0, ownClass: '- (个人-)', otherClass: '-' },
])('$status $all, own $own: $ownClass', ({ status, all, own, ownClass, otherClass }) => {
  const classProgress = ClassProgressModel({
    classId: 1,
    status: status ?? 'MARKINGPROCESS',
    classTypeMarkRadio: all,
    myClassTypeMarkRadio: own,
  })
  const text = (isOwnClass: boolean) => {
    const texts = progressTexts(classProgress, isOwnClass)
    return `${texts.all} ${texts.own}`.trim()
  }
  expect([text(true), text(false)]).toEqual([ownClass, otherClass])
})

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
