/** One quality of a video. */
export interface VHTrackModel {
  /** The service's code, such as "HD". */
  trackDefinition: string
  url: string
}

const qualityNames = new Map([
  ['FD', '流畅'],
  ['LD', '标清'],
  ['SD', '高清'],
  ['HD', '超清'],
  ['OD', '原画'],
  ['2K', '2K'],
  ['4K', '4K'],
])

/**
 * A code outside the table gives an empty name.
 */
export function qualityString({ trackDefinition }: VHTrackModel): string {
  return qualityNames.get(trackDefinition) ?? ''
}

export function selectBestQualityTrack(tracks: readonly VHTrackModel[]): VHTrackModel | undefined {
  // The order of the codes decides, not that of the tracks: of LD and HD, HD wins. If none of
  // these codes occurs, the first track is taken, and an empty list gives undefined.
  const preferred = ['SD', 'HD', 'OD', 'LD', 'FD'].flatMap((code) =>
    tracks.filter(({ trackDefinition }) => trackDefinition === code),
  )
  return preferred[0] ?? tracks[0]
}
