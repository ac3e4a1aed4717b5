/*
 * Turns a preview token into a page. The token leads to an address, and the address to an image, a
 * document's text or the list of an archive's entries; whatever fits none of these is refused.
 */
import type { SchoolDocument } from '../files/school_document'
import { SchoolFiles } from '../files/school_files'
import type { SandboxState } from '../school/sandbox_state'
import { Refusal } from '../server/refusal'
import { html, type Piece } from './html'
import { card, table } from './page_parts'

/** The preview service: the file for which the token was given. */
export function officePage(state: SandboxState, accessToken: string): Piece {
  const files = state.part(SchoolFiles)
  const url = files.previewedBy(accessToken)
  if (url === undefined) throw new Refusal('AUTH_INVALID', '预览已过期，请重新打开')
  // The ending may be followed by a query, so both "a.JPG" and "a.png?x=1" count as images.
  if (/\.(png|jpe?g)(\?|$)/i.test(url)) {
    return html`<article class="paper"><img src="${url}" alt="图片" /></article>`
  }
  // Checked first because new URL throws on an address that it can't parse.
  const content = URL.canParse(url) && files.contentOf(decodeURIComponent(new URL(url).pathname))
  if (!content || typeof content === 'function') {
    throw new Refusal('RESOURCE_NOT_FOUND', '该文件不支持在线预览')
  }
  if ('title' in content) return paper(content)
  const rows = Object.entries(content.entries).map(([name, { title }]) => [name, title])
  return card('压缩包中的文件', table(['文件', '内容'], rows))
}

function paper({ title, sections }: SchoolDocument): Piece {
  // The first string of a section is its heading, the rest are its paragraphs.
  const text = sections.map(([heading, ...paragraphs]) => [
    html`<h2>${heading}</h2>`,
    paragraphs.map((paragraph) => html`<p>${paragraph}</p>`),
  ])
  return html`<article class="paper">
    <h1>${title}</h1>
    ${text}
  </article>`
}
