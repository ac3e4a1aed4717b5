import { vi } from 'vitest'
import { endpoints } from '../../../sandbox/domains/domains'
import { SandboxState } from '../../../sandbox/school/sandbox_state'
import { Api } from '../../../sandbox/server/api'
import { isWriteDone } from '../../../sandbox/server/traffic'
import { OssManager } from '../../common/upload/oss_manager'
import { setHost } from '../../host/current_host'
import { QorJson, type QorJsonMap } from '../../json/qor_json'
import { QorUser } from '../../model/qor_user'
import { QorLogin } from '../../model/qor_user_record'
import { ZVNetConfig } from '../../net/zv_net_config'
import { MemoryHost } from '../memory_host'
import { useMemorySqlite as beginWithEmptyDatabases } from '../memory_sqlite'
import { TestPicture } from '../test_picture'

const root = 'https://school.test'

/** What befalls a request: it never arrives, it is refused, or it changes something and its reply is lost. */
export type WalkTrouble = 'away' | 'refused' | 'lost'

/**
 * The sandbox's school in the process of the test: `fetch` asks its endpoints, without a server in
 * between.
 */
export class WalkSchool {
  readonly state = new SandboxState(() => {})
  /** Told of every request, before and after the school answers it, */
  onRequest: (isDone: boolean) => void = () => {}
  /** and that no reply comes to the last one. */
  onLost: () => void = () => {}
  /** An error of the app's own, which it would hide from the teacher. */
  error: unknown = undefined
  /** On the test's clock. A calm hand looks before it taps. */
  now = 10_000
  /** What befalls the next requests. Those that change nothing pass before a reply is lost. */
  troubles: readonly WalkTrouble[] = []
  private readonly api = new Api(this.state, endpoints)
  private readonly token: string
  private asked = 0
  private stored = 0

  private constructor(username: string) {
    const account = this.state.account(username)
    const { token } = this.state.sessions.open(account, 'TCH_APP', 'walk')
    this.token = token
    QorUser.instance.updateUserFromLogin(
      QorLogin({ authtoken: token, user: { id: account.id, schoolId: account.job.school.id } }),
    )
  }

  /** A new school, on a new device. */
  static async open(username: string): Promise<WalkSchool> {
    setHost(new MemoryHost())
    await beginWithEmptyDatabases()
    const school = new WalkSchool(username)
    ZVNetConfig.instance.hostList = [`${root}/api/`]
    vi.stubGlobal('Image', TestPicture)
    vi.stubGlobal('performance', { now: () => school.now })
    vi.stubGlobal('reportError', (error: unknown) => (school.error ??= error))
    vi.stubGlobal('fetch', (url: string, init?: RequestInit) => school.serve(url, init))
    OssManager.prepare = () => {}
    OssManager.uploadFiles_v2 = async ({ files }) => files.map((file) => school.store(file))
    return school
  }

  /** How many strokes lie in a stored file. */
  strokesIn(address: string): number {
    const file = this.state.storage.at(address)?.bytes.toString()
    return file ? (JSON.parse(file) as { histories: unknown[] }).histories.length : 0
  }

  /** Lets everything happen that follows from the last tap. */
  async settle(): Promise<void> {
    for (let calm = 0; calm < 3; calm++) {
      const { asked } = this
      await new Promise((resolve) => setImmediate(resolve))
      if (this.asked !== asked) calm = -1
    }
  }

  private store(file: unknown): string {
    const path = `ink/${++this.stored}.json`
    this.state.storage.put(path, Buffer.from(file as Uint8Array<ArrayBuffer>), 'application/json')
    return `${root}/${path}`
  }

  private async serve(url: string, { method = 'GET', body }: RequestInit = {}): Promise<Response> {
    this.asked++
    if (url.startsWith('data:')) return new Response(decodeURIComponent(url.split(',')[1] ?? ''))
    if (!url.startsWith(`${root}/api/`))
      return new Response(this.state.storage.at(url)?.bytes ?? null)
    const [path = '', query = ''] = url.slice(`${root}/api/`.length).split('?')
    const [trouble, ...others] = this.troubles
    if (trouble !== 'lost') this.troubles = others
    if (trouble === 'refused') return answer({ code: 'FAILURE', msg: '服务繁忙' })
    this.onRequest(false)
    if (trouble === 'away') return this.lose()
    const request = { verb: method, path, query, body: (body ?? '') as string, token: this.token }
    const reply = this.api.answer({ ...request, origin: root })
    this.onRequest(true)
    if (trouble !== 'lost' || !isWriteDone(reply)) return answer(reply)
    this.troubles = others
    return this.lose()
  }

  private lose(): never {
    this.onLost()
    throw new TypeError('Failed to fetch')
  }
}

function answer(reply: QorJsonMap): Response {
  return new Response(QorJson.stringify(reply))
}
