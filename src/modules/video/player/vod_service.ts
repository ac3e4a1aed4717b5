import { QorEnvironment } from '../../../global/qor_environment'
import { QorJson } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { after, onEnd } from '../../../kit/life/lifetime'
import type { VHTrackModel } from './vh_track_model'

/** The platform's leave to play one video. */
export const VHVideoInfoModel = kind.into(
  qorModel({
    playAuth: kind.required(kind.text),
    videoMeta: qorModel({ videoId: kind.required(kind.text) }),
  }),
  ({ playAuth, videoMeta: { videoId } }) => ({ videoId, playAuth }),
)
export type VHVideoInfoModel = QorRead<typeof VHVideoInfoModel>

const Track = qorModel({
  trackDefinition: kind.named('definition', kind.text),
  url: kind.required(kind.text),
})
const PlayInfo = qorModel({ data: qorModel({ tracks: kind.list(Track) }) })

const longestLookUp = 30_000

/** The video-on-demand service. It is not the platform, and never sees the user's token. */
export class VodService {
  /** None when the service has nothing to play; undefined when it can't be reached. */
  static async tracks(
    info: VHVideoInfoModel,
    signal: AbortSignal,
  ): Promise<VHTrackModel[] | undefined> {
    const lookUp = new AbortController()
    onEnd(signal, () => lookUp.abort())
    after(longestLookUp, () => lookUp.abort(), signal)
    let text: string
    try {
      const response = await fetch(`${QorEnvironment.instance.vodUrl}playinfo`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: QorJson.stringify(info),
        signal: lookUp.signal,
      })
      text = await response.text()
    } catch {
      return undefined
    }
    try {
      return PlayInfo(QorJson.parse(text)).data.tracks
    } catch {
      return []
    }
  }
}
