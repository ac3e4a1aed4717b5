import { ZVConfirm } from '../../../kit/alerts/zv_confirm'

/** The edition of a general handbook, or the parts of a personalized one in their fixed order. */
export type HandbookChoice = { userType: 'student' | 'teacher' } | { personalParts: string[] }

/** Asks what to download. Undefined: nothing. So far only the usual choice is offered. */
export async function chooseHandbook(
  createMode: string,
  signal: AbortSignal | undefined,
): Promise<HandbookChoice | undefined> {
  const isGeneral = createMode === 'RECOMMEND_GENERAL'
  const message = isGeneral ? '典例精练学生版' : '举一反三题目、举一反三解析'
  if (!(await ZVConfirm.ask({ title: '下载', message, right: '确定下载', signal })))
    return undefined
  return isGeneral ? { userType: 'student' } : { personalParts: ['extraContents', 'extraAnswers'] }
}
