import { beforeEach, expect, test, vi } from 'vitest'
import { setHost } from '../../host/current_host'
import { MemoryHost } from '../../testing/memory_host'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { AccountLoginPageState } from './account_login_page_state'
import { LoginAccountManager } from './login_account_manager'

const loginBtnClick = vi.fn<(account: string, password: string) => void>()
let page: AccountLoginPageState
const fields = () => [page.account, page.password]

beforeEach(async () => {
  loginBtnClick.mockClear()
  setHost(new MemoryHost())
  await LoginAccountManager.storageAccount('li', 'l', 't1')
  await LoginAccountManager.storageAccount('wang', 'w', 't2')
  page = new AccountLoginPageState(loginBtnClick)
  page.open(screenLife().signal)
})

test('the most recent account stands ready; what the user typed meanwhile stays', async () => {
  await settle()
  expect(fields()).toEqual(['wang', 'w'])
  page = new AccountLoginPageState(loginBtnClick)
  page.open(screenLife().signal)
  page.typeAccount(' ')
  await settle()
  expect(fields()).toEqual([' ', ''])
})

test.each<[string, (state: AccountLoginPageState) => void, string[]]>([
  ['another account', (state) => state.typeAccount('zhao'), ['zhao', '']],
  [
    'a slip, taken back',
    (state) => ['wangg', 'wang'].forEach((text) => state.typeAccount(text)),
    ['wang', 'w'],
  ],
  [
    'a password behind the one that stood ready, and then another account',
    (state) => {
      state.typePassword('wz')
      state.typeAccount('zhao')
    },
    ['zhao', ''],
  ],
  [
    'account, a password that begins as the former one, and then the account right',
    (state) => {
      state.typeAccount('zhoa')
      state.typePassword('wz')
      state.typeAccount('zhao')
    },
    ['zhao', 'wz'],
  ],
  [
    'another account than the browser has filled in',
    (state) => {
      state.typeAccount('sun')
      state.fillPassword('s')
      state.typeAccount('zhao')
    },
    ['zhao', ''],
  ],
  [
    'an account that was just forgotten',
    (state) => {
      state.typeAccount('')
      state.accounts.slice(0, 1).forEach((newest) => state.forget(newest))
      state.typeAccount('wang')
    },
    ['wang', ''],
  ],
])('who types %s', async (_, type, left) => {
  await settle()
  type(page)
  expect(fields()).toEqual(left)
})

test('a forgotten account leaves the fields only when it stands in them', async () => {
  await settle()
  for (const [entry, left] of [
    [1, ['wang', 'w']],
    [0, ['', '']],
  ] as const) {
    const account = page.accounts[entry]
    if (account) page.forget(account)
    expect(fields()).toEqual(left)
  }
  await settle()
  expect(await LoginAccountManager.accountMapList()).toEqual([])
})

test('a login needs the agreement and both texts, and takes them as typed', () => {
  const steps = [
    () => {},
    () => page.toggleAgreed(),
    () => page.typeAccount(' '),
    () => page.typePassword(' p '),
  ]
  for (const step of steps) {
    step()
    page.login()
  }
  expect(ZVToast.messages.map(({ text }) => text)).toEqual([
    '请先阅读并勾选同意相关协议',
    '请输入您的账号',
    '请输入您的密码',
  ])
  expect(loginBtnClick.mock.calls).toEqual([[' ', ' p ']])
})

const push = (name: '/AccountLoginPage' | '/QorRPSuccessPage') =>
  zvNavigator.push({ kind: 'page', name, transition: 'own', duration: 0, build: () => null })

test.each<[string, (state: AccountLoginPageState) => void]>([
  ['filled in by the browser', (state) => state.fillPassword('own')],
  ['typed', (state) => state.typePassword('own')],
])('only a reset above takes the place of a password that was %s', async (_, enter) => {
  push('/AccountLoginPage')
  page = new AccountLoginPageState(loginBtnClick)
  page.open(screenLife().signal)
  await settle()
  enter(page)
  const lookAbove = async (act = () => {}) => {
    const above = push('/QorRPSuccessPage')
    act()
    await settle()
    above.close()
    await settle()
  }
  await lookAbove()
  expect(fields()).toEqual(['wang', 'own'])
  await lookAbove(() => LoginAccountManager.passwordReset(['wang', '13800000000'], 'new'))
  expect(fields()).toEqual(['wang', 'new'])
  expect(page.accounts.at(-1)).toEqual({ account: 'li', pwd: 'l' })
})
