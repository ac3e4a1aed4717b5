/*
 * Feeds the readers of classwork replies with plain objects as a server might send them, and
 * checks that odd or missing parts come out empty instead of raising an error. `toMatchObject`
 * compares just the listed fields, though arrays must agree in length.
 */
import { describe, expect, it } from 'vitest'
import { ClassworkMarkingAnswer } from './classwork_marking_answer'
import {
  ClassworkMarkingDetailQuestion,
  ClassworkMarkingDetailTask,
  ClassworkStudentQuestionsResult,
} from './classwork_marking_detail'

describe('the records of classwork', () => {
  // '0' and 'x' both become 0 and are dropped with -2. The 19 digits exceed what a number holds
  // exactly, hence the bigint.
  it('keeps the ids of a task that are ids, with all their digits', () => {
    const missionDetailIds = [3, '0', 'x', -2, '15', '1846302517741000001']
    expect(ClassworkMarkingDetailTask({ missionDetailIds, correctFlag: 2 })).toMatchObject({
      missionDetailIds: [3, 15, 1846302517741000001n],
      correctFlag: 'HALF_CORRECT',
      hasMarked: false,
    })
  })

  // A score of 0 becomes the text '0', which is not empty and so counts as marked, while '' and
  // 'null' do not.
  it.each([
    [{ questionScore: 'null', questionItemScores: [null, null] }, { hasScore: false }],
    [{ questionItemScores: [null, 2] }, { hasScore: true, itemScores: [undefined, '2'] }],
    [{ questionScore: 4.5 }, { hasScore: true, itemScores: ['4.5'] }],
    [{ stuItemScores: ['3', ''] }, { marked: false }],
    [{ stuItemScores: ['3', 'null'] }, { marked: false }],
    [{ stuItemScores: [] }, { marked: false }],
    [
      { stuItemScores: [0], correctFlag: 'error' },
      { marked: true, correctFlag: 'ERROR' },
    ],
  ])('reads the question %j', (sent, read) => {
    expect(ClassworkMarkingDetailQuestion(sent)).toMatchObject(read)
  })

  it.each([
    ['a@##@b?x=1', 17, [['a?modifyTime=17', 'b?x=1&modifyTime=17']]],
    ['a?modifyTime=3', 17, [['a?modifyTime=3']]],
    [
      [['a', 'a', 'b'], 'c@##@@##@d'],
      '',
      [
        ['a', 'b'],
        ['c', 'd'],
      ],
    ],
    ['', 17, []],
  ])('reads the pictures %j', (stuAnswerImgUrl, modifyTime, items) => {
    expect(ClassworkMarkingAnswer({ stuAnswerImgUrl, modifyTime })).toMatchObject({
      itemAnswerImages: items,
      answerImageUrls: items[0] ?? [],
    })
  })

  // Question 1 has no mission id, so it counts as unanswered and is left out.
  it('passes over what is no record or has no answer, and keeps a section without questions', () => {
    const answered = { totalSeq: '2', missionId: 9, name: '二', questionName: '12' }
    const questionSections = [{ name: '一' }, 7, { questions: [null, { totalSeq: 1 }, answered] }]
    expect(ClassworkStudentQuestionsResult({ questionSections })).toMatchObject({
      sections: [{ questions: [] }, { questions: [{ totalSeq: 2, name: '12' }] }],
      questions: [{ totalSeq: 2, name: '12' }],
    })
  })
})
