/*
 * Spares a test the login form: it logs in over the sandbox's API, then plants the token in local
 * storage before the app's own scripts run. `cacheLogin` must therefore come before the page is
 * opened.
 */
import type { Page } from '@playwright/test'

export const password = 'Lumora.2026'

/** Leaves on the device what an earlier login would have: the accepted policy and a token. */
export async function cacheLogin(page: Page, address: string, username: string): Promise<void> {
  const authtoken = await logIn(address, username)
  const preferences = { QorPolicyFlag: true, QorUserModelKey: btoa(JSON.stringify({ authtoken })) }
  await page.addInitScript(
    ({ address, authtoken, preferences }) => {
      // once: a reload finds what the app itself has stored
      if (origin !== address || localStorage.getItem(authtoken)) return
      // The token doubles as the mark that this login is planted; a later login with another token
      // is written again.
      localStorage.setItem(authtoken, 'cached')
      for (const [key, value] of Object.entries(preferences)) {
        // Values are stored as JSON, so `true` becomes the text true and the encoded login gets
        // quotes around it.
        localStorage.setItem(`preference:${key}`, JSON.stringify(value))
      }
    },
    { address, authtoken, preferences },
  )
}

async function logIn(address: string, username: string): Promise<string> {
  const response = await fetch(`${address}/api/usercenter/nnauth/user/login`, {
    method: 'POST',
    body: JSON.stringify({
      username,
      plainPwd: password,
      clientType: 'TCH_APP',
      clientVersion: '1.0.0',
      systemType: 'test',
      systemVersion: '1',
      autoLogin: true,
    }),
  })
  const { data, msg } = (await response.json()) as { data?: { authtoken: string }; msg: string }
  // Success is judged by `data`, not by the HTTP status, and the server's message goes into the
  // error.
  if (!data) throw new Error(`${username} cannot log in: ${msg}`)
  return data.authtoken
}
