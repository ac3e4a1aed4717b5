import { kind, qorModel, type QorKind, type QorRead } from '../../../../json/qor_model'

// the server sends some of its numbers as texts
const { text, int, real, number, flag, optionalId, ids } = kind.lenient
const texts = kind.list(text)
const idOrZero = kind.into(optionalId, (id) => id ?? 0)

/** Where there is nobody to name, a server may send no record at all. */
function orEmpty<T>(read: QorKind<T>): QorKind<T> {
  return (value) => read(value ?? {})
}

export type MonitorSchool = QorRead<typeof MonitorSchool>
const MonitorSchool = qorModel({ schoolId: kind.id, schoolName: text })

/** Without an id, a school can't be asked about. */
const schools = kind.into(kind.records, (all) =>
  all.filter(({ schoolId }) => optionalId(schoolId) !== undefined).map((one) => MonitorSchool(one)),
)

/** The summary at the head of the monitor. */
export type ExamPaperInfoModel = QorRead<typeof ExamPaperInfoModel>
export const ExamPaperInfoModel = qorModel({
  courseCode: text,
  questionCount: int,
  objectiveCount: int,
  subjectiveCount: int,
  /** Problem papers that nobody has decided yet. */
  waitExceptionCount: int,
  uploadedCount: int,
  missCount: int,
  noUploadCount: int,
  classorgList: kind.list(kind.any),
  schools,
})

/** The marking of one question, by all or by one teacher. */
export type MarkingProgressByQuestionModel = QorRead<typeof MarkingProgressByQuestionModel>
export const MarkingProgressByQuestionModel = qorModel({
  questionId: idOrZero,
  seqName: text,
  /** Its tasks, whoever has them. 0: there is nothing to mark. */
  questionTotalCount: int,
  /** Ordinary tasks: all that were asked about, those given out, and those done. */
  totalCount: int,
  missionCount: int,
  markingedCount: int,
  /** Problem papers, and those that are decided. */
  totalIssueCount: int,
  totalMarkedIssueCount: int,
  /** Arbitrations: all, those that wait, and those done. */
  allArbitrationCount: int,
  arbitrationCount: int,
  markedArbitrationCount: int,
  /** Marks that led to an arbitration, and their share of 1. */
  causeArbitrationCount: int,
  causeArbitrationRate: number,
  doubleMarkedExceptionCount: number,
  doubleMarking: flag,
})

export type MarkingProgressByClassModel = QorRead<typeof MarkingProgressByClassModel>
export const MarkingProgressByClassModel = qorModel({
  classId: idOrZero,
  className: text,
  classTeachers: texts,
  uploadStudentCount: int,
  unUploadStudentCount: int,
  totalStudentCount: int,
  missStudentCount: int,
  markedTaskCount: int,
  totalTaskCount: int,
  /** Problem papers, and how many of them nobody has decided yet. */
  exceptionCount: int,
  unDealMarkExceptionCount: int,
  /** Marking has begun. */
  markingProgress: flag,
})

/** One teacher's marking of the whole paper. */
export type TeacherSchoolProgressModel = QorRead<typeof TeacherSchoolProgressModel>
export const TeacherSchoolProgressModel = qorModel({
  schoolNames: texts,
  teacherId: idOrZero,
  teacherName: text,
  markedTaskCount: int,
  totalTaskCount: int,
  /** The tasks given to the teacher: the base of the progress. */
  missionCount: int,
  causeArbitrationCount: number,
  doubleMarkedExceptionCount: number,
  canSample: flag,
  canAssign: flag,
})

/** One teacher's marking of one question. */
export type MarkingProgressByTeacherModel = QorRead<typeof MarkingProgressByTeacherModel>
export const MarkingProgressByTeacherModel = qorModel({
  tchUserId: idOrZero,
  tchName: text,
  schoolNames: texts,
  missionCount: int,
  markingedCount: int,
  /** Marked by the system; both other counts include them. */
  autoMarkedCount: int,
  causeArbitrationCount: number,
  causeArbitrationRate: number,
  doubleMarkedExceptionCount: number,
})

/** Who arbitrates a question, or who decides its problem papers. */
export type MarkingProgressByTeacherIssueModel = QorRead<typeof MarkingProgressByTeacherIssueModel>
export const MarkingProgressByTeacherIssueModel = orEmpty(
  qorModel({
    totalCount: int,
    markedCount: int,
    userInfoList: kind.list(
      qorModel({
        id: kind.named(['arbitratorId', 'userId'], idOrZero),
        name: kind.named(['arbitratorName', 'userName'], text),
        school: kind.named(['schoolNames', 'schoolName'], (sent) =>
          Array.isArray(sent) ? texts(sent).join('、') : text(sent),
        ),
      }),
    ),
  }),
)

/** A class that a teacher marks. Without an id it stands for all. */
export type ClazzInfoModel = QorRead<typeof ClazzInfoModel>
export const ClazzInfoModel = qorModel({ id: optionalId, name: text })

/** A question to choose. Without an id it stands for all. */
export type MarkQuestionSeqModel = QorRead<typeof MarkQuestionSeqModel>
export const MarkQuestionSeqModel = qorModel({ questionId: optionalId, seqName: text })

/** How a question was marked, or how one teacher marked it. */
export type QuestionMarkReviewModel = QorRead<typeof QuestionMarkReviewModel>
export const QuestionMarkReviewModel = qorModel({
  seqName: kind.optional(text),
  questionId: idOrZero,
  userId: optionalId,
  userName: kind.optional(text),
  schoolName: kind.optional(text),
  markedCount: int,
  totalCount: int,
  missionCount: int,
  arbitrateCount: number,
  causeArbitrationRate: number,
  highestScore: number,
  lowestScore: number,
  avgScore: number,
  doubleMarkedExceptionCount: number,
  canSample: flag,
  canAssign: flag,
})

/** Among the teachers of a question, one row stands for them all. */
export function isWholeQuestion({ userName }: QuestionMarkReviewModel): boolean {
  return userName === '全体平均'
}

/** A question with two markers, and its rule for marking exceptions. */
export type ScoreMarkQuestionSeqModel = QorRead<typeof ScoreMarkQuestionSeqModel>
export const ScoreMarkQuestionSeqModel = qorModel({
  questionId: idOrZero,
  seqName: text,
  /** A score that is at least so far from the arbitration's is an exception. */
  arbitrationScoreRange: number,
  /** The full score. */
  score: real,
})

export const OnlineTeachers = orEmpty(qorModel({ onlineTeacherIds: ids }))
