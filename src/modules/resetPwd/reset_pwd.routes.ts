import type { Pages, Route, RouteName, Undeclared } from '../../kit/navigation/qor_routes'

interface Own {
  /** The screen that a password reset returns to. */
  '/QorRPAccountPage': Route<RouteName>
  '/QorRPCaptchaPage': Route<Undeclared>
  /** The screen to return to. */
  '/QorRPSuccessPage': Route<RouteName>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
