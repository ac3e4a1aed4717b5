import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import { Refusal } from '../server/refusal'

// cheap settings: the school's passwords are in its README, and a start must stay fast
const settings = { N: 1024, r: 8, p: 1 }

export interface PasswordHash {
  salt: Buffer
  hash: Buffer
}

export function hashPassword(password: string): PasswordHash {
  const salt = randomBytes(16)
  return { salt, hash: scryptSync(password, salt, 32, settings) }
}

export function isPassword(password: string, { salt, hash }: PasswordHash): boolean {
  return timingSafeEqual(scryptSync(password, salt, 32, settings), hash)
}

const rule = /^(?![0-9]+$)(?![a-zA-Z]+$)(?![.@$!%*#_~?&^]+$)[0-9a-zA-Z.@$!%*#_~?&^]{8,20}$/

/** The hash of a password that a user has chosen. */
export function newPassword(password: string): PasswordHash {
  if (!rule.test(password)) {
    throw new Refusal('PASSWORD_INVALID', '8-20位，数字、字母与标点符号至少含2种')
  }
  return hashPassword(password)
}
