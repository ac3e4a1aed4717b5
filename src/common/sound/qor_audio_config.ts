import type { HostAudioFormat } from '../../host/services/host_recorders'

export const QorAudioConfig: { readonly defaultConfig: HostAudioFormat } = {
  /** Linear PCM at 48 kHz, one channel of 16 bits. */
  defaultConfig: {
    mSampleRate: 48_000,
    mFormatID: 'lpcm',
    mFormatFlags: 12,
    mBytesPerPacket: 2,
    mFramesPerPacket: 1,
    mBytesPerFrame: 2,
    mChannelsPerFrame: 1,
    mBitsPerChannel: 16,
  },
}
