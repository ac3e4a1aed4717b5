import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

/** A file server on an origin of its own. It sends the beginning of a film, and the rest when it is let. */
export async function openSlowServer(film: string) {
  const bytes = readFileSync(`sandbox/videos/clips/${film}.mp4`)
  const rests: (() => void)[] = []
  let asked = 0
  const server = createServer((_, response) => {
    asked++
    response.writeHead(200, { 'Content-Type': 'video/mp4', 'Content-Length': bytes.length })
    response.write(bytes.subarray(0, 200))
    rests.push(() => response.end(bytes.subarray(200)))
  })
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/${film}.mp4`,
    timesAsked: () => asked,
    sendRest: () => rests.splice(0).forEach((send) => send()),
    close: () => new Promise((closed) => server.close(closed).closeAllConnections()),
  }
}
