/*
 * Declares the three screens of a password reset with their arguments, and how each is loaded. The
 * first and the last carry just the name of the screen to return to.
 */
import type { Pages, Route, RouteName } from '../../kit/navigation/qor_routes'
import type { ResetAccount } from './reset_account'

interface Own {
  /** The screen that a password reset returns to. */
  '/QorRPAccountPage': Route<RouteName>
  '/QorRPCaptchaPage': Route<ResetAccount>
  /** The screen to return to. */
  '/QorRPSuccessPage': Route<RouteName>
}

/**
 * Merges these routes into the shared table, so that navigation to them is type-checked.
 */
declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

/**
 * The imports run when a page is asked for, not at start.
 */
export const pages: Pages<Own> = {
  '/QorRPAccountPage': async () => (await import('./qor_rp_account_page')).QorRPAccountPage,
  '/QorRPCaptchaPage': async () => (await import('./qor_rp_captcha_page')).QorRPCaptchaPage,
  '/QorRPSuccessPage': async () => (await import('./qor_rp_success_page')).QorRPSuccessPage,
}
