/*
 * Lets a teacher review a reading or a punch-in as one piece, with a level, a comment, voice
 * recordings and, for punch-ins, marked pictures. The class route sorts the register into groups,
 * the two info routes show one student's submitted work, and both save routes end in the same save
 * function, which makes all its checks before it changes anything. Each teacher's quick comments
 * are kept apart from the works, in QuickComments.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import {
  instructionsOf,
  readingRecord,
  scheduleRecord,
  type Piece,
} from '../../homework/correcting/correction_records'
import { moduleOf } from '../../homework/homework'
import type { ModuleType } from '../../homework/homework_module'
import { QuickComments } from '../../homework/correcting/quick_comments'
import type { StudentWork } from '../../homework/student_work'
import { bodyEndpoint, endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { id, int, list, map, text, type Values } from '../../server/kinds'
import { Refusal, WrongRequest } from '../../server/refusal'
import { ofModule } from './homework_kinds'

const marking = 'homework/teacher/holiday/marking'
/**
 * The homeworkStudentId names a work, that is one student's copy of the homework, and not the
 * student.
 */
const correction = { tchVoiceUrl: list(text), tchComment: text, level: int, homeworkStudentId: id }

/** A teacher answers a reading or a punch-in as a whole. */
export const correctingEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    `${marking}/getScheduleOrReadingDetail`,
    { query: { ...ofModule, classId: id } },
    ({ state, user }, { homeworkId, studentHomeworkType, classId }) => {
      // Goes through toMark, while the routes for a single student look the homework up with find.
      const module = state.homework.toMark(user, homeworkId, studentHomeworkType)
      return {
        homeworkId,
        name: state.homework.find(user, homeworkId).name,
        homeworkType: module.plan.type,
        comment: instructionsOf(module),
        aimarking: module.plan.type === 'SCHEDULING' && !module.plan.isPersonal,
        ...classRecord(module.registerOf(user, classId)),
      }
    },
  ),
  endpoint(
    'GET',
    `${marking}/stuReadingInfo`,
    { query: { homeworkId: id, studentId: id } },
    (call, params) => readingRecord(call, pieceOf(call, params, 'READING')),
  ),
  endpoint(
    'GET',
    `${marking}/stuScheduleInfo`,
    { query: { ...ofModule, studentId: id } },
    (call, params) =>
      scheduleRecord(call, pieceOf(call, params, params.studentHomeworkType ?? 'SCHEDULING')),
  ),
  bodyEndpoint(
    'POST',
    `${marking}/saveReadingMarkingInfo`,
    { body: map(correction) },
    (call, sent) => save(call, 'READING', sent, []),
  ),
  bodyEndpoint(
    'POST',
    `${marking}/saveScheduleMarkingInfo`,
    { body: map({ tchMarkingImgUrl: list(text), ...correction }) },
    (call, sent) => save(call, 'SCHEDULING', sent, sent.tchMarkingImgUrl),
  ),
  endpoint('GET', `${marking}/userComment/get`, {}, ({ state, user }) => {
    const own = state.part(QuickComments).byTeacher.get(user)
    // A teacher who has never saved comments gets null; one who saved an empty list gets an empty
    // userComment.
    return own ? { userComment: own.map((content) => ({ content })) } : null
  }),
  bodyEndpoint(
    'POST',
    `${marking}/userComment/save`,
    { body: list(map({ content: text })) },
    ({ state, user }, comments) => {
      const own = comments.map(({ content }) => content)
      // The list sent replaces the former one as a whole, so leaving a comment out deletes it.
      state.part(QuickComments).byTeacher.set(user, own)
    },
  ),
]

/**
 * Splits the register into three groups that do not overlap, so their sizes add up to the total.
 * Of 30 students, 2 may not take part and 5 may be missing, which leaves 23 submitted; with 20 of
 * these marked, unMarkedCount is 3. Someone who does not take part counts as an outsider even with
 * submitted work.
 */
function classRecord(register: StudentWork[]): QorJsonMap {
  const outsiders = register.filter(({ takesPart }) => !takesPart)
  const submitted = register.filter((work) => work.takesPart && work.isSubmitted)
  const missing = register.filter((work) => work.takesPart && !work.isSubmitted)
  const markedCount = submitted.filter(({ state }) => state === 'marked').length
  return {
    classTotalCount: register.length,
    unJoinCount: outsiders.length,
    unSubmitCount: missing.length,
    markedCount,
    unMarkedCount: submitted.length - markedCount,
    submittedStuInfos: submitted.map(stuInfo),
    unJoinStuInfos: outsiders.map(stuInfo),
    unSubmitStuInfos: missing.map(stuInfo),
  }
}

function stuInfo({ student, submitStatus, review }: StudentWork): QorJsonMap {
  const level = review?.level ?? null
  return { stuId: student.id, stuName: student.name, status: submitStatus, level }
}

/**
 * Finds one student's work together with its homework and module, as the record functions need all
 * three. No class is passed to worksOf, since the request names only the student.
 */
function pieceOf(
  { state, user }: Call,
  { homeworkId, studentId }: { homeworkId: QorId; studentId: QorId },
  type: string,
): Piece {
  const homework = state.homework.find(user, homeworkId)
  const module = moduleOf(homework, type)
  const work = module.worksOf(user).find(({ student }) => student.id === studentId)
  return { homework, module, work: submitted(work) }
}

function submitted(work: StudentWork | undefined): StudentWork {
  // One test covers both a work that was not found and one not yet submitted, so callers can rely
  // on a submitted work being returned.
  if (!work?.isSubmitted) throw new Refusal('WORK_NOT_FOUND', '该学生尚未提交作业')
  return work
}

function save(
  { state, user }: Call,
  type: ModuleType,
  { homeworkStudentId, level, tchComment, tchVoiceUrl }: Values<typeof correction>,
  markedImageUrls: string[],
): void {
  // The request carries no homework id, so the module is found from the work id alone. The type is
  // then compared, because the id of a punch-in could be sent to the reading route or the other
  // way round.
  const module = state.homework.toMarkWith(user, homeworkStudentId)
  if (module.plan.type !== type) throw new WrongRequest('作业类型不符')
  // The value 0 is refused, whereas -1 is accepted beside 1 to 4.
  if (![1, 2, 3, 4, -1].includes(level)) throw new WrongRequest(`没有等级 ${level}`)
  module.refuseUnlessMarking()
  const work = submitted(module.worksOf(user).find((one) => one.id === homeworkStudentId))
  // Three recordings pass and a fourth is refused; likewise a comment of exactly 400 characters
  // still passes.
  if (tchVoiceUrl.length > 3) throw new Refusal('TOO_MANY_VOICES', '最多录制三段语音')
  if (tchComment.length > 400) throw new Refusal('COMMENT_TOO_LONG', '评语不可超过400个字')
  // Files are marked as in use only here, after the last check, so that a refused request leaves
  // them as they were. Readings pass an empty list of pictures, which leaves just the recordings.
  for (const file of state.storage.named([...tchVoiceUrl, ...markedImageUrls])) file.inUse = true
  work.take({ teacher: user, level, comment: tchComment, voiceUrls: tchVoiceUrl, markedImageUrls })
}
