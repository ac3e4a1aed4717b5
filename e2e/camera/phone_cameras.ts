import type { App } from '../pages/app'

/**
 * Makes two of the browser's plain test camera, with a lamp, zoom and exposure. Answers with a way
 * to read the settings that they were given.
 */
export async function playPhoneCameras(app: App): Promise<() => Promise<object[]>> {
  const inside = await app.inside()
  // as a text, since the tools that run this file add helpers of their own to functions
  const given = await inside.evaluateHandle<object[]>(`{
    const given = []
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = ({ video }) => open({ video: { ...video, deviceId: undefined } })
    navigator.mediaDevices.enumerateDevices = async () =>
      ['user', 'environment'].map((side) => ({
        kind: 'videoinput',
        deviceId: side,
        getCapabilities: () => ({ facingMode: [side] }),
      }))
    MediaStreamTrack.prototype.applyConstraints = async ({ advanced }) => void given.push(...advanced)
    MediaStreamTrack.prototype.getCapabilities = () => ({
      torch: true,
      zoom: { min: 1, max: 3, step: 0.1 },
      exposureCompensation: { min: -2, max: 2, step: 0.5 },
      exposureMode: ['continuous', 'manual'],
      focusMode: ['continuous', 'single-shot'],
    })
    given
  }`)
  return () => given.jsonValue()
}
