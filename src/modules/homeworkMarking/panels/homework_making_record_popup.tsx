/*
 * Builds the rows of the record sheet and shows them. One builder takes the missions of a
 * question, the other the students of a homework; both give the same row shape, so a single list
 * can draw either. Each row keeps its index in the source list and hands it back when it is
 * chosen.
 */
import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import { scoreWithUnit } from '../../../marking/controls/scores/score_values'
import {
  MarkingRecordList,
  type MarkingRecordRow,
  MarkingRecordSheet,
} from '../../../marking/controls/sheets/marking_record_list'
import type { HomeworkMarkingQuestionManager } from '../manager/homework_marking_question_manager'
import type { HomeworkMissionList } from '../manager/homework_mission_list'
import { verdictOf } from '../models/homework_marking_texts'

interface HomeworkMakingRecordPopupProps {
  rows: readonly MarkingRecordRow[]
  /** How many answers the teacher has marked for others. Absent: that is not allowed. */
  assistCount: number | undefined
}

/** The sheet with the students and their results, to go to one of them. */
export function HomeworkMakingRecordPopup({ rows, assistCount }: HomeworkMakingRecordPopupProps) {
  // The test is against undefined, so a count of 0 still gets its line in the head.
  return (
    <MarkingRecordSheet head={assistCount !== undefined && `额外批阅数量：${assistCount}`}>
      <MarkingRecordList rows={rows} />
    </MarkingRecordSheet>
  )
}

/** The last mission first. */
export function missionRows(
  { missionList, currentMissionIndex }: HomeworkMissionList,
  hasVerdicts: boolean,
  onSelectMission: (index: number) => void,
): MarkingRecordRow[] {
  // A mission without a student name is called by its place, so index 2 reads "3". The result
  // stays falsy while the mission is unmarked or has no score.
  const rows = missionList.map(({ stuName, hasMarked, score }, index) => ({
    name: stuName || String(index + 1),
    label: hasVerdicts ? '批改结果：' : '本题得分：',
    result: hasMarked && score && (hasVerdicts ? verdictOf(score).name : scoreWithUnit(score)),
    isCurrent: index === currentMissionIndex,
    choose: () => onSelectMission(index),
  }))
  // Reversing comes after the mapping, so each index still points into `missionList`: of three
  // missions, the top row chooses 2.
  return rows.toReversed()
}

export function studentRows(
  { stuList, currentStuIndex }: HomeworkMarkingQuestionManager,
  isOnlineHomework: boolean,
  onSelectStudent: (index: number) => void,
): MarkingRecordRow[] {
  // Online homework treats the score as a share of 1 and shows a percentage; other homework shows
  // points.
  const total = (stuScore: number) =>
    isOnlineHomework
      ? ZVFormatterUtils.calculatePercentage(stuScore, 1)
      : scoreWithUnit(String(stuScore))
  return stuList.map(({ stuName, marked, stuScore }, index) => ({
    name: stuName,
    label: isOnlineHomework ? '批改结果：' : '主观题得分：',
    result: marked && total(stuScore),
    isCurrent: index === currentStuIndex,
    choose: () => onSelectStudent(index),
  }))
}
