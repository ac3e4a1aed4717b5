import { createServer, type RequestListener, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import { Hono } from 'hono'
import { endpoints } from './domains/domains'
import { SandboxState } from './school/sandbox_state'
import { Api } from './server/api'
import { ControlCommands } from './server/control_commands'
import { controlServer } from './server/control_server'
import { OtherSchool } from './server/other_school'
import { platformApp } from './server/platform_app'
import { Traffic } from './server/traffic'
import { WebFiles } from './server/web_files'
import { storageApp, storageRequests } from './storage/storage_app'
import { apiHost, foreignHost, webHost } from './web/origins'
import { webApp } from './web/web_app'

export interface SandboxOptions {
  /** 0 picks a free port. */
  port: number
  /** The app as it is built in dist/, or its sources through Vite. */
  mode: 'built' | 'dev'
  controlPort?: number
  /** Of the object storage, which has an origin of its own. */
  storagePort?: number
  /** Of an app that is served elsewhere: only it may then ask from another origin. */
  appOrigin?: string
  /** "0.0.0.0" lets other devices in. */
  host?: string
  /** Answers come from another platform, which has the same school: see `OtherSchool`. */
  isOther?: boolean
  /** In `dev`: show a change of the sources at once. A test wants none in its middle. */
  watch?: boolean
  /** Told what would reach a person outside the app, such as a short message. */
  notice?: (text: string) => void
}

export interface Sandbox {
  url: string
  /** For `SandboxControl`. */
  controlUrl: string
  /** The object storage. */
  storageUrl: string
  /** For a test in the same process, to arrange a day or to see what was stored. */
  state: SandboxState
  close: () => Promise<void>
}

type FetchCallback = Parameters<typeof getRequestListener>[0]

interface AppServer {
  serve: RequestListener
  close: () => Promise<void>
}

const root = fileURLToPath(new URL('..', import.meta.url))
const localHost = '127.0.0.1'
const ownAddress = /^\/((test[12]\/)?api|files|host)(\/|\?|$)/

// read-only and the same for every sandbox, so that each file is compressed once
const builtApp = new WebFiles(join(root, 'dist'))

/** Starts a school of its own: several run side by side. */
export async function startSandbox(options: SandboxOptions): Promise<Sandbox> {
  const {
    port,
    mode,
    controlPort = 0,
    storagePort = 0,
    appOrigin = '',
    host = localHost,
    isOther = false,
    watch = false,
    notice = () => {},
  } = options
  const state = new SandboxState(notice)
  state.appOrigin = appOrigin
  const api = new (isOther ? OtherSchool : Api)(state, endpoints)
  const traffic = new Traffic([...endpoints, ...storageRequests])
  const platform = listenerOf(platformApp(state, api, traffic).fetch)
  const webPages = listenerOf(webApp(state).fetch)
  const server = createServer()
  const app = mode === 'dev' ? await sourceServer(server, watch) : builtServer()
  server.on('request', (request, response) => {
    const { url: address = '', headers } = request
    const hostname = headers.host?.split(':')[0]
    if (hostname === webHost || hostname === foreignHost) {
      const serve = address.startsWith('/api/') ? platform : webPages
      serve(request, response)
    } else if (hostname === apiHost || ownAddress.test(address)) {
      platform(request, response)
    } else {
      // no other origin may put the app into a frame
      response.setHeader('Content-Security-Policy', "frame-ancestors 'self'")
      app.serve(request, response)
    }
  })
  const url = await listen(server, port, host)
  const commands = new ControlCommands(state, api, traffic, url)
  const control = createServer(listenerOf(controlServer(commands).fetch))
  const controlUrl = await listen(control, controlPort, localHost)
  const storage = createServer(listenerOf(storageApp(state, traffic).fetch))
  const storageUrl = await listen(storage, storagePort, host)
  state.storage.openAt(storageUrl)
  const close = async () => {
    await app.close()
    await Promise.all([server, control, storage].map(shut))
  }
  return { url, controlUrl, storageUrl, state, close }
}

function builtServer(): AppServer {
  const app = new Hono()
  app.get('*', (c) => builtApp.serve(c))
  return { serve: listenerOf(app.fetch), close: async () => {} }
}

async function sourceServer(server: Server, watch: boolean): Promise<AppServer> {
  const vite = await import('vite')
  const sources = await vite.createServer({
    root,
    server: { middlewareMode: true, hmr: { server }, watch: watch ? {} : null },
    logLevel: 'warn',
  })
  return { serve: sources.middlewares, close: () => sources.close() }
}

function listenerOf(fetch: FetchCallback): RequestListener {
  const handle = getRequestListener(fetch)
  return (request, response) => {
    if (hasReadablePath(request.url ?? '')) void handle(request, response)
    else response.writeHead(400).end('Bad Request')
  }
}

/** Not "/%zz". */
function hasReadablePath(address: string): boolean {
  try {
    decodeURIComponent(address.replace(/\?.*/, ''))
    return true
  } catch {
    return false
  }
}

function listen(server: Server, port: number, host: string): Promise<string> {
  return new Promise((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, () => {
      resolve(`http://${localHost}:${(server.address() as AddressInfo).port}`)
    })
  })
}

function shut(server: Server): Promise<void> {
  return new Promise((resolve) => {
    server.close(() => resolve())
    server.closeAllConnections()
  })
}
