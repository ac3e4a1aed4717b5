import { type QorId, QorJson, type QorJsonMap, type QorJsonValue } from '../../src/json/qor_json'
import { Api, type ApiRequest } from './api'

type Change = (data: QorJsonValue) => QorJsonValue

/**
 * The same school behind a platform that answers as differently as it may: what is empty is absent, later
 * pages have no total, files have a new signature at each reading, and records have members that the app
 * doesn't know.
 */
export class OtherSchool extends Api {
  private readings = 0
  private readonly toldDetails = new Set<string>()

  override answer(request: ApiRequest): QorJsonMap {
    this.readings += 1
    if (this.refuses(request)) return { code: 'FAILURE', msg: '没有权限', data: null }
    const reply = super.answer(translated(request))
    const file = new RegExp(`${this.state.storage.root(request.origin)}/[^\\s"'<>@]+`, 'g')
    const data = this.tell(reply['data'] ?? null, file)
    const change = Object.entries(changes).find(([path]) => request.path.endsWith(path))?.[1]
    const told = change && data !== null ? change(data) : data
    return {
      ...reply,
      data: isLaterPage(request) ? without(told, 'totalCount', 'totalPage') : told,
    }
  }

  /** What only this app asks for, and can do without. */
  private refuses({ path, token }: ApiRequest): boolean {
    if (!path.endsWith('modulepermission/detail/list')) return false
    const isRepeated = this.toldDetails.has(token)
    this.toldDetails.add(token)
    return isRepeated
  }

  private tell(value: QorJsonValue, file: RegExp): QorJsonValue {
    if (typeof value === 'string') return value.replace(file, (url) => this.sign(url))
    if (Array.isArray(value)) return value.map((one) => this.tell(one, file))
    if (!isRecord(value)) return value
    const members = Object.entries(value)
      .filter(([name, member]) => !isEmpty(member) || mustBe.test(name))
      .map(([name, member]) => [name, this.tell(member ?? null, file)])
    const told: QorJsonMap = Object.fromEntries(members)
    return 'id' in told ? { ...told, tenant: { id: 1, remark: null } } : told
  }

  private sign(url: string): string {
    const { origin, pathname, searchParams } = new URL(url)
    searchParams.delete('Signature')
    // the storage reads "image/resize", not "image%2Fresize"
    const others = [...searchParams].map(([name, value]) => `${name}=${value}&`).join('')
    return `${origin}${pathname}?${others}Signature=${this.readings}`
  }
}

const withoutUser: Change = (data) => without(data, 'user')
const reversed: Change = (data) => (data as QorJsonValue[]).toReversed()
const withScore = eachIn('itemInfoList', (item) => ({ score: 0, ...(item as QorJsonMap) }))

/** By the end of the path: what this platform says otherwise. */
const changes: Record<string, Change> = {
  'user/login': withoutUser,
  'sms/login': withoutUser,
  'token/refresh': withoutUser,
  getlogininfo: withoutUser,
  'loginuserinfo/terminfo': (years) => (years as QorJsonMap[]).toReversed(),
  // the question stands before the replies to it; that of a holiday topic is one of its messages
  'student/question/replyList': (page) => {
    const { dataList, ...totals } = page as { dataList: QorJsonMap[] }
    return { ...totals, dataList: [...dataList.filter(isQuestion), ...dataList.filter(isReply)] }
  },
  // answers that are asked for together come the other way round, and new ones with a score
  'my_mission/stu_question_info': reversed,
  'exceptionQuestion/stu_question_info': reversed,
  'exceptionQuestion/stu_question_info_efficient': reversed,
  arbitration_mission_info: reversed,
  multi_stu_question_info_efficient: eachIn('stuAnswers', (answers) =>
    reversed(each(withScore)(answers)),
  ),
  // classes are finished and reopened all together only
  my_class_progress: each((row) => without(row, 'showFinish', 'showReOpen')),
  // questions without an answer stay out
  stuQuestionInfoByStu: eachIn('questionSections', (section) => {
    const { questions, ...about } = section as { questions: QorJsonMap[] }
    return { ...about, questions: questions.filter((one) => 'markingMissionId' in one) }
  }),
  // the answers to each group of questions count from 1
  stuQuestionInfoV2: eachRecord((_, at) => ({ totalSeq: at + 1 })),
  // the missions have ids of their own, and the answers name others
  'marking/question_missions': eachRecord(({ missionDetailIds }) => ({
    missionDetailIds: (missionDetailIds as QorId[]).map((id) => moved(id, distance)),
  })),
  'marking/stu_question_info': eachRecord(() => ({ missionId: 1 })),
}

const isQuestion = ({ topicReply }: QorJsonMap) => topicReply === true
const isReply = (entry: QorJsonMap) => !isQuestion(entry)

/** Between the id of an answer and that of its mission. */
const distance = 5_000_000_000n

/** As the school knows the request, by its own ids. */
function translated(request: ApiRequest): ApiRequest {
  if (!request.path.endsWith('marking/stu_question_info')) return request
  const query = request.query.replace(/(?<=missionDetailIds=)\d+/g, (id) =>
    String(moved(QorJson.id(id), -distance)),
  )
  return { ...request, query }
}

function moved(id: QorId, by: bigint): QorId {
  return QorJson.id(String(BigInt(id) + by))
}

function eachRecord(more: (record: QorJsonMap, at: number) => QorJsonMap): Change {
  return (data) => (data as QorJsonMap[]).map((record, at) => ({ ...record, ...more(record, at) }))
}

function each(change: Change): Change {
  return (data) => (data as QorJsonValue[]).map(change)
}

/** Changes what is listed in this member of a record. */
function eachIn(member: string, change: Change): Change {
  return (data) => {
    const record = data as QorJsonMap
    return { ...record, [member]: each(change)(record[member] ?? []) }
  }
}

/** These are there also when they are empty. */
const mustBe =
  /^(comment|content|dataList|markImgUrl|personalQuestionIds|remarks|stuAnswer(Img|Voice)Url|tchComment|tchVoiceUrl|userComment)$/

function isEmpty(value: QorJsonValue | undefined): boolean {
  return (value ?? '') === '' || (Array.isArray(value) && value.length === 0)
}

function isRecord(value: QorJsonValue): value is QorJsonMap {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

function isLaterPage({ query, body }: ApiRequest): boolean {
  return /\bpageNum"?[=:](?!1\b)/.test(`${query} ${body}`)
}

function without(data: QorJsonValue, ...names: string[]): QorJsonValue {
  if (!isRecord(data)) return data
  return Object.fromEntries(Object.entries(data).filter(([name]) => !names.includes(name)))
}
