/*
 * Serves and builds the trial pages, and supplies the scanned sheets that they show. `drawSheet`
 * makes a sheet from its number alone, and the plugin uses it in two ways: the development server
 * draws a sheet at each request, the build draws all of them once and writes them as files. Both
 * ways lead to the same addresses, because the build has `/board/` as its base.
 */
import { fileURLToPath } from 'node:url'
import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas'
import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vite'

/**
 * The keys are both the inputs of the build and the names under which the pages turn up in the
 * bundle; the values are their final names.
 */
const pages = { 'sandbox/board/board.html': 'index.html', 'sandbox/board/note.html': 'note.html' }

/** The trial pages of the two boards. They lie beside the built app, whose pictures they use. */
export default defineConfig(({ command }) => ({
  root: fileURLToPath(new URL('../..', import.meta.url)),
  base: command === 'build' ? '/board/' : '/',
  plugins: [react(), sheets()],
  publicDir: command === 'build' ? false : 'public',
  build: {
    target: 'chrome109',
    outDir: 'dist/board',
    rolldownOptions: { input: Object.keys(pages) },
  },
}))

const sheetNumbers = [1, 2, 3, 4, 5, 6, 7, 8]
const sheetAddress = /^\/board\/sheets\/(\d+)\.jpg$/
const width = 2480
const height = 3508

/** Sheets as they come from a scanner: files beside the built page, or drawn when asked for. */
function sheets(): Plugin {
  return {
    name: 'board-sheets',
    enforce: 'post',
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        // An address that does not match gives NaN, which is not in the list. Such a request goes
        // on to the next handler, and so does a sheet that does not exist, such as 99.
        const number = Number(sheetAddress.exec(request.url ?? '')?.[1])
        if (!sheetNumbers.includes(number)) next()
        else void drawSheet(number).then((sheet) => response.end(sheet))
      })
    },
    // The plugin runs late, with `enforce: 'post'`, so that the pages are already in the bundle
    // when they are to be renamed.
    async generateBundle(_options, bundle) {
      for (const [source, fileName] of Object.entries(pages)) {
        const page = bundle[source]
        if (page) page.fileName = fileName
      }
      // `Promise.all` keeps the order of the numbers, whichever sheet is done first, so the index
      // finds the right name.
      for (const [index, source] of (await Promise.all(sheetNumbers.map(drawSheet))).entries()) {
        this.emitFile({ type: 'asset', fileName: `sheets/${sheetNumbers[index]}.jpg`, source })
      }
    },
  }
}

function drawSheet(number: number): Promise<Buffer> {
  const canvas = createCanvas(width, height)
  const context = canvas.getContext('2d')
  context.fillStyle = '#fdfdfb'
  context.fillRect(0, 0, width, height)
  context.fillStyle = context.strokeStyle = '#222'
  context.font = '120px sans-serif'
  context.fillText(`Sheet ${number}`, 200, 260)
  context.lineWidth = 5
  // Three boxes of 960 with gaps of 60; the last ends at 3400, inside the height of 3508.
  for (const [index, top] of [400, 1420, 2440].entries()) {
    context.strokeRect(200, top, width - 400, 960)
    context.font = '56px sans-serif'
    context.fillText(`${index + 1}.`, 240, top + 90)
    // The seed differs from box to box: the third box of sheet 2 gets 22.
    write(context, top + 200, number * 10 + index)
  }
  return canvas.encode('jpeg', 85)
}

/** Rows of loops that look like handwriting from afar. */
function write(context: SKRSContext2D, top: number, seed: number): void {
  // Pen colour and width are put back at the end, or the frame of the next box would be drawn with
  // them.
  context.save()
  context.strokeStyle = '#2b3f77'
  context.lineWidth = 6
  for (let row = 0; row < 5; row++) {
    context.beginPath()
    // Row ends vary between 1200 and 2099, inside the box: seed 10 ends its first row at 1810.
    const end = 1200 + ((seed * 331 + row * 197) % 900)
    for (let x = 320; x < end; x += 6) {
      const y = top + row * 140 + 34 * Math.sin(x / 19 + seed) * Math.cos(x / 47 + row)
      // The sideways swing at times outruns the step forward, so the line turns back on itself.
      context.lineTo(x + 14 * Math.cos(x / 13), y)
    }
    context.stroke()
  }
  context.restore()
}
