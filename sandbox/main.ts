import { demoPassword } from './school/first_school'
import { startSandbox } from './start_sandbox'

const dev = process.argv.includes('--dev')
const { url, controlUrl } = await startSandbox({
  port: Number(process.env['PORT'] ?? 8080),
  mode: dev ? 'dev' : 'built',
  watch: dev,
  controlPort: Number(process.env['CONTROL_PORT'] ?? 0),
  storagePort: Number(process.env['STORAGE_PORT'] ?? 0),
  // the built app may be tried on tablets nearby; the sources stay on this machine
  host: dev ? '127.0.0.1' : '0.0.0.0',
  notice: (text) => console.log(text),
})
console.log(`
  ${url}
  账号 teacher  密码 ${demoPassword}

  其他账号见 sandbox/README.md  控制端口 ${controlUrl}
`)
