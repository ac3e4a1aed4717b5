/*
 * Brings the sound trial page into three states for pictures: with a slider touched, with the
 * recording sheet open, and while a recording runs, each starting from a freshly opened page.
 */
import { fromSources, type Pictures } from '../pictures/pictures'
import { openSounds } from './open_sounds'

export const pictures: Pictures = {
  'rows and cells': fromSources(async (app, sandbox) => {
    await openSounds(app, sandbox)
    await app.shows('02:05', '00:59')
    await app.screen.getByRole('slider').first().tap()
  }),
  'recording sheet': fromSources(async (app, sandbox) => {
    await openSounds(app, sandbox)
    await app.button('录制语音').tap()
  }),
  recording: fromSources(async (app, sandbox) => {
    await openSounds(app, sandbox)
    await app.button('录制语音').tap()
    await app.button('点击录音').tap()
    await app.screen.getByAltText('结束录音').waitFor()
  }),
}
