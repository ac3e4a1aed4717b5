// The lint rule that keeps the layers of src/: what each folder may import.
import { dirname, relative, resolve, sep } from 'node:path'
import { fileURLToPath } from 'node:url'

/** The folders of the features, in their order: each may import only those before it. */
const features = [
  // also the pictures, attachments and cards that the others show
  'modules/homework',
  'modules/video',
  'audio_homework',
  'punchIn_homework',
  'modules/ask',
  'modules/holidayHomework',
  'marking',
  'modules/homeworkMarking',
  'tch_holiday',
  'modules/examMarking',
  'modules/classworkMarking',
  'exception_paper',
  'modules/analyse',
  'modules/resourceAudit',
  'modules/classManage',
  'modules/videoExplain',
  'modules/login',
  'modules/resetPwd',
  'modules/userCenter',
]

/** From the bottom up. Each may import its own line and those before it. The longest name counts. */
const layers = [
  ['json'],
  ['host'],
  ['kit'],
  ['host/browser', 'host/native'],
  ['net', 'model', 'sql', 'global/qor_environment'],
  ['common', 'global', 'camera', 'camera_picker'],
  ['board', 'whiteboard', 'noteboard'],
  ...features.map((name) => [name]),
  ['app'],
  ['main.tsx'],
]

const isTest = /\.test\.tsx?$|^testing\/|^test_setup/

/** Whatever the layers: `from` may not import `to`, unless it is `except`. Packages go by name. */
const bans = [
  {
    to: /^\.\.\/(sandbox|e2e)\//,
    except: /^testing\/walk\//,
    why: 'The app knows nothing of the sandbox.',
  },
  { to: /^testing\//, except: isTest, why: 'Only tests may import a test double.' },
  {
    to: /^host\/(browser|native)\//,
    except: /^host\/|^main\.tsx$/,
    why: 'Ask the host through src/host/current_host.ts.',
  },
  {
    from: /^marking\/controls\//,
    to: /^marking\/(?!controls\/)/,
    why: 'A control takes its notifier or plain values, so that every kind of marking can mount it.',
  },
  { to: /\.(routes|tab)$/, why: 'The shell finds this file by its name; nothing imports it.' },
  {
    from: /(?<!\/use_\w+)_(state|manager|notify)\.tsx?$|\/manager\//,
    to: /^(react|react-dom|mobx-react-lite)(\/|$)/,
    why: 'A state class knows no React, so that it is tested without a browser.',
  },
]

const src = fileURLToPath(new URL('../src', import.meta.url))
const inSrc = (path) => relative(src, path).replaceAll(sep, '/')
const places = layers
  .flatMap((names, height) => names.map((name) => ({ name, height })))
  .toSorted((one, other) => other.name.length - one.name.length)
const placeOf = (path) => places.find(({ name }) => new RegExp(`^${name}($|[/._])`).test(path))

function objection(from, to, isPackage) {
  const ban = bans.find(
    (one) => one.to.test(to) && (one.from?.test(from) ?? true) && !one.except?.test(from),
  )
  if (ban) return ban.why
  if (isPackage || isTest.test(from) || to.startsWith('../')) return undefined
  const [own, other] = [placeOf(from), placeOf(to)]
  if (!own || !other) return `Give ${own ? to : from} a layer in scripts/lint_layers.mjs.`
  return other.height > own.height ? `${own.name} lies below ${other.name}.` : undefined
}

function create(context) {
  const check = ({ source }) => {
    if (typeof source?.value !== 'string') return
    const isPackage = !source.value.startsWith('.')
    const to = isPackage ? source.value : inSrc(resolve(dirname(context.filename), source.value))
    const message = objection(inSrc(context.filename), to, isPackage)
    if (message) context.report({ node: source, message })
  }
  return {
    ImportDeclaration: check,
    ImportExpression: check,
    ExportNamedDeclaration: check,
    ExportAllDeclaration: check,
  }
}

export default { meta: { name: 'layers' }, rules: { imports: { create } } }
