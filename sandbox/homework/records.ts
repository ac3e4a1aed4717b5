/*
 * Turns homework, modules, classes and answers into plain records for the teachers' side.
 * `taskRecord` starts from the main module and, for a holiday topic, merges in `topicRecord`,
 * which describes each module through `moduleRecord`. Answers come in two depths: `answerRecord`
 * takes the anonymous record and adds the names. What a user may do is merely reported in these
 * records; refusals happen elsewhere, as in `Homeworks`.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import { isStaff } from '../exams/task_record'
import type { Account } from '../school/account'
import { gradeNames, subjectNames, type Classorg } from '../school/school'
import type { ExerciseQuestion } from './exercise'
import type { ExerciseBooks } from './exercise_books'
import { moduleOf, type Homework } from './homework'
import type { HomeworkModule } from './homework_module'
import type { WrittenAnswer } from './written_answer'

/** A homework in the list of a user's tasks, with what the user may do there. */
export function taskRecord(homework: Homework, user: Account): QorJsonMap {
  const { id, type, source, name, modules, allowsReopening, videoType } = homework
  // Without a type `moduleOf` gives the main module, so the dates and the marking status of the
  // whole task are those of that one module.
  const { period, unified, markingStatus } = moduleOf(homework).plan
  // Staff get false here even if they are among the markers. For others, being a marker in one of
  // the modules is enough.
  const marks = !isStaff(user) && modules.some((module) => module.markers.includes(user))
  const hasVideo = modules.some(({ plan }) => plan.type === 'VIDEO')
  // Videos and materials leave nothing to mark, so a homework made of these alone offers neither
  // marking nor reopening.
  const isHandedIn = modules.some(({ plan }) => plan.type !== 'VIDEO' && plan.type !== 'MATERIALS')
  return {
    id,
    type,
    source,
    name,
    courseName: subjectNames[homework.subjectCode] ?? '',
    startTime: period?.start ?? null,
    endTime: period?.end ?? null,
    allowRevert: allowsReopening,
    showMarking: marks && isHandedIn,
    showRevert: marks && isHandedIn,
    showMonitoring: true,
    markingMode: unified ? 'UNIFIED' : 'IMMEDIATELY',
    markingStatus,
    publishRangeType: 'GRADE_CLASS',
    videoCount: hasVideo ? 1 : 0,
    schedulingPublishInfo: hasVideo ? { videoRangeType: 'GRADE_CLASS', videoType } : null,
    ...(homework.holidayTask && topicRecord(homework, user)),
  }
}

function topicRecord(homework: Homework, user: Account): QorJsonMap {
  const has = (type: string) => homework.modules.some(({ plan }) => plan.type === type)
  const main = moduleOf(homework)
  // Answers without a problem drop out through the empty list. With 3 problems of which 2 are
  // dealt with, the count below is 1; once all are dealt with it is 0, but the entry still shows,
  // since that depends on `problems.length`.
  const problems = main.answers.flatMap(({ problem }) => problem ?? [])
  return {
    showVideo: has('VIDEO'),
    showResource: has('MATERIALS'),
    hasResource: has('MATERIALS'),
    studyType: homework.studyType,
    showMarkingException: problems.length > 0 && main.markers.includes(user),
    markingExceptionTotalCount: problems.filter(({ dealt }) => !dealt).length,
    configTypeInfo: Object.fromEntries(
      homework.modules.map((module) => [
        // reading is listed as a kind of punch-in
        module.plan.type === 'READING' ? 'SCHEDULING' : module.plan.type,
        moduleRecord(module, user),
      ]),
    ),
  }
}

/** A topic with what its students can watch and download. */
export function shelvedRecord(homework: Homework): QorJsonMap {
  const plans = homework.modules.map(({ plan }) => plan)
  const [video, materials] = ['VIDEO', 'MATERIALS'].map((type) =>
    plans.find((one) => one.type === type),
  )
  // One module with a period makes the whole topic PUBLISHED, while the materials go by their own
  // period. With a published video and unpublished materials, the topic is PUBLISHED and its
  // `resourceInfo` is DRAFT.
  return {
    homeworkId: homework.id,
    name: homework.name,
    courseName: subjectNames[homework.subjectCode] ?? '',
    homeworkType: homework.type,
    homeworkStatus: plans.some(({ period }) => period) ? 'PUBLISHED' : 'DRAFT',
    videoInfo: video
      ? {
          hasVideo: true,
          videoType: homework.videoType,
          videoStartTime: video.period?.start ?? null,
          videoEndTime: video.period?.end ?? null,
          homeworkStudyType: homework.studyType,
        }
      : null,
    resourceInfo: materials
      ? {
          homeworkStatus: materials.period ? 'PUBLISHED' : 'DRAFT',
          hasResource: true,
        }
      : null,
  }
}

/**
 * The status has no value for a module that is still to begin: with a period that starts tomorrow
 * it is PUBLISHED already.
 */
function moduleRecord(module: HomeworkModule, user: Account): QorJsonMap {
  const { period, markingStatus } = module.plan
  // Work that a review sent back still counts as waiting, because `isSubmitted` holds while there
  // is a review. Work given back by `reopen` does not, as its review is cleared.
  const waiting = module.worksOf(user).filter((work) => work.isSubmitted && work.state !== 'marked')
  return {
    startTime: period?.start ?? null,
    endTime: period?.end ?? null,
    status: !period ? 'DRAFT' : period.end < Date.now() ? 'FINISHED' : 'PUBLISHED',
    unMarkedCount: waiting.length,
    markAuth: module.markers.includes(user),
    markFinished: markingStatus === 'FINISHED',
  }
}

/**
 * For a grade code without a name, `gradeClassName` is just the name of the class.
 */
export function classorgRecord({ id, gradeCode, name }: Classorg): QorJsonMap {
  const gradeName = gradeNames[gradeCode] ?? ''
  return { classorgId: id, className: name, gradeCode, gradeName, gradeClassName: gradeName + name }
}

/** The questions in their sections. One for which `record` has nothing is left out. */
export function sectionRecords(
  questions: readonly ExerciseQuestion[],
  record: (question: ExerciseQuestion) => QorJsonMap | undefined,
): QorJsonMap[] {
  // Sections stand in the order of their first question, and questions of one section come
  // together even if others lie between them. Numbers are given before empty sections are dropped:
  // if the second of three is empty, 1 and 3 remain.
  return [...new Set(questions.map(({ section }) => section))]
    .map((name, at) => ({
      seq: at + 1,
      name,
      questions: questions
        .filter(({ section }) => section === name)
        .flatMap((one) => record(one) ?? []),
    }))
    .filter((section) => section.questions.length > 0)
}

interface Viewer {
  state: { books: ExerciseBooks }
  origin: string
}

/** An answer that does not say whose it is, as under a quota. */
export function anonymousRecord(
  { state: { books }, origin }: Viewer,
  answer: WrittenAnswer,
): QorJsonMap {
  // An unmarked answer has null for score and flag, whereas a wrong one keeps its 0, which `??`
  // lets through. On a question without points the score is null even after marking, and the flag
  // alone tells the result.
  const { question, marking } = answer
  return {
    questionSeq: question.seq,
    questionName: question.name,
    questionScore: question.fullScore ?? null,
    stuUserId: answer.writer.student.id,
    stuScore: marking?.score ?? null,
    correctFlag: marking?.verdict ?? null,
    stuAnswerImgUrl: books.addresses(origin, answer),
    tchMarkingDataUrl: books.strokes(origin, answer),
    tchMarkingImgUrl: [],
  }
}

/**
 * Name and class are read from the answer's `writer`, which `StudentWork` fills in at the hand-in,
 * so no work has to be looked up.
 */
export function answerRecord(viewer: Viewer, answer: WrittenAnswer): QorJsonMap {
  const { student, classorg } = answer.writer
  return {
    ...anonymousRecord(viewer, answer),
    homeWorkStudentAnswerId: answer.id,
    totalSeq: answer.question.seq,
    stuName: student.name,
    stuClassName: classorg.name,
    stuGradeName: gradeNames[classorg.gradeCode] ?? '',
  }
}
