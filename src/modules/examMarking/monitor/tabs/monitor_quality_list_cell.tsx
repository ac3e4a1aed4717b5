/*
 * Draws one card of the quality tab, for a question while all questions are listed, or for a
 * teacher once one is chosen. Two values decide what it shows: question.questionId, undefined for
 * all questions, and scope.classId, undefined for the whole paper. They settle which figures
 * appear and which buttons lead on to the detail, sampling and assignment pages.
 */
import { QorCommonDefine } from '../../../../common/qor_common_define'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { QorUser } from '../../../../model/qor_user'
import { rateText } from '../models/monitor_figures'
import {
  isWholeQuestion,
  type MarkQuestionSeqModel,
  type QuestionMarkReviewModel,
} from '../models/monitor_records'
import type { MonitorScope } from '../monitor_requests'
import { Figure, RowButton } from '../views/monitor_parts'
import '../views/monitor_line.css'
import './monitor_quality_list_cell.css'

interface CellProps {
  card: QuestionMarkReviewModel
  /** What is chosen on the tab. */
  question: MarkQuestionSeqModel
  scope: MonitorScope
  courseCode: string
}

/** The card of a question, or of one of its teachers. */
export function MonitorQualityListCell(props: CellProps) {
  const { card, question, scope } = props
  const isChosen = question.questionId !== undefined
  // Arbitration and exceptions are figures of the whole paper. For a class an empty span takes the
  // place of the first, so the scores after it keep their position among the figures.
  const isOfPaper = scope.classId === undefined
  // Dropped once a question is chosen: a count of 3 is then shown alone, without the rate in
  // brackets.
  const rate = isChosen ? undefined : card.causeArbitrationRate
  return (
    <li className="monitor-quality__card">
      <div className="monitor-line">
        <h3>
          {card.seqName ?? card.userName}
          {card.schoolName !== '-' && <small>{card.schoolName}</small>}
        </h3>
        <Buttons {...props} />
      </div>
      <div className="monitor-quality__figures">
        <Figure label="进度：">
          <Progress card={card} isChosen={isChosen} />
        </Figure>
        {isOfPaper ? (
          <Figure label="产生仲裁量：">
            {card.arbitrateCount ?? '-'}
            {card.arbitrateCount !== undefined && rate !== undefined && `(${rateText(rate)})`}
          </Figure>
        ) : (
          <span />
        )}
        <Figure label="最高分：">{scoreText(card.highestScore)}</Figure>
        <Figure label="最低分：">{scoreText(card.lowestScore)}</Figure>
        <Figure label="均分：">
          <span className="monitor-quality__average">{scoreText(card.avgScore)}</span>
        </Figure>
        {isOfPaper && <Figure label="阅卷异常：">{card.doubleMarkedExceptionCount ?? '-'}</Figure>}
      </div>
    </li>
  )
}

/**
 * Only undefined becomes '-'; a score of 0 is a real score and is formatted.
 */
function scoreText(score: number | undefined): string {
  return score === undefined ? '-' : QorCommonDefine.decimal(score)
}

/**
 * With 12 marked, a missionCount of 40 and a totalCount of 200, a teacher's card reads 12 / 40 and
 * a question's card 12 / 200. A card that isWholeQuestion accepts keeps totalCount even when a
 * question is chosen.
 */
function Progress({ card, isChosen }: { card: QuestionMarkReviewModel; isChosen: boolean }) {
  if (!isChosen && card.totalCount === 0) return '无作答'
  return (
    <>
      <span className="monitor-quality__marked">{card.markedCount}</span> /{' '}
      {isChosen && !isWholeQuestion(card) ? card.missionCount : card.totalCount}
    </>
  )
}

function Buttons({ card, question, scope, courseCode }: CellProps) {
  const isChosen = question.questionId !== undefined
  // The chosen question goes before the card's own id, so under one choice all cards send the same
  // question.
  const about = {
    exam_paper_id: scope.examPaperId,
    question_id: question.questionId ?? card.questionId,
  }
  const showDetail = () =>
    void QorRouter.jumpToPageWithNavigator('/MonitorTotalReviewDetailPage', {
      arguments: {
        ...about,
        question_seq_name: card.seqName ?? '',
        has_student_answer: card.totalCount !== 0,
      },
    })
  const sample = () =>
    void QorRouter.jumpToPageWithNavigator('/SamplePage', {
      arguments: {
        ...about,
        teacher_id: card.userId,
        teacher_name: card.userName,
      },
    })
  // The button exists only with a question chosen, so the page is told that none need be selected,
  // and the name comes from the choice, not the card. A card without a userId sends 0.
  const assign = () =>
    void QorRouter.jumpToPageWithNavigator('/AssignPage', {
      arguments: {
        ...about,
        teacher_id: card.userId ?? 0,
        teacher_name: card.userName ?? '',
        course_code: courseCode,
        school_name: card.schoolName ?? '',
        need_select_question: false,
        question_seq_name: question.seqName,
        class_id: scope.classId,
      },
    })
  // The detail button needs all questions listed and the assign button needs one chosen, so they
  // never stand together. canSample and canAssign don't hide a button, they only disable it.
  return (
    <>
      {!isChosen && scope.classId === undefined && (
        <RowButton isOutlined onTap={showDetail}>
          明细
        </RowButton>
      )}
      {QorUser.instance.usertypeCode !== 'OPERATION_SPECIALIST' && (
        <RowButton isOutlined isEnabled={card.canSample} onTap={sample}>
          抽样
        </RowButton>
      )}
      {isChosen && !isWholeQuestion(card) && (
        <RowButton isOutlined isEnabled={card.canAssign} onTap={assign}>
          指派
        </RowButton>
      )}
    </>
  )
}
