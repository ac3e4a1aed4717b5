import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

/** The state of an account's cancellation: just applied for, or to be taken back. */
type CAInfoType = 'result' | 'recover'

interface Own {
  '/UsercenterSettingPage': Route
  '/BindPhonePage': Route<{ isExchange?: boolean; callBack: () => void }>
  '/BindPhoneResultPage': Route<Undeclared>
  /** Called once the number is gone. */
  '/UnbindPhonePage': Route<() => void>
  '/ChangePhonePage': Route<() => void>
  /** Called once the password is changed. */
  '/ChangePwdPage': Route<() => void>
  '/ChangePwdCaptchaPage': Route<() => void>
  '/CancelAccountDecidePage': Route
  '/CAInfoPage': Route<{ type?: CAInfoType; userVerToken?: string }>
  '/SuggestReplyPage': Route
  '/SuggestReplyAddPage': Route
  '/SuggestAcceptPage': Route
  '/HandleSuggestionPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
