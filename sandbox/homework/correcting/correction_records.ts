/*
 * Builds the records that describe a student's reading or punch-in, each on top of the common part
 * from reviewRecord. Recordings, notes and questions that have to be made up depend on the
 * student's place in the class, so classmates differ. Building a punch-in's record also puts the
 * descriptions of its photos into storage, under the addresses that the record then names.
 */
import type { QorJsonMap } from '../../../src/json/qor_json'
import type { Call } from '../../server/endpoint'
import { bookHeading } from '../../sheets/book_page'
import type { Question } from '../../sheets/paper'
import { answerOf } from '../../sheets/sheet_page'
import { soundAddress } from '../../storage/sounds'
import { articlesOf } from './articles'
import { checkedPhotos } from '../checked_photos'
import { exercises } from '../exercise'
import type { Homework } from '../homework'
import type { HomeworkModule } from '../homework_module'
import type { StudentWork } from '../student_work'

type Place = Pick<Call, 'state' | 'origin'>

/** One student's reading or punch-in. */
export interface Piece {
  homework: Homework
  module: HomeworkModule
  work: StudentWork
}

const notes = [
  '今天的题都做完了，有一道算了两遍才算对。',
  '已完成今天的打卡，最后一步检验过了。',
  '',
  '第一遍算错了符号，已经重新做了一遍。\n老师，我还录了一段解题思路。',
]

/**
 * Every type of plan other than READING gets the text for punch-ins.
 */
export function instructionsOf({ plan }: HomeworkModule): string {
  return plan.type === 'READING'
    ? '请在安静的环境中大声朗读，每篇文章录一段音。注意读准字音，停顿得当。'
    : '把今天的题目工整地写在练习本上，写出完整过程后拍照上传，也可以录音讲一讲思路。'
}

/** What was handed in last, also after it was sent back. */
export function readingRecord(place: Place, piece: Piece): QorJsonMap {
  const urls = readingAddresses(place, piece)
  const questions = articlesOf(piece.homework).map((article, at) => ({
    ...article,
    questionSeq: at + 1,
    stuAnswerVoiceUrl: urls[at] ?? '',
  }))
  return { ...reviewRecord(piece), questions }
}

/** One for each article, or none. */
export function readingAddresses({ state, origin }: Place, { homework, work }: Piece): string[] {
  // Before the first hand-in there are no addresses, and readingRecord then gives each article an
  // empty one.
  if (work.handIns === 0) return []
  return (
    work.readings ??
    articlesOf(homework).map(({ content }, at) => {
      // A text of 100 characters lasts 20 + 2 = 22 seconds for the student at place 9.
      const seconds = Math.round(content.length / 5) + (placeOf(work) % 7)
      return soundAddress(state.storage, origin, `${work.id}-${work.handIns}-${at + 1}`, seconds)
    })
  )
}

/** The same of a punch-in. The third student's personal questions are still to be generated. */
export function scheduleRecord(place: Place, piece: Piece): QorJsonMap {
  const { work, module } = piece
  const turn = placeOf(work)
  const hasWork = work.handIns > 0
  const sound = soundAddress(place.state.storage, place.origin, `${work.id}-${work.handIns}`, 18)
  // Places count from 0, so 2 is the third student, who gets no question ids.
  const personalGenerated = module.plan.isPersonal && turn !== 2
  const personal = personalGenerated ? punchInQuestions(work) : []
  // Before the first hand-in the note is null and the photos and recordings are empty lists.
  // Afterwards the notes repeat after four students, and places 0, 3, 6 and so on have a
  // recording.
  return {
    ...reviewRecord(piece),
    stuAnswer: hasWork ? (notes[turn % notes.length] ?? '') : null,
    stuAnswerImgUrl: hasWork ? punchInPhotos(place, piece) : [],
    stuAnswerVoiceUrl: hasWork && turn % 3 === 0 ? [sound] : [],
    markImgUrl: work.review?.markedImageUrls ?? [],
    personalTask: module.plan.isPersonal,
    personalGenerated,
    personalQuestionIds: personal.map((_, at) => work.id + BigInt(at + 1)),
  }
}

/** Two for each student. */
export function punchInQuestions(work: StudentWork): Question[] {
  const all = exercises.plain.flatMap(({ parts }) => parts)
  // The list is doubled so that a start near its end still finds two questions: in a list of six,
  // place 5 gets the sixth and the first.
  return [...all, ...all].slice(placeOf(work) % all.length).slice(0, 2)
}

/** Personal questions, or else the sums that the machine can check. */
function punchInPhotos({ state, origin }: Place, { module, work }: Piece): string[] {
  if (!module.plan.isPersonal) {
    // The photos must be in storage before they are asked for, and this call puts them there; its
    // verdicts are not used here.
    return checkedPhotos(state.storage, origin, work).imgMarkInfo.map(({ url }) => url)
  }
  const { id, student, classorg, handIns, startedAt = 0 } = work
  return punchInQuestions(work).map((question, at) => {
    // The number of hand-ins is part of the path and of the seed for the written lines, so a
    // second hand-in gets photos of its own.
    const path = `punch/${student.id}/${id}-${handIns}/${at + 1}.jpg`
    state.storage.photos.set(path, {
      ...bookHeading(student, classorg, startedAt),
      number: `${at + 1}.`,
      prompt: question.prompt,
      lines: answerOf(question, `${id} ${handIns}`).lines,
      degrees: 0,
      isBlurred: false,
    })
    return state.storage.address(origin, path)
  })
}

function reviewRecord({ homework, module, work }: Piece): QorJsonMap {
  // After a second hand-in, modified is true at once, but reMarked only when the work is marked.
  const { review, handIns } = work
  // A closed module makes missing work overdue unless that work was reopened.
  const unSubmitStatus = module.isClosed && !work.isReopened ? 'OVERDUE' : 'UN_SUBMIT'
  return {
    homeworkId: homework.id,
    homeworkStudentId: work.id,
    stuId: work.student.id,
    comment: instructionsOf(module),
    status: work.submitStatus,
    unSubmitStatus: work.isHandedIn ? null : unSubmitStatus,
    modified: handIns > 1,
    reMarked: handIns > 1 && work.state === 'marked',
    level: review?.level ?? null,
    tchComment: review?.comment ?? '',
    tchVoiceUrl: review?.voiceUrls ?? [],
  }
}

function placeOf({ student, classorg }: StudentWork): number {
  // The class must list this very object, since indexOf compares by identity and gives -1
  // otherwise.
  return classorg.students.indexOf(student)
}
