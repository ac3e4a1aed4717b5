import type { QorJsonValue } from '../../json/qor_json'
import type { ZVNetReply, ZVNetSender } from '../../net/zv_net_sender'
import { ZVNetRequest } from '../../net/zv_net_request'

/**
 * One way into the app: the start with a remembered session, or a login. A logout, the end of the
 * session or the next login overtakes it, and whatever still arrives for it changes nothing.
 */
export class LoginRun {
  private static current: LoginRun | undefined

  static begin(): LoginRun {
    LoginRun.current = new LoginRun()
    return LoginRun.current
  }

  static end(): void {
    LoginRun.current = undefined
  }

  get isCurrent(): boolean {
    return LoginRun.current === this
  }

  /** The reply, or nothing when this run was overtaken before it came. */
  async ask(
    sender: ZVNetSender,
    read: (data: QorJsonValue | undefined) => void,
  ): Promise<ZVNetReply | undefined> {
    const reply = await ZVNetRequest.sendAndRead(sender, (data) => {
      if (this.isCurrent) read(data)
    })
    return this.isCurrent ? reply : undefined
  }

  /** Whether the server gave what was asked for, and this run still wants it. */
  async load(sender: ZVNetSender, read: (data: QorJsonValue | undefined) => void) {
    const reply = await this.ask(sender, read)
    return reply?.success === true
  }
}
