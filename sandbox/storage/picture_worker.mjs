// A worker thread does not know by itself how to read TypeScript.
import { register } from 'tsx/esm/api'

register()
await import('./picture_bench.ts')
