export type FileResourceType = keyof typeof extensions | 'unknown'

export type DocumentType = 'pdf' | 'ppt' | 'word' | 'excel'

/** The words for the kinds count too: some records name a file's kind, and not its ending. */
const extensions = {
  image: ['png', 'jpg', 'jpeg', 'image'],
  audio: ['aac', 'mp3', 'wav', 'flac', 'audio'],
  video: ['mp4', 'm3u8', 'video'],
  pdf: ['pdf'],
  ppt: ['pptx', 'ppt'],
  word: ['docx', 'doc', 'docm'],
  excel: ['xls', 'xlsx', 'xlsm', 'xltx', 'xltm'],
  zip: ['zip', 'rar'],
}

/** As the rows of downloaded handbooks name them. */
const storedTypes: Record<DocumentType, string[]> = {
  pdf: ['pdf'],
  word: ['word', 'doc', 'docx', 'docm', 'dotx'],
  excel: ['excel', 'xls', 'xlsx', 'xlsm', 'xltx'],
  ppt: ['ppt', 'pptx', 'pptm'],
}

export function typeOfName(name: string): FileResourceType {
  return kindIn(extensions, name.slice(name.lastIndexOf('.') + 1).toLowerCase()) ?? 'unknown'
}

/** The kind of the `fileType` of a `QorFileInfo`. */
export function typeOfStored(fileType: string): DocumentType | undefined {
  return kindIn(storedTypes, fileType)
}

export function iconOf(type: FileResourceType): string {
  return `images/homeworkDetail_${type}.svg`
}

function kindIn<K extends string>(table: Record<K, string[]>, word: string): K | undefined {
  return (Object.keys(table) as K[]).find((type) => table[type].includes(word))
}
