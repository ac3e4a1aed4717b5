/*
 * Turns the marking mode of one homework into the request to send and the shape in which to read
 * its reply. The kinds at the top bring the replies of the modes, which differ, into common
 * shapes, so callers get the same sections, missions and answer lists in whichever mode they work.
 * The methods choose a sender by the work given to the constructor and pass it with such a kind to
 * `send`. No reply is kept between calls, so the methods need no order among themselves.
 */
import type { QorId } from '../../../json/qor_json'
import { kind, type QorKind, qorModel } from '../../../json/qor_model'
import { readScore } from '../../../marking/controls/scores/score_text'
import { ask, done, type QorAnswer, type QorFailure } from '../../../net/ask'
import { type HomeworkMarkingRecord, QorHomeworkNet as Net } from '../../../net/qor_homework_net'
import { silent } from '../../../net/qor_sender'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import {
  HomeworkDetailModel,
  type QuestionSectionModel,
  type StuInfoModel,
} from '../models/homework_detail_model'
import type { HomeworkMarkingMode } from '../models/homework_marking_mode'
import {
  type HomeworkAnswerPlace,
  HomeworkAnswerRecord,
} from '../models/homework_marking_stu_question_info_model'
import {
  type HomeworkTchMissionInfoModel,
  missionOf,
} from '../models/homework_tch_mission_info_model'

/** What is marked, and how. */
export interface HomeworkMarkingWork {
  readonly homeworkId: QorId
  /**
   * Goes along only where sections, students or missions of a class are asked for. The unified and
   * exception requests do without it.
   */
  readonly classId: QorId | undefined
  readonly markingMode: HomeworkMarkingMode
  readonly markingType: string | undefined
}

export interface HomeworkMissions {
  missions: HomeworkTchMissionInfoModel[]
  /** With those that are yet to be handed out. */
  total: number
}

const Answers = kind.whole(HomeworkAnswerRecord)
/**
 * Questions 3, 1, 2 come out as 1, 2, 3. `answers` filters this list and so keeps the order.
 */
const AnswersOfStudent = kind.into(Answers, (answers) =>
  answers.toSorted((one, other) => one.totalSeq - other.totalSeq),
)
/**
 * A single record or nothing becomes a list of one or none, so that `answers` has one return type.
 * No answer is thus an empty list with status done, not a failure.
 */
const OneAnswer = kind.into(kind.optional(HomeworkAnswerRecord), (one) => (one ? [one] : []))
const Sections = kind.into(HomeworkDetailModel, ({ questionSections }) => questionSections)
const AllowAssist = kind.into(kind.map, (status) => kind.flag(status['allowAssist']))

/**
 * Brings the server's names to those of the other modes' questions. A myMarkedCount of 3 and an
 * allTaskCount of 5 are read as markedCount 3 and totalCount 5, and the question manager finds 3 <
 * 5 still to mark.
 */
const ExceptionQuestion = qorModel({
  totalSeq: kind.named('questionSeq', kind.int),
  name: kind.named('questionName', kind.text),
  markedCount: kind.named('myMarkedCount', kind.int),
  totalCount: kind.named('allTaskCount', kind.int),
  markedRatio: kind.optional(kind.real),
})
/**
 * Without any questions there is still this one section, with an empty list.
 */
const ExceptionSections = kind.into(kind.whole(ExceptionQuestion), (questions) => [
  { seq: 0, name: '', questions },
])

/**
 * The total is the length of the list itself, so `hasMoreDue` of the mission list starts out
 * false: these missions all come at once.
 */
const ClassMissions = kind.into(
  kind.whole(
    qorModel({
      hasMarked: kind.required(kind.flag),
      missionDetailIds: kind.required(kind.whole(kind.id)),
      score: readScore,
      stuName: kind.text,
    }),
  ),
  (missions) => ({ missions, total: missions.length }),
)
/**
 * The total is the server's and may exceed the list. With a totalMissionCount of 10 and four
 * entries in myMissions, `hasMoreDue` compares 4 < 10, and more can be fetched by `newWork`.
 */
const UnifiedMissions = kind.into(
  qorModel({
    totalMissionCount: kind.int,
    myMissions: kind.whole(qorModel({ missionId: kind.id, score: readScore })),
  }),
  ({ totalMissionCount, myMissions }) => ({
    missions: myMissions.map(({ missionId, score }) => missionOf(missionId, true, score)),
    total: totalMissionCount,
  }),
)
/**
 * Only ids come here, so these missions are built without a score.
 */
const ExceptionMissions = kind.into(
  qorModel({ allTaskCount: kind.int, myMarkedExceptionIds: kind.whole(kind.id) }),
  ({ allTaskCount, myMarkedExceptionIds }) => ({
    missions: myMarkedExceptionIds.map((id) => missionOf(id, true)),
    total: allTaskCount,
  }),
)

/** The student no longer has the answer. By question, the server says so itself. */
const givenBack: QorFailure = {
  status: 'failed',
  code: 'MARKING_MISSION_NOT_PRESENT',
  message: '没有找到这份作答',
  response: {},
}

/** Which request each mode sends. None shows its failure: the screen decides on that. */
export class HomeworkMarkingRequests {
  private readonly work: HomeworkMarkingWork

  constructor(work: HomeworkMarkingWork) {
    this.work = work
  }

  async allowAssist(): Promise<QorAnswer<boolean>> {
    const { homeworkId, markingMode } = this.work
    // Other modes get their answer without a request.
    if (markingMode !== 'unified') return done(false)
    const sender = Net.get_teacher_homework_marking_unified_homework_marking_status(homeworkId)
    return send(sender, AllowAssist)
  }

  /** The questions with problem papers are one section without a name. */
  sections(): Promise<QorAnswer<QuestionSectionModel[]>> {
    const { homeworkId, classId, markingMode, markingType } = this.work
    if (markingMode === 'exception') {
      const sender = Net.get_homework_teacher_homework_exception_question_info(homeworkId)
      return send(sender, ExceptionSections)
    }
    // By question and by student share the request of the class.
    const sender =
      markingMode === 'unified'
        ? Net.get_teacher_homework_marking_unified_my_homework_question_mark_detail(homeworkId)
        : Net.get_teacher_homework_marking_get(homeworkId, classId, markingType)
    return send(sender, Sections)
  }

  /** Of the class, those who have handed in. */
  students(): Promise<QorAnswer<StuInfoModel[]>> {
    const { homeworkId, classId, markingType } = this.work
    // The same model as for the sections, of which the other half is taken.
    return send(
      Net.get_teacher_homework_marking_get_by_student(homeworkId, classId, markingType),
      kind.into(HomeworkDetailModel, ({ stuDetailInfos }) => stuDetailInfos),
    )
  }

  missions(seq: number): Promise<QorAnswer<HomeworkMissions>> {
    const { homeworkId, classId, markingMode, markingType } = this.work
    if (markingMode === 'unified') {
      const sender = Net.get_homework_teacher_marking_unified_my_homework_missions(homeworkId, seq)
      return send(sender, UnifiedMissions)
    }
    if (markingMode === 'exception') {
      const sender = Net.post_homework_teacher_homework_exception_my_question_missions(
        homeworkId,
        seq,
      )
      return send(sender, ExceptionMissions)
    }
    const sender = Net.get_homework_teacher_homework_marking_question_missions(
      homeworkId,
      classId,
      seq,
      markingType,
    )
    return send(sender, ClassMissions)
  }

  /** Of one mission. By student, all answers come together. */
  async answers({
    missionDetailIds: ids,
    stuId = 0,
  }: HomeworkAnswerPlace): Promise<QorAnswer<HomeworkAnswerRecord[]>> {
    const { homeworkId, markingMode } = this.work
    // The unified and exception requests take one id, so only the first counts there; an empty
    // list gives 0. The request by question sends all ids.
    const [id = 0] = ids
    if (markingMode === 'byPerson') {
      const reply = await this.answersOfStudent(stuId)
      if (reply.status !== 'done') return reply
      // With ids 7 and 9 and a reply that has 7 and 8, only 7 is returned, and the status is still
      // done. Only when none of the ids is found does this become a failure.
      const found = reply.value.filter((one) => ids.includes(one.id))
      return found.length > 0 ? done(found) : givenBack
    }
    if (markingMode === 'unified') {
      return send(Net.post_homework_teacher_marking_unified_homework_mission_info(id), OneAnswer)
    }
    if (markingMode === 'exception') {
      return send(Net.get_homework_teacher_homework_exception_stu_exception_info(id), OneAnswer)
    }
    return send(
      Net.get_homework_teacher_homework_marking_stu_question_info(homeworkId, ids),
      Answers,
    )
  }

  answersOfStudent(stuId: QorId): Promise<QorAnswer<HomeworkAnswerRecord[]>> {
    const { homeworkId, markingType } = this.work
    const sender = Net.get_homework_teacher_homework_marking_stu_question_info_by_stu(
      homeworkId,
      stuId,
      markingType,
    )
    return send(sender, AnswersOfStudent)
  }

  /** One answer that nobody works on, or none. */
  newWork(seq: number): Promise<QorAnswer<HomeworkAnswerRecord[]>> {
    const { homeworkId, markingMode } = this.work
    // Each mode but the unified one takes the exception request, so this is meant for these two
    // modes only.
    const sender =
      markingMode === 'unified'
        ? Net.post_homework_teacher_marking_unified_homework_efficient_mission_info(homeworkId, seq)
        : Net.post_homework_teacher_homework_exception_stu_exception_info_efficient(homeworkId, seq)
    return send(sender, Answers)
  }

  /**
   * The replacement matters in exception mode only; the other modes ignore it.
   */
  save(markingInfo: HomeworkMarkingRecord, replacementId: QorId | undefined): Promise<QorAnswer> {
    const { homeworkId, markingMode } = this.work
    if (markingMode === 'exception') {
      // Without a replacement the key is left out altogether. The test is against undefined, so an
      // id of 0 would still be sent; an id of 5 gives { markingInfo,
      // replacementMarkingMissionDetailId: 5 }.
      const swap =
        replacementId === undefined ? {} : { replacementMarkingMissionDetailId: replacementId }
      return send(
        Net.post_homework_teacher_homework_exception_deal_un_lock({ markingInfo, ...swap }),
        kind.nothing,
      )
    }
    // By question and by student the record goes into a batch of one.
    const sender =
      markingMode === 'unified'
        ? Net.post_homework_teacher_marking_unified_save_question_marking_info(markingInfo)
        : Net.post_homework_teacher_homework_marking_batch_save_marking_info(homeworkId, [
            markingInfo,
          ])
    return send(sender, kind.nothing)
  }
}

/**
 * T comes from the kind, so the compiler checks the shape that is read against the return type of
 * each method.
 */
function send<T>(sender: ZVNetSender, read: QorKind<T>): Promise<QorAnswer<T>> {
  return ask(silent(sender), read)
}
