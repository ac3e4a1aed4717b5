import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** One video of a playlist. */
export const VHVideoInfoItem = qorModel({
  title: kind.text,
  videoId: kind.text,
  /** What a homework's videos are asked for with. */
  videoToken: kind.text,
  videoType: kind.text,
  /** In place of the title, unless it is empty. */
  showTitle: kind.text,
})
export type VHVideoInfoItem = QorRead<typeof VHVideoInfoItem>

/** Meant for all students. */
export function isCommon({ videoType }: VHVideoInfoItem): boolean {
  return videoType === 'COMMON'
}

/** Videos in the order in which they play: the common ones last. */
export const VHPlaylist = kind.into(kind.list(VHVideoInfoItem), (videos) => [
  ...videos.filter((one) => !isCommon(one)),
  ...videos.filter(isCommon),
])
