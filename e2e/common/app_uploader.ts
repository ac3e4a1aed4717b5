/*
 * Gives tests a handle on a class inside the running app, so they can call it without a screen.
 */
import type { JSHandle } from '@playwright/test'
import type { SandboxControl } from '../../sandbox/control_client'
import type { OssManager } from '../../src/common/upload/oss_manager'
import type { App } from '../pages/app'

/** The open app's uploader, with a teacher logged in. Needs `test.use({ mode: 'dev' })`. */
export async function uploaderOf(
  app: App,
  school: SandboxControl,
): Promise<JSHandle<typeof OssManager>> {
  await app.open()
  await app.alert('隐私政策').waitFor()
  // Frame 0 is the page itself, frame 1 the app within it.
  const frame = app.page.frames()[1]
  if (!frame) throw new Error('The device has no frame for the app.')
  const token = await school.login('teacher')
  // Importing by source path yields the module instance the app uses, so the token set here counts
  // for its uploader.
  const uploader = await frame.evaluateHandle(`(async () => {
    const { QorUser } = await import('/src/model/qor_user.ts')
    QorUser.instance.updateAuthToken('${token}')
    return (await import('/src/common/upload/oss_manager.ts')).OssManager
  })()`)
  return uploader as JSHandle<typeof OssManager>
}
