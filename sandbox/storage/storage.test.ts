/*
 * Starts a whole sandbox and talks to its storage over HTTP: who may write, which byte ranges and
 * cross-origin headers come back, and whether two crops of one sheet agree. The tests share the
 * sandbox and reach into its state, so a setting that one of them changes has to be put back for
 * the next.
 */
import { createCanvas, loadImage } from '@napi-rs/canvas'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import type { QorJsonMap } from '../../src/json/qor_json'
import { MarkingUtils } from '../../src/common/media/marking_utils'
import { Auth } from '../../src/common/upload/auth'
import { SandboxControl } from '../control_client'
import { startSandbox, type Sandbox } from '../start_sandbox'

let sandbox: Sandbox
beforeAll(async () => {
  sandbox = await startSandbox({ port: 0, mode: 'built' })
})
afterAll(() => sandbox.close())
afterEach(() => void vi.useRealTimers())

interface Token {
  accessKeyId: string
  accessKeySecret: string
  securityToken: string
  objectPaths: string[]
  bucket: string
}

async function grant(): Promise<Token> {
  const files = { count: 1, ossPrefixType: 'EXAM_CENTER', resourceType: 'JSON', suffix: 'json' }
  const path = 'videocenter/green/resource/url/generate'
  const data = await new SandboxControl(sandbox.controlUrl).call('teacher', 'POST', path, files)
  return (data as QorJsonMap)['token'] as unknown as Token
}

/**
 * The signature covers the plain key behind the bucket's name, while the address carries the
 * encoded key. The body is ten bytes long, which the ranges further down count on.
 */
async function put(token: Token, key: string): Promise<Response> {
  const headers = new Auth(token).sign({ 'content-type': 'a/b' }, `/${token.bucket}/${key}`)
  const url = `${sandbox.storageUrl}/${encodeURI(key)}`
  return fetch(url, { method: 'PUT', headers, body: '0123456789' })
}

test('only the holder of credentials writes, where they allow it and while they last', async () => {
  const token = await grant()
  const [key = ''] = token.objectPaths
  // Each row spoils one thing and leaves the rest valid, so the fault shows which check refused
  // it.
  const refused: [Token, string, string][] = [
    [{ ...token, accessKeyId: 'other' }, key, 'InvalidAccessKeyId'],
    [{ ...token, securityToken: 'other' }, key, 'InvalidSecurityToken'],
    [{ ...token, accessKeySecret: 'other' }, key, 'SignatureDoesNotMatch'],
    [token, 'elsewhere.json', 'AccessDenied'],
  ]
  for (const [wrong, place, fault] of refused) {
    const reply = await put(wrong, place)
    expect([reply.status, await reply.text()]).toEqual([
      403,
      `<Error><Code>${fault}</Code></Error>`,
    ])
  }
  expect((await put(token, key)).status).toBe(200)
  // Credentials last one hour, so two hours ahead they have expired. Only Date is faked: real
  // timers go on running, which the network calls may need, and the sandbox in this same process
  // sees the later time too.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 3600_000 })
  expect(await (await put(token, key)).text()).toContain('SecurityTokenExpired')

  const part = async (Range: string) => {
    const reply = await fetch(`${sandbox.storageUrl}/${encodeURI(key)}`, { headers: { Range } })
    return [reply.status, reply.headers.get('Content-Range'), await reply.text()]
  }
  expect(await part('bytes=2-4')).toEqual([206, 'bytes 2-4/10', '234'])
  expect(await part('bytes=7-')).toEqual([206, 'bytes 7-9/10', '789'])
  // Without a first byte the number counts from the end: 10 - 2 = 8, up to the last byte, 9.
  expect(await part('bytes=-2')).toEqual([206, 'bytes 8-9/10', '89'])
  // The last byte is 9, so a start at 10 lies outside; the answer has no body and tells only the
  // size.
  expect(await part('bytes=10-')).toEqual([416, 'bytes */10', ''])
})

test('only who names an origin hears that its pages may read', async () => {
  const url = `${sandbox.storageUrl}/sheets/literacy/1846302517740510216/1.jpg`
  const Origin = 'https://app.school'
  const heard = async (init: RequestInit = {}) => {
    const { status, headers } = await fetch(url, init)
    return [status, headers.get('Access-Control-Allow-Origin'), headers.get('Vary')]
  }
  expect(await heard()).toEqual([200, null, null])
  expect(await heard({ headers: { Origin } })).toEqual([200, Origin, null])
  sandbox.state.storage.cors = 'varied'
  // Vary has to come even without an Origin in the request, or a cache could hand this answer to a
  // page that does name one.
  expect(await heard()).toEqual([200, null, 'Origin'])
  sandbox.state.storage.cors = 'none'
  expect(await heard({ headers: { Origin } })).toEqual([200, null, null])
  expect(await heard({ method: 'OPTIONS', headers: { Origin } })).toEqual([403, null, null])
  sandbox.state.storage.cors = 'asked'
})

/** A part of the picture that begins so far down. */
async function pixels(url: string, top: number) {
  const reply = await fetch(url)
  const context = createCanvas(800, 300).getContext('2d')
  // Shifted up by `top`, so that row `top` of the picture lands on the first row of the canvas.
  context.drawImage(await loadImage(Buffer.from(await reply.arrayBuffer())), 0, -top)
  return context.getImageData(0, 0, 800, 300).data
}

test('a wider box shows more of the same sheet', async () => {
  const sheet = `${sandbox.storageUrl}/sheets/literacy/1846302517740510216/1.jpg`
  const narrow = `${sheet}?x-oss-process=image/crop,x_200,y_1600,w_800,h_300`
  // it begins a twentieth of the width further up
  const [small, wide, other] = await Promise.all([
    pixels(narrow, 0),
    pixels(MarkingUtils.getOriginImgUrlInExam(narrow), 40),
    pixels(narrow.replace('y_1600', 'y_1900'), 0),
  ])
  // The mean distance per colour channel, on a scale from 0 to 255.
  const difference = (from: Uint8ClampedArray) =>
    small.reduce((sum, value, at) => sum + Math.abs(value - (from[at] ?? 0)), 0) / small.length
  // Not zero, because both crops are encoded as JPEG separately. The wide one begins at 1600 - 40
  // = 1560, so its row 40 is the narrow one's first.
  expect(difference(wide)).toBeLessThan(1)
  // The strip 300 rows further down must differ clearly, or the check above would also pass on
  // blank paper.
  expect(difference(other)).toBeGreaterThan(3)
})
