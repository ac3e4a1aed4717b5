import type { Question } from '../../sheets/paper'
import { letter, translation } from '../../sheets/questions/english_questions'
import { blank } from '../../sheets/questions/math_questions'

/** Of each type that the machine can mark in English. */
export const englishQuestions: Question[] = [
  blank('', '适当形式填空：He (shake) hands with me just now.', 2, [
    ['shook', 2],
    ['shaked', 0],
    ['shakes', 0],
  ]),
  blank('', '适当形式填空：(final), add some salt to the soup.', 2, [
    ['Finally', 2],
    ['Finaly', 0],
  ]),
  { ...translation, questionTypeCode: 'SHORTANSWER' },
  letter,
]
