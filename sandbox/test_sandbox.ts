import { onTestFinished } from 'vitest'
import { SandboxControl } from './control_client'
import { type Sandbox, startSandbox } from './start_sandbox'

export interface TestSandbox extends Sandbox {
  control: SandboxControl
}

/** A school of the running test's own, which closes when the test ends. Also for `beforeEach`. */
export async function testSandbox(): Promise<TestSandbox> {
  const sandbox = await startSandbox({ port: 0, mode: 'built' })
  onTestFinished(() => sandbox.close())
  return { ...sandbox, control: new SandboxControl(sandbox.controlUrl) }
}
