import { MachineMarking } from './exams/machine/machine_marking'
import { AiChecks } from './homework/ai_checks'
import { demoPassword } from './school/first_school'
import { startSandbox } from './start_sandbox'
import { originAt } from './web/origins'

const dev = process.argv.includes('--dev')
const port = Number(process.env['PORT'] ?? 8080)

try {
  const { url, controlUrl, state } = await startSandbox({
    port,
    mode: dev ? 'dev' : 'built',
    watch: dev,
    controlPort: Number(process.env['CONTROL_PORT'] ?? 0),
    // known beforehand, so that a tablet can be led to it
    storagePort: Number(process.env['STORAGE_PORT'] ?? port + 1),
    appOrigin: process.env['APP_ORIGIN'] ?? '',
    isOther: process.env['SCHOOL'] === 'other',
    // the password is published, so other machines are let in only on request
    host: process.env['SANDBOX_HOST'] || '127.0.0.1',
    notice: (text) => console.log(text),
  })
  // a job of the machine takes twenty seconds
  setInterval(() => {
    state.part(MachineMarking).advance(5)
    state.part(AiChecks).advance(5)
  }, 1000)
  console.log(`
  ${originAt('localhost', url)}
  账号 teacher  密码 ${demoPassword}

  其他账号见 sandbox/README.md  控制端口 ${controlUrl}
`)
} catch (error) {
  const isInUse = error instanceof Error && 'code' in error && error.code === 'EADDRINUSE'
  if (!isInUse) throw error
  console.error(`${error.message}: choose another port with PORT, and with STORAGE_PORT.`)
  process.exit(1)
}
