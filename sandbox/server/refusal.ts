import type { QorJsonValue } from '../../src/json/qor_json'

/** Ends a request with a failure code and a message that a user can be shown. */
export class Refusal extends Error {
  readonly code: string
  readonly data: QorJsonValue | undefined
  /** Where the client has to tell reasons apart that share a code. */
  readonly subCode: string | undefined = undefined

  constructor(code: string, message: string, data?: QorJsonValue) {
    super(message)
    this.code = code
    this.data = data
  }
}

/** The client's mistake: a wrong path, verb, key or kind of value. */
export class WrongRequest extends Refusal {
  constructor(message: string) {
    super('WRONG_REQUEST', `请求有误：${message}`)
  }
}
