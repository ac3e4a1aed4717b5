/** A text as a school hands it out. It becomes a PDF file, a Word file or a preview. */
export interface SchoolDocument {
  title: string
  /** A heading and its paragraphs. */
  sections: [string, ...string[]][]
}

/** By the names of its files, whose endings say what each becomes. */
export interface SchoolArchive {
  entries: Record<string, SchoolDocument>
}

/** A function makes the bytes itself. */
export type FileContent = SchoolDocument | SchoolArchive | (() => Uint8Array)

export interface Paragraph {
  text: string
  /** In points. */
  size: number
  role: 'title' | 'heading' | 'text'
}

export function paragraphsOf({ title, sections }: SchoolDocument): Paragraph[] {
  return [
    { text: title, size: 18, role: 'title' },
    ...sections.flatMap(([heading, ...texts]): Paragraph[] => [
      { text: heading, size: 13, role: 'heading' },
      ...texts.map((text): Paragraph => ({ text, size: 11, role: 'text' })),
    ]),
  ]
}

/** How a bad connection or an odd server hands a file over. `slow` takes four seconds. */
export type Transfer = 'slow' | 'breaksOnce' | 'withoutLength'

export interface SchoolFile {
  content: FileContent
  /** Absent: it comes at once, and whole. */
  transfer?: Transfer
}
