import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vite'

export default defineConfig(({ command }) => ({
  plugins: [react(), ownScriptsOnly()],
  // the sandbox serves the app and its API from one address
  appType: 'mpa',
  // the one font for formulas, in place of a larger one that would come along with it
  resolve: { alias: { '#default-font': '@mathjax/mathjax-tex-font/js' } },
  build: {
    target: 'chrome109',
    // without those of workers, which lie in public/licences/
    license: { fileName: 'licences/packages.md' },
    // the reader of video streams, which is fetched only for a stream
    chunkSizeWarningLimit: 650,
    rolldownOptions: { input: ['index.html', 'app.html'] },
  },
  optimizeDeps: {
    // a package that is found only later would load the page anew
    entries: ['*.html', 'e2e/**/*_trial.tsx', 'src/**/*_worker.ts'],
    exclude: ['@sqlite.org/sqlite-wasm', '@noble/hashes', 'wasm-media-encoders'],
  },
  worker: { format: 'es' },
  define: { ownPictures: command === 'build' ? ownPictures() : {} },
}))

/** The texts of the app's icons and drawings, by their addresses. The launch pictures are there before the program. */
function ownPictures(): Record<string, string> {
  const names = readdirSync('public/images').filter((name) => /^(?!launch_im).*\.svg$/.test(name))
  return Object.fromEntries(
    names.map((name) => [`images/${name}`, readFileSync(`public/images/${name}`, 'utf8')]),
  )
}

/**
 * The built pages run the app's own files and nothing else. A question's frame inherits the policy,
 * so its one inline script is named. While developing, Vite needs inline scripts of its own.
 */
function ownScriptsOnly(): Plugin {
  const frameScript = new URL('src/common/question/question_frame.js', import.meta.url)
  // the browser takes the digest with the line ends that it has parsed
  const text = readFileSync(frameScript, 'utf8').replaceAll('\r\n', '\n')
  const digest = createHash('sha256').update(text).digest('base64')
  const scripts = `script-src 'self' 'wasm-unsafe-eval' 'sha256-${digest}'`
  const content = `${scripts}; object-src 'none'; base-uri 'none'`
  return {
    name: 'own-scripts-only',
    apply: 'build',
    transformIndexHtml: () => [
      { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content } },
    ],
  }
}
