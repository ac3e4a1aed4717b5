/*
 * Defines the shape in which a participant is read, with `classId` as its one optional field, and
 * tells by id alone whether somebody is `QorUser.instance`.
 */
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { QorUser } from '../../../model/qor_user'

const { id, text } = kind

/** Somebody who takes part in a topic. */
export const QorAskUser = qorModel({
  id,
  name: text,
  userType: text,
  classId: kind.optional(id),
  className: text,
  stuNo: text,
  username: text,
})
export type QorAskUser = QorRead<typeof QorAskUser>

export function isMe(user: QorAskUser | undefined): boolean {
  return user?.id === QorUser.instance.id
}
