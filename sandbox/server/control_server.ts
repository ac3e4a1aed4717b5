import { Hono } from 'hono'
import { QorJson } from '../../src/json/qor_json'
import type { ControlCommands } from './control_commands'
import { Refusal } from './refusal'

const localHost = /^(127\.0\.0\.1|localhost)(:\d+)?$/

/** The tests' way into the school. It listens on this machine only. */
export function controlServer(commands: ControlCommands): Hono {
  const app = new Hono()
  app.use(async (c, next) => {
    // a web page elsewhere could reach this port through a name of its own, or with a plain form
    const isOurs =
      localHost.test(c.req.header('Host') ?? '') &&
      c.req.header('Content-Type') === 'application/json'
    if (!isOurs) return c.text('Only for tests on this machine.', 403)
    return next()
  })
  app.post('/:command', async (c) => {
    const name = c.req.param('command')
    if (!isCommand(name)) return c.text(`No command ${name}.`, 404)
    try {
      const run = commands[name].bind(commands) as (parameters: unknown) => unknown
      const result = await run(QorJson.parse(await c.req.text()))
      return c.body(QorJson.stringify(result ?? null), 200, { 'Content-Type': 'application/json' })
    } catch (error) {
      if (error instanceof Refusal) return c.text(error.message, 400)
      throw error
    }
  })
  return app

  function isCommand(name: string): name is keyof ControlCommands {
    return name !== 'constructor' && Object.hasOwn(Object.getPrototypeOf(commands) as object, name)
  }
}
