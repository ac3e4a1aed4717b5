/*
 * Lists and stores recorded explanations of exam papers. A listing takes the user's explanations,
 * keeps those that pass fits, and turns only the wanted page into records. Storing expects that
 * the video file is already in the storage, so the upload has to come first; the new explanation
 * then keeps a path, from which explanationRecord builds an address for each request.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import { courseCode, subjectNames } from '../../school/school'
import { bodyEndpoint, type Call, type Endpoint } from '../../server/endpoint'
import { id, int, type Kind, map, nullable, oneOf, optional, text } from '../../server/kinds'
import { page } from '../../server/page'
import { Refusal } from '../../server/refusal'
import { explainSources, type Explanation, Explanations } from '../../videos/explanations'

/**
 * Keeps everything else of the id kind and replaces only its reading, so that empty text passes
 * through and any other value is still read as an id.
 */
const idOrAll: Kind<QorId | ''> = {
  ...id,
  read: (value, key) => (value === '' ? '' : id.read(value, key)),
}

/** An empty text, null and no key all mean "all". */
const code = optional(nullable(text))
const listBody = map({
  pageNum: int,
  pageSize: int,
  classId: optional(nullable(idOrAll)),
  grade: code,
  gradeCode: code,
  subject: code,
  subjectCode: code,
  year: int,
  semester: text,
  startTime: nullable(int),
  endTime: nullable(int),
  source: oneOf(...explainSources),
  keyword: text,
})

const recording = map({
  content: text,
  createTime: int,
  createUserId: id,
  createUserName: text,
  duration: text,
  exampaperId: id,
  explainType: oneOf('VIDEO'),
  filename: text,
  resourceSource: oneOf(...explainSources),
  totalSeq: int,
})

/** The library of recorded explanations. */
export const explanationEndpoints: Endpoint[] = [
  bodyEndpoint(
    'POST',
    'resources/question/video/teacher_video_list',
    { body: listBody },
    (call, filter) => {
      const found = call.state
        .part(Explanations)
        .of(call.user)
        .filter((one) => fits(one, filter))
      return page(found, filter, (one) => explanationRecord(call, one))
    },
  ),
  bodyEndpoint(
    'POST',
    'resources/exampaper/question/video',
    { body: recording },
    ({ state, user }, sent) => {
      // Checked before anything is added, so no explanation can be stored here for content that
      // the storage doesn't hold.
      if (!state.storage.at(sent.content)) throw new Refusal('RESOURCE_NOT_FOUND', '视频文件不存在')
      const explanations = state.part(Explanations)
      // The paper is looked up by source and id while the argument is being built, so a lookup
      // that throws adds nothing. A totalSeq of 0 is stored as undefined and comes back as null in
      // the records.
      explanations.add({
        author: user,
        paper: explanations.paper(user, sent.resourceSource, sent.exampaperId),
        totalSeq: sent.totalSeq || undefined,
        path: state.storage.pathOf(sent.content),
        time: sent.createTime,
      })
    },
  ),
]

/**
 * All conditions must hold, and an unset one holds by itself. Grade and subject can each arrive
 * under two keys; both are tested, so two different grades in one request match nothing. A blank
 * keyword is trimmed to empty text and matches every name. The time limits are inclusive, and null
 * leaves that side open: an endTime of null becomes Infinity.
 */
function fits({ paper, time }: Explanation, filter: ReturnType<typeof listBody.read>): boolean {
  const { classId, startTime, endTime } = filter
  return (
    paper.source === filter.source &&
    paper.name.includes(filter.keyword.trim()) &&
    [filter.grade, filter.gradeCode].every((grade) => !grade || grade === paper.gradeCode) &&
    [filter.subject, filter.subjectCode].every((one) => !one || one === paper.subjectCode) &&
    (!classId || paper.classes.some((one) => one.id === classId)) &&
    time >= (startTime ?? 0) &&
    time <= (endTime ?? Infinity)
  )
}

function explanationRecord({ state, origin }: Call, video: Explanation): QorJsonMap {
  const { paper, totalSeq } = video
  const explanations = state.part(Explanations)
  // The keys are fixed: what has no value is sent as null, or as empty text for a subject without
  // a name, and is not left out.
  return {
    id: video.id,
    source: paper.source,
    examPaperId: paper.id,
    examPaperName: paper.name,
    totalSeq: totalSeq ?? null,
    videoSeq: explanations.videoSeq(video) ?? null,
    seqName: explanations.questionName(video),
    url: state.storage.address(origin, video.path),
    gradeCode: paper.gradeCode,
    subjectCode: paper.subjectCode,
    courseCode: courseCode(paper.gradeCode, paper.subjectCode),
    courseName: subjectNames[paper.subjectCode] ?? '',
    modifyDatetime: video.time,
  }
}
