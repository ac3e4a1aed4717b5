import { QorJson } from '../../json/qor_json'
import { kind, type QorKind, qorModel } from '../../json/qor_model'
import { host } from '../../host/current_host'
import { answerInTime } from '../../kit/life/answer_in_time'

export interface RememberedAccount {
  account: string
  pwd: string
}

const nameOf = kind.into(qorModel({ account: kind.text }), ({ account }) => account)

const listKey = 'AccountListKey'
const newestKey = 'AccountMapKey'
const tokenKey = 'AccountToken'
const pwdKey = (account: string) => `AccountPwd-${account}`

/**
 * The accounts that logged in on this device. The preferences hold their names only; passwords and
 * the token of the most recent login lie in the secure storage.
 */
export class LoginAccountManager {
  /** Remembers a successful login as the most recent one. */
  static async storageAccount(account: string, pwd: string, token: string): Promise<void> {
    await host().secureStorage.set(pwdKey(account), pwd)
    await host().secureStorage.set(tokenKey, token)
    const others = (await readNames()).filter((name) => name !== account)
    await writeNames([account, ...others])
    await host().preferences.set(newestKey, QorJson.stringify({ account }))
  }

  /** The user has changed the password: the most recent login remembers the new one. */
  static passwordChanged(pwd: string): void {
    const replace = async (account: string | undefined) => {
      if (account !== undefined) await host().secureStorage.set(pwdKey(account), pwd)
    }
    void answerInTime(readRecord(newestKey, nameOf).then(replace))
  }

  /** The password was reset, by somebody who may log in with any of these names. */
  static passwordReset(names: readonly string[], pwd: string): void {
    const replace = async () => {
      for (const name of await readNames())
        if (names.includes(name)) await host().secureStorage.set(pwdKey(name), pwd)
    }
    void answerInTime(replace())
  }

  /** The most recent login comes first. A password that can't be read is empty. */
  static async accountMapList(): Promise<RememberedAccount[]> {
    const names = await readNames()
    return Promise.all(
      names.map(async (account) => ({
        account,
        pwd: (await host().secureStorage.get(pwdKey(account))) ?? '',
      })),
    )
  }

  static async removeAccountListInfo(account: string): Promise<void> {
    const newest = await readRecord(newestKey, nameOf)
    if (newest === account) await LoginAccountManager.removeNewestAccount()
    await writeNames((await readNames()).filter((name) => name !== account))
    await host().secureStorage.remove(pwdKey(account))
  }

  /** Each for itself: a device that refuses to delete one must not keep the other, nor the account. */
  private static async removeNewestAccount(): Promise<void> {
    const { preferences, secureStorage } = host()
    await Promise.allSettled([preferences.remove(newestKey), secureStorage.remove(tokenKey)])
  }
}

async function readNames(): Promise<string[]> {
  return (await readRecord(listKey, kind.list(nameOf))) ?? []
}

async function writeNames(names: string[]): Promise<void> {
  const entries = names.map((account) => ({ account }))
  await host().preferences.set(listKey, QorJson.stringify(entries))
}

/** A record that can't be read counts as none. */
async function readRecord<T>(key: string, read: QorKind<T>): Promise<T | undefined> {
  const text = await host().preferences.get(key)
  if (typeof text !== 'string') return undefined
  try {
    return read(QorJson.parse(text))
  } catch {
    return undefined
  }
}
