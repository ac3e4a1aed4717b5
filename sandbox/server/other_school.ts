import { type QorId, QorJson, type QorJsonMap, type QorJsonValue } from '../../src/json/qor_json'
import { Api, type ApiRequest } from './api'

type Change = (data: QorJsonValue) => QorJsonValue

/**
 * The same school behind a platform that answers as differently as it may: what is empty is absent, later
 * pages have no total, addresses are signed anew at each reading, and there are members that the app
 * doesn't know.
 */
export class OtherSchool extends Api {
  private readings = 0
  private readonly toldDetails = new Set<string>()

  override answer(request: ApiRequest): QorJsonMap {
    this.readings += 1
    if (this.refuses(request)) return { code: 'FAILURE', msg: '没有权限', data: null }
    const reply = super.answer(translated(request))
    const change = Object.entries(changes).find(([path]) => request.path.endsWith(path))?.[1]
    const data = this.tell(reply['data'] ?? null)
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

  private tell(value: QorJsonValue): QorJsonValue {
    if (typeof value === 'string') return value.replace(storedFile, (url) => this.sign(url))
    if (Array.isArray(value)) return value.map((one) => this.tell(one))
    if (!isRecord(value)) return value
    const members = Object.entries(value).filter(
      ([name, member]) => mustBe.has(name) || !isEmpty(member),
    )
    const told = Object.fromEntries(
      members.map(([name, member]) => [name, this.tell(member ?? null)]),
    )
    return 'id' in told ? { ...told, tenant: { id: 1, remark: null } } : told
  }

  private sign(url: string): string {
    const [place = '', query = ''] = url.split('?')
    const others = query
      .split('&')
      .filter((part) => part !== '' && !/^(Expires|Signature)=/.test(part))
    const signature = [`Expires=${this.readings}`, `Signature=s${this.readings}`]
    return `${place}?${[...others, ...signature].join('&')}`
  }
}

/** By the end of the path: what this platform says otherwise. */
const changes: Record<string, Change> = {
  // the user's own record says the same
  'user/login': (data) => without(data, 'user'),
  'sms/login': (data) => without(data, 'user'),
  getlogininfo: (data) => without(data, 'user'),
  'token/refresh': (data) => without(data, 'user'),
  'loginuserinfo/terminfo': (years) => (years as QorJsonValue[]).toReversed(),
  // the question stands before the replies to it; that of a holiday topic is one of its messages
  'student/question/replyList': (page) => {
    const { dataList = [], ...others } = page as QorJsonMap
    const entries = dataList as QorJsonMap[]
    return { ...others, dataList: [...entries.filter(isQuestion), ...entries.filter(isReply)] }
  },
  // the answers of each group count from 1
  stuQuestionInfoV2: eachRecord((_, at) => ({ totalSeq: at + 1 })),
  // homework's missions have ids of their own, and its answers name others
  'marking/question_missions': eachRecord(({ missionDetailIds }) => ({
    missionDetailIds: (missionDetailIds as QorId[]).map((id) => moved(id, distance)),
  })),
  'marking/stu_question_info': eachRecord(() => ({ missionId: 1 })),
}

const isQuestion = ({ topicReply }: QorJsonMap) => topicReply === true
const isReply = (entry: QorJsonMap) => !isQuestion(entry)

const distance = 5_000_000_000n

/** The request as the school behind it knows it. */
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

const storedFile = /https?:\/\/[\w.]+:\d+\/(?!(test\d\/)?api|files|h5|host|login)[^\s"'<>@]+/g

/** These are there also when they are empty. */
const mustBe = new Set(
  'comment content markImgUrl personalQuestionIds remarks stuAnswerImgUrl stuAnswerVoiceUrl tchComment tchVoiceUrl userComment'.split(
    ' ',
  ),
)

function isEmpty(value: QorJsonValue | undefined): boolean {
  return (
    value === undefined ||
    value === null ||
    value === '' ||
    (Array.isArray(value) && value.length === 0)
  )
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
