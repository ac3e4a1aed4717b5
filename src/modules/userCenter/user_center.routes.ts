/*
 * Ties the paths of the user centre to the arguments they take and to the components that show
 * them. `Own` is the source of both: it is merged into the application's route table, and it types
 * the two maps below, so a path and its page are checked against each other. The components are
 * reached through dynamic imports, so a page's module is loaded when its function is first called,
 * not with this one.
 */
import type { NextOf, Pages, Route } from '../../kit/navigation/qor_routes'
import type { Handling } from './suggestions/inbox/suggest_apply_bean'

/** The state of an account's cancellation: just applied for, or to be taken back. */
type CAInfoType = 'result' | 'recover'

/**
 * The parameter of `Route` is the type of the arguments that the page receives, and a bare `Route`
 * names none. Callbacks travel as arguments too, which lets the caller decide where to go after a
 * success.
 */
interface Own {
  '/UsercenterSettingPage': Route
  '/BindPhonePage': Route<{ isExchange?: boolean; callBack: () => void }>
  '/BindPhoneResultPage': Route<{ isExchange: boolean; phoneNum: string; callBack: () => void }>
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
  '/HandleSuggestionPage': Route<Handling>
}

/**
 * Interface merging adds these paths to the shared `Routes`. A path that another module declares
 * with a different type is a compile error.
 */
declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

/**
 * A path added to `Own` needs its entry here as well.
 */
export const pages: Pages<Own> = {
  '/UsercenterSettingPage': async () =>
    (await import('./settings/usercenter_setting_page')).UsercenterSettingPage,
  '/BindPhonePage': async () => (await import('./phone/bind_phone_page')).BindPhonePage,
  '/BindPhoneResultPage': async () =>
    (await import('./phone/bind_phone_result_page')).BindPhoneResultPage,
  '/UnbindPhonePage': async () => (await import('./phone/unbind_phone_page')).UnbindPhonePage,
  '/ChangePhonePage': async () => (await import('./phone/change_phone_page')).ChangePhonePage,
  '/ChangePwdPage': async () => (await import('./password/change_pwd_page')).ChangePwdPage,
  '/ChangePwdCaptchaPage': async () =>
    (await import('./password/change_pwd_captcha_page')).ChangePwdCaptchaPage,
  '/CancelAccountDecidePage': async () =>
    (await import('./cancellation/cancel_account_decide_page')).CancelAccountDecidePage,
  '/CAInfoPage': async () => (await import('./cancellation/ca_info_page')).CAInfoPage,
  '/SuggestReplyPage': async () =>
    (await import('./suggestions/own/suggest_reply_page')).SuggestReplyPage,
  '/SuggestReplyAddPage': async () =>
    (await import('./suggestions/own/suggest_reply_add_page')).SuggestReplyAddPage,
  '/SuggestAcceptPage': async () =>
    (await import('./suggestions/inbox/suggest_accept_page')).SuggestAcceptPage,
  '/HandleSuggestionPage': async () =>
    (await import('./suggestions/inbox/handle_suggestion_page')).HandleSuggestionPage,
}

/**
 * Complaints are handled from the inbox. The screens that follow the tab itself are named in the
 * tab's own `next`.
 */
export const next: NextOf<Own> = {
  '/SuggestAcceptPage': ['/HandleSuggestionPage'],
}
