import type { App } from '../pages/app'

/** Up to the sheet that offers camera and album. Needs the mode `dev`. */
export async function openPicking(app: App): Promise<void> {
  await app.open()
  await app.alert('隐私政策').waitFor({ timeout: 60_000 })
  await app.openTrial('camera/picking_trial.tsx')
  await app.button('添加图片').click()
}

export const previewOf = (app: App) => app.screen.getByRole('img', { name: '画面预览' })
