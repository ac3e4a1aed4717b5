import { pageOf, type QorPage } from '../../common/list/qor_refresh_list_pages'
import type { QorJsonMap } from '../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../json/qor_model'
import { QorUser } from '../../model/qor_user'
import { ask, done, type QorAnswer } from '../../net/ask'
import { QorResourcesNet } from '../../net/qor_resources_net'
import { QorSQL } from '../../sql/qor_sql'

/** What was explained, in the order of the library's tabs. */
export const sourceLabels = {
  EXAM_CENTER: '考试',
  CLASSWORK_CENTER: '作业',
  HOMEWORK_CENTER: '练习',
}
export type ExplainSource = keyof typeof sourceLabels

/** The videos of one source in one semester. */
export interface ExplainScope {
  source: ExplainSource
  year: number
  semester: string
  startDateTime?: number | undefined
  endDateTime?: number | undefined
}

const Sent = qorModel({
  id: kind.orElse(kind.id, 0),
  examPaperName: kind.text,
  totalSeq: kind.optional(kind.int),
  videoSeq: kind.optional(kind.int),
  seqName: kind.text,
  url: kind.text,
  gradeCode: kind.text,
  courseName: kind.text,
  modifyDatetime: kind.int,
})
type Sent = QorRead<typeof Sent>

export interface VideoexplainModel extends Sent {
  gradeName: string
  /** What stands before the paper's name. */
  prefix: string
}

/** A video without a question explains a homework as a whole. */
export function getPrefixStr(
  { totalSeq, videoSeq, seqName }: Pick<Sent, 'totalSeq' | 'videoSeq' | 'seqName'>,
  isHomework: boolean,
): string {
  if (totalSeq === undefined) return isHomework ? `讲评${videoSeq ?? ''}（` : `${seqName}（`
  return videoSeq === undefined ? `${seqName}（` : `${seqName}-${videoSeq}（`
}

/** `params`: the page and what narrows it, which the list and the search name differently. */
export async function askExplanations(
  { source, year, semester, startDateTime, endDateTime }: ExplainScope,
  params: QorJsonMap,
  signal: AbortSignal,
): Promise<QorAnswer<QorPage<VideoexplainModel>>> {
  const period = { year, semester, startTime: startDateTime ?? null, endTime: endDateTime ?? null }
  const body = { ...params, ...period, source }
  const sender = QorResourcesNet.post_resources_question_video_teacherVideoList(body)
  const answer = await ask(sender, pageOf(Sent), signal)
  if (answer.status !== 'done') return answer
  const rows = answer.value.rows.map(async (sent) => ({
    ...sent,
    gradeName: await gradeNameOf(sent),
    prefix: getPrefixStr(sent, source === 'HOMEWORK_CENTER'),
  }))
  return done({ ...answer.value, rows: await Promise.all(rows) })
}

function gradeNameOf({ gradeCode }: Sent): Promise<string> {
  const schoolId = String(QorUser.instance.schoolId)
  return QorSQL.instance.queryGradeName(gradeCode, schoolId).catch(() => gradeCode)
}
