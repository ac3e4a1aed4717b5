import { randomUUID } from 'node:crypto'
import { getMimeType } from 'hono/utils/mime'
import type { SandboxState } from '../school/sandbox_state'
import { makeFile } from './make_file'
import type { FileContent, SchoolFile, Transfer } from './school_document'
import { trialFiles } from './trial_files'

/** The school's documents. They lie in the object storage, and are made at their first request. */
export class SchoolFiles {
  private readonly files = new Map<string, SchoolFile>(Object.entries(trialFiles))
  private readonly previews = new Map<string, string>()
  private readonly state: SandboxState

  constructor(state: SandboxState) {
    this.state = state
  }

  /** `path` ends in ".pdf" or ".docx" for a document, and in ".zip" for an archive. */
  add(path: string, file: SchoolFile): void {
    this.files.set(path, file)
  }

  address(origin: string, path: string): string {
    return this.state.storage.address(origin, path)
  }

  /** Puts the file into the storage if it is one of these, and says how it travels this time. */
  deliver(path: string): Transfer | undefined {
    const file = this.files.get(path)
    if (!file) return undefined
    const { storage } = this.state
    if (!storage.find(path)) {
      const type = getMimeType(path) ?? 'application/octet-stream'
      storage.put(path, Buffer.from(makeFile(path, file.content)), type)
    }
    if (file.transfer === 'breaksOnce') this.files.set(path, { content: file.content })
    return file.transfer
  }

  contentOf(path: string): FileContent | undefined {
    return this.files.get(path.replace(/^\//, ''))?.content
  }

  /** A token with which the preview service shows the file at this address. */
  allowPreview(url: string): string {
    const token = randomUUID()
    this.previews.set(token, url)
    return token
  }

  previewedBy(token: string): string | undefined {
    return this.previews.get(token)
  }
}
