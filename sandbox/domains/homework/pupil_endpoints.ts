/*
 * Serves the student's list of holiday homework and the screens for readings and punch-ins. A
 * request is resolved through the PlayedPupils part of the state to a Piece, which ties homework,
 * module and work together. The reading routes turn the piece into a record, while saveReading and
 * the refresh route change its work. ownRecord gets by with state, user and origin, so callers
 * need not hold a full Call.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import { articlesOf } from '../../homework/correcting/articles'
import {
  type Piece,
  readingAddresses,
  readingRecord,
  scheduleRecord,
} from '../../homework/correcting/correction_records'
import { PlayedPupils, topicsOf } from '../../homework/pupil/played_pupils'
import { hasStarted, listItemRecord, unSubmitStatusOf } from '../../homework/pupil/pupil_records'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { id, int, list, map, text, type Values } from '../../server/kinds'
import { page } from '../../server/page'
import { Refusal } from '../../server/refusal'
import { ofModule } from './homework_kinds'

type Caller = Pick<Call, 'state' | 'user' | 'origin'>

const own = 'homework/student/holidaytask/homework'
const ofHomework = { query: { homeworkId: id } }
const reading = {
  homeworkId: id,
  questionInfos: list(map({ questionSeq: int, stuAnswerVoiceUrl: text })),
}

/** What a student's own screens ask for. */
export const pupilEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    `${own}/list`,
    { query: { pageNum: int, pageSize: int, holidayTaskId: id, nameLike: text, type: int } },
    ({ state, user }, params) => {
      const topics = topicsOf(state.homework.all, user, params.holidayTaskId)
      const found = topics.filter(({ name }) => name.includes(params.nameLike))
      return page(found, params, (topic) => {
        // A topic with a SCHEDULING module is listed by that module. For other topics the type
        // stays undefined, and pieceOf has to choose.
        const punchIn = topic.modules.find(({ plan }) => plan.type === 'SCHEDULING')
        return listItemRecord(
          state,
          state.part(PlayedPupils).pieceOf(user, topic, punchIn?.plan.type),
        )
      })
    },
  ),
  endpoint('GET', `${own}/reading/get`, ofHomework, (call, { homeworkId }) =>
    ownRecord(call, homeworkId, 'READING'),
  ),
  endpoint('GET', `${own}/schedule/get`, ofHomework, (call, { homeworkId }) =>
    ownRecord(call, homeworkId, 'SCHEDULING'),
  ),
  bodyEndpoint('POST', `${own}/reading/save`, { body: map(reading) }, saveReading),
  bodyEndpoint(
    'POST',
    'homework/student/homework/refresh_answer_record',
    { body: map(ofModule) },
    (call, { homeworkId, studentHomeworkType }) => {
      // The body carries neither time nor device, so the server's clock and a fixed device are
      // used.
      pieceOf(call, homeworkId, studentHomeworkType).work.start(Date.now(), 'ANDROID')
    },
  ),
]

/** A reading or a punch-in, as the pupil gets it. */
export function ownRecord(
  call: Caller,
  homeworkId: QorId,
  type: 'READING' | 'SCHEDULING',
): QorJsonMap {
  const piece = pieceOf(call, homeworkId, type)
  return {
    ...(type === 'READING' ? readingRecord : scheduleRecord)(call, piece),
    unSubmitStatus: unSubmitStatusOf(piece),
    started: hasStarted(piece.module),
  }
}

function pieceOf({ state, user }: Caller, homeworkId: QorId, type?: string): Piece {
  return state.part(PlayedPupils).pieceOf(user, state.homework.find(user, homeworkId), type)
}

/** Until the teacher has looked at it, a reading can be changed. */
function saveReading(call: Call, { homeworkId, questionInfos }: Values<typeof reading>): void {
  const piece = pieceOf(call, homeworkId, 'READING')
  const { homework, module, work } = piece
  // The refusals all come before the first change to files or work, so a rejected save leaves the
  // earlier readings in place.
  if (work.state === 'marked') throw new Refusal('HOMEWORK_MARKED', '作业已批改，无法修改')
  if (!hasStarted(module) || unSubmitStatusOf(piece) === 'OVERDUE')
    throw new Refusal('HOMEWORK_CLOSED', '当前不在作答时间内')
  // questionSeq counts from 1 and the index from 0: for three articles, at runs from 0 to 2 and
  // looks for 1 to 3. The result has one address per article, in article order. Entries with other
  // numbers are ignored, and of duplicates the first one counts.
  const urls = articlesOf(homework).map(
    (_, at) => questionInfos.find((one) => one.questionSeq === at + 1)?.stuAnswerVoiceUrl ?? '',
  )
  if (urls.includes('')) throw new Refusal('ANSWER_INCOMPLETE', '还有文章未完成')
  const former = readingAddresses(call, piece)
  // Addresses that the piece already had are left out, so only newly sent ones are looked up in
  // storage and then marked as in use.
  const files = call.state.storage.named(urls.filter((url) => !former.includes(url)))
  for (const file of files) file.inUse = true
  // Only the first save hands the work in. Later ones just replace the readings.
  if (!work.isHandedIn) work.handIn(Date.now(), [])
  work.readings = urls
}
