import { vi } from 'vitest'
import { QorJson, type QorJsonMap, type QorJsonValue } from '../../json/qor_json'
import { ZVNetConfig } from '../../net/zv_net_config'

interface Asked {
  /** The last part of the path. */
  name: string
  /** Query or body; of a repeated key in a query, a list. */
  params: QorJsonValue
}

type Reply = QorJsonValue | ((params: QorJsonMap) => QorJsonValue)

/** For tests: the server of the marking screen. What it has no reply for is refused. */
export class MarkingTestServer {
  readonly asked: Asked[] = []
  private readonly replies = new Map<string, (params: QorJsonMap) => QorJsonValue>()
  private readonly held = new Map<string, (() => void)[]>()

  constructor() {
    ZVNetConfig.instance.hostList = ['https://school.test/api/']
    vi.stubGlobal('fetch', (url: string, init: { body: string | null }) => this.serve(url, init))
  }

  /** The data of the reply to the requests whose path ends so. */
  reply(name: string, data: Reply): void {
    this.replies.set(name, typeof data === 'function' ? data : () => data)
  }

  refuse(name: string, subCode: string, msg = ''): void {
    this.reply(name, { refusal: { code: 'FAILURE', subCode, msg } })
  }

  /** Replies wait until the function is called, which sends the oldest one off. */
  hold(name: string): () => Promise<void> {
    const waiting: (() => void)[] = []
    this.held.set(name, waiting)
    return async () => {
      await settle()
      waiting.shift()?.()
      await settle()
    }
  }

  requests(name: string): QorJsonValue[] {
    return this.asked.filter((one) => one.name === name).map(({ params }) => params)
  }

  private async serve(url: string, init: { body: string | null }): Promise<Response> {
    const { pathname, searchParams } = new URL(url)
    const name = pathname.split('/').at(-1) ?? ''
    const params = init.body ? QorJson.parse(init.body) : readQuery(searchParams)
    this.asked.push({ name, params })
    const waiting = this.held.get(name)
    if (waiting) await new Promise<void>((resolve) => waiting.push(resolve))
    const reply = this.replies.get(name) ?? (() => ({ refusal: { code: 'UNKNOWN' } }))
    const data = reply(params as QorJsonMap)
    const refusal = (data as QorJsonMap | null)?.['refusal']
    return new Response(QorJson.stringify(refusal ?? { code: 'SUCCESS', data }))
  }
}

/** Lets everything happen that needs no further reply. */
export function settle(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve))
}

function readQuery(search: URLSearchParams): QorJsonMap {
  const keys = [...new Set(search.keys())]
  return Object.fromEntries(keys.map((key) => [key, search.getAll(key)]))
}

// Records as the server sends them

export function questionRecord(questionId: number, more: QorJsonMap = {}): QorJsonMap {
  const counts = { markedCount: 0, unMarkedCount: 9, missionCount: 9 }
  const kind = { questionTypeCode: 'SOLVE', batchMode: true, appointScore: [], itemScores: [5] }
  return { questionId, seqName: String(questionId), ...kind, ...counts, ...more }
}

/** The answers of a mission have its id, and, after the first, a digit more. */
export function missionRecord(id: number, score?: number, questions = 1): QorJsonMap {
  const missionDetailIds = Array.from({ length: questions }, (_, at) => (at ? id * 10 + at : id))
  return { missionDetailIds, hasMarked: score !== undefined, score: score ?? null }
}

export function answerRecord(id: number, more: QorJsonMap = {}): QorJsonMap {
  return {
    markingMissionDetailId: id,
    questionId: 1,
    questionScore: 5,
    itemInfoList: [{ questionScore: 5, score: null }],
    stuAnswerImgUrl: `/files/${id}.jpg`,
    tchMarkingDataUrl: '',
    ...more,
  }
}
