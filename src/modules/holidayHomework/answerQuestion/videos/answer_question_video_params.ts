import { kind, qorModel } from '../../../../json/qor_model'
import { query } from '../../../../net/qor_sender'
import type { ZVNetSender } from '../../../../net/zv_net_sender'

/** What a file needs on its way to the video-on-demand service. */
export class AnswerQuestionVideoParams {
  /** In bytes. */
  static readonly maxVideoSize = 500 * 1024 * 1024

  /** Asks for `UploadCredentials`. `title`: the file's name without its extension. */
  static generateUploadSender(filename: string, title: string): ZVNetSender {
    const params = { filename, hideUploadUserName: false, title }
    return query('PUT', 'holidayvideo/common/aliyun/vod/createupload', params)
  }
}

/** For the host's "ossUploadVideo". */
export const UploadCredentials = qorModel({
  uploadAuth: kind.required(kind.text),
  uploadAddress: kind.required(kind.text),
  videoId: kind.required(kind.text),
  requestId: kind.text,
})
