/*
 * Asks the server for the user's school years and, on success, hands them to the shared `QorUser`.
 * After a failure the user keeps the years held so far, and the caller gets the answer in either
 * case.
 */
import { kind } from '../json/qor_model'
import { QorTermininfo } from '../model/qor_termininfo'
import { QorUser } from '../model/qor_user'
import type { QorAnswer } from '../net/ask'
import { silent } from '../net/qor_sender'
import { QorUsercenterNet } from '../net/qor_usercenter_net'
import { askForPost } from './ask_for_post'

/**
 * Only asks and leaves the user unchanged, for callers that want the years themselves.
 */
export function askSchoolYears(
  signal?: AbortSignal,
  { isSilent = false } = {},
): Promise<QorAnswer<QorTermininfo[]>> {
  const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_terminfo()
  return askForPost(isSilent ? silent(sender) : sender, kind.list(QorTermininfo), signal)
}

/** Gives the user the school years that the server has now. */
export async function refreshSchoolYears(
  signal?: AbortSignal,
  { isSilent = false } = {},
): Promise<QorAnswer<unknown>> {
  const terms = await askSchoolYears(signal, { isSilent })
  if (terms.status === 'done') QorUser.instance.updateUserFromTermininfo(terms.value)
  return terms
}
