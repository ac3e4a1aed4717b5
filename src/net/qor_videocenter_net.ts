/*
 * Builds the requests for upload addresses and for the log of watched videos. Nothing goes out
 * here: each method returns a sender whose parameters travel as a JSON body, or in the address for
 * the one GET, and the caller has to start it.
 */
import type { QorJsonMap } from '../json/qor_json'
import { body, query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** The module of the platform that owns an uploaded file. */
export type OssPrefixType =
  | 'EXAM_CENTER'
  | 'HOMEWORK_CENTER'
  | 'CLASSWORK_CENTER'
  | 'HOLIDAY_TASK'
  | 'Q_N_A'
  | 'SUGGESTION_AND_REPLY'

export type ResourceType = 'AUDIO' | 'IMAGE' | 'JSON' | 'VIDEO'

/** Uploaded files, and the log of watched videos. */
export class QorVideocenterNet {
  static post_green_resource_url_generate(
    count: number,
    ossPrefixType: OssPrefixType,
    resourceType: ResourceType,
    suffix: string,
  ): ZVNetSender {
    const params = { count, ossPrefixType, resourceType, suffix }
    return body('POST', 'videocenter/green/resource/url/generate', params)
  }

  static post_green_resource_url_mark(inUse: boolean, urls: string[]): ZVNetSender {
    const params = { inUse, upload: true, urls }
    return body('POST', 'videocenter/green/resource/url/mark', params)
  }

  static post_videocenter_video_log_heartbeat(record: QorJsonMap): ZVNetSender {
    // The spread comes first so that its own showToast is overridden: a failed heartbeat then
    // shows the user no message.
    return { ...body('POST', 'videocenter/video/log/heartbeat', record), showToast: false }
  }

  static get_videocenter_video_log_transfer(videoUrl: string): ZVNetSender {
    return query('GET', 'videocenter/video/log/transfer', { videoUrl })
  }
}
