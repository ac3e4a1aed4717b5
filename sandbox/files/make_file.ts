/*
 * Makes the bytes of a PDF, a Word file or a ZIP archive in memory. makeFile chooses by the shape
 * of the content and then by the name, and calls itself for the entries of an archive. Both
 * document writers start from the same flat list of paragraphs, so they share texts, sizes and
 * roles and differ only in layout: the PDF is broken into lines and pages here, while Word does
 * that itself when it opens the file.
 */
import { PDFDocument } from '@napi-rs/canvas'
import { strToU8, zipSync } from 'fflate'
import { escaped } from '../web/html'
import { type FileContent, type Paragraph, paragraphsOf } from './school_document'

/** The bytes of a real file. A document is a PDF file if its name says so, and else a Word file. */
export function makeFile(name: string, content: FileContent): Uint8Array {
  if (typeof content === 'function') return content()
  if ('title' in content) return (/\.pdf$/i.test(name) ? makePdf : makeWord)(paragraphsOf(content))
  const entries = Object.entries(content.entries)
  // Each entry is made under its own name, so one archive can hold a .pdf and a .docx; the
  // archive's own name plays no part.
  return zipSync(Object.fromEntries(entries.map((entry) => [entry[0], makeFile(...entry)])))
}

/** A4, in points. */
const sheet = { width: 595, height: 842, margin: 64 }
const fonts =
  '"Noto Sans CJK SC", "Noto Serif CJK SC", "PingFang SC", "Microsoft YaHei", sans-serif'

function makePdf(paragraphs: Paragraph[]): Uint8Array {
  const { width, height, margin } = sheet
  // The title paragraph comes first in the list, so its text also becomes the title in the PDF's
  // properties.
  const pdf = new PDFDocument({ title: paragraphs[0]?.text ?? '' })
  let page = pdf.beginPage(width, height)
  let y = margin
  for (const { text, size, role } of paragraphs) {
    const font = `${role === 'text' ? 'normal' : 'bold'} ${size}px ${fonts}`
    // A heading gets extra room above it: at size 13 the baseline moves down 13 + 23.4 = 36.4
    // points.
    if (role === 'heading') y += size
    // no sign is wider than a Chinese character
    const lines = text.match(new RegExp(`.{1,${Math.floor((width - 2 * margin) / size)}}`, 'gu'))
    for (const line of lines ?? []) {
      y += size * 1.8
      // The last baseline may lie at 842 - 64 = 778. Past that, the line opens a new page, and y
      // starts again below the top margin.
      if (y > height - margin) {
        pdf.endPage()
        page = pdf.beginPage(width, height)
        y = margin + size
      }
      // The font is set for each line because a page begun in this loop starts with its own
      // drawing state.
      page.font = font
      page.fillText(line, role === 'title' ? (width - page.measureText(line).width) / 2 : margin, y)
    }
  }
  // The loop closes a page only when it needs another, so the last one is still open here.
  pdf.endPage()
  return pdf.close()
}

const schemas = 'http://schemas.openxmlformats.org'
/**
 * The XML declaration has to be the very first thing in a part, so no space or line break may come
 * before it.
 */
const xml = (text: string) => strToU8(`<?xml version="1.0" encoding="UTF-8"?>${text}`)

function makeWord(paragraphs: Paragraph[]): Uint8Array {
  const body = paragraphs.map(({ text, size, role }) => {
    const place = role === 'title' ? '<w:pPr><w:jc w:val="center"/></w:pPr>' : ''
    // Word measures w:sz in half points, so 11 points are written as 22.
    const look = `<w:rPr>${role === 'text' ? '' : '<w:b/>'}<w:sz w:val="${size * 2}"/></w:rPr>`
    return `<w:p>${place}<w:r>${look}<w:t xml:space="preserve">${escaped(text)}</w:t></w:r></w:p>`
  })
  return zipSync({
    '[Content_Types].xml': xml(`<Types xmlns="${schemas}/package/2006/content-types">
      <Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>
      <Override PartName="/word/document.xml" ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/>
    </Types>`),
    '_rels/.rels': xml(`<Relationships xmlns="${schemas}/package/2006/relationships">
      <Relationship Id="rId1" Type="${schemas}/officeDocument/2006/relationships/officeDocument" Target="word/document.xml"/>
    </Relationships>`),
    'word/document.xml': xml(`<w:document xmlns:w="${schemas}/wordprocessingml/2006/main">
      <w:body>${body.join('')}</w:body>
    </w:document>`),
  })
}
