import type { QorJsonMap, QorJsonValue } from '../json/qor_json'

export type ZVNRequestType = 'GET' | 'POST' | 'PUT' | 'DELETE'

/** Whether the parameters travel in the address or as a JSON body. */
export type ZVNParamType = 'query' | 'body'

/** A member that is `undefined` is left out; `null` travels as null (in a query: the bare key). */
export type ZVNetParams = { [key: string]: QorJsonValue | undefined }

/** One request to the server, built by an endpoint method of an API class. */
export interface ZVNetSender {
  /** Relative to the API's base address. */
  path: string
  requestType: ZVNRequestType
  paramType: ZVNParamType
  params?: ZVNetParams | QorJsonValue[] | undefined
  header?: Record<string, string>
  /** It carries the user's token, and waits and is sent again when that token expires. */
  needAuth: boolean
  /** Show the server's message when it refuses. */
  showToast: boolean
  /** In place of the usual words for data of the wrong shape. */
  unreadableText?: string
}

/** How one request ended. */
export interface ZVNetReply {
  success: boolean
  /** The reply's payload. */
  data?: QorJsonValue | undefined
  code?: string
  msg?: string
  /** The whole reply, for members such as "subCode". */
  response?: QorJsonMap | undefined
  /** The HTTP status of an answer that is no reply of the platform's. */
  status?: number
  /** The request went out and no usable reply came: the server may have done what it was asked. */
  isUnknown?: boolean
}

export type ZVNetCallback = (reply: ZVNetReply) => void
