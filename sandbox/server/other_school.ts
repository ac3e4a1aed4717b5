import type { QorJsonMap, QorJsonValue } from '../../src/json/qor_json'
import { Api, type ApiRequest } from './api'

/** The same school behind a platform that answers as differently as it may. */
export class OtherSchool extends Api {
  private readings = 0

  override answer(request: ApiRequest): QorJsonMap {
    this.readings += 1
    const reply = super.answer(request)
    const data = this.tell(reply['data'] ?? null)
    return { ...reply, data: isLaterPage(request) ? withoutTotals(data) : data }
  }

  private tell(value: QorJsonValue): QorJsonValue {
    if (typeof value === 'string') return value.replace(storedFile, (url) => this.sign(url))
    if (Array.isArray(value)) return value.map((one) => this.tell(one))
    if (typeof value !== 'object' || value === null) return value
    const members = Object.entries(value).filter(
      ([name, member]) => required.has(name) || !isEmpty(member),
    )
    const told = Object.fromEntries(
      members.map(([key, member]) => [key, this.tell(member ?? null)]),
    )
    return 'id' in told ? { ...told, tenant: { id: 1, remark: null } } : told
  }

  /** A storage that only lets those in who bring a signature gives a new one at each reading. */
  private sign(url: string): string {
    const [place = '', query = ''] = url.split('?')
    const kept = query
      .split('&')
      .filter((part) => part !== '' && !/^(Expires|Signature)=/.test(part))
    return `${place}?${[...kept, `Expires=${this.readings}`, `Signature=s${this.readings}`].join('&')}`
  }
}

const storedFile = /https?:\/\/[\w.]+:\d+\/(?!(test\d\/)?api|files|h5|host|login)[^\s"'<>@]+/g

function isEmpty(value: QorJsonValue | undefined): boolean {
  return (
    value === undefined ||
    value === null ||
    value === '' ||
    (Array.isArray(value) && value.length === 0)
  )
}

/** What no reply may lack, also where it is empty. */
const required = new Set(
  'remarks userComment personalQuestionIds stuAnswerImgUrl stuAnswerVoiceUrl markImgUrl tchComment tchVoiceUrl comment content'.split(
    ' ',
  ),
)

function isLaterPage({ query, body }: ApiRequest): boolean {
  return /\bpageNum"?[=:](?!1\b)/.test(`${query} ${body}`)
}

function withoutTotals(data: QorJsonValue): QorJsonValue {
  if (typeof data !== 'object' || data === null || Array.isArray(data)) return data
  return Object.fromEntries(
    Object.entries(data).filter(([name]) => !/^total(Count|Page)$/.test(name)),
  )
}
