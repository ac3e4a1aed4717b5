import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Browser, type BrowserContext, chromium } from '@playwright/test'
import { findBrowser } from '../scripts/prepare.mjs'

export interface Size {
  width: number
  height: number
}

export const phone: Size = { width: 390, height: 844 }
export const tablet: Size = { width: 1280, height: 800 }

/** For `test.use({ browserFlags })`, at the top of a spec. */
export const mediaFlags = {
  /** A camera and a microphone that play a test pattern, allowed without a question. */
  camera: ['--use-fake-device-for-media-stream', '--auto-accept-camera-and-microphone-capture'],
}

/** Without this the flags let the camera start, but the browser says that it would ask. */
export const allowCamera = (context: BrowserContext) =>
  context.grantPermissions(['camera', 'microphone'])

/** Each of its contexts is a device of its own that keeps everything in memory. */
export function launchBrowser(flags: readonly string[] = []): Promise<Browser> {
  return chromium.launch(launchOptions(flags))
}

export function deviceOptions(viewport: Size) {
  return { viewport, hasTouch: true, isMobile: true, locale: 'zh-CN', timezoneId: 'Asia/Shanghai' }
}

/** A browser with an empty profile on the disk, as a real device has it. */
export async function openBrowser(
  size: Size,
  { flags = [], ...options }: { deviceScaleFactor?: number; flags?: readonly string[] } = {},
): Promise<{ context: BrowserContext; close: () => Promise<void> }> {
  const folder = mkdtempSync(join(tmpdir(), 'profile-'))
  const context = await chromium.launchPersistentContext(folder, {
    ...launchOptions(flags),
    ...deviceOptions(size),
    ...options,
  })
  const close = async () => {
    await context.close()
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
  }
  return { context, close }
}

// The address bar's popups cost a second of processor time in every window. The list replaces
// Playwright's own, so it repeats what matters of that.
const unusedFeatures = [
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'WebUIOmniboxFullPopup',
  'AimEnabled',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable',
  'HttpsUpgrades',
  'LensOverlay',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
]

function launchOptions(flags: readonly string[]) {
  return {
    executablePath: findBrowser() ?? 'chromium',
    args: [
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      `--disable-features=${unusedFeatures.join()}`,
      ...flags,
    ],
  }
}
