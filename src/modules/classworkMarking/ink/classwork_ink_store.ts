import { host } from '../../../host/current_host'
import type { QorId } from '../../../json/qor_json'
import { ClassworkInkDocument } from './classwork_ink_document'

export function classworkInkKey(
  userId: QorId,
  classworkId: QorId,
  stuId: QorId,
  totalSeq: number,
  missionId: QorId,
): string {
  return ['classwork_ink_v2', userId, classworkId, stuId, totalSeq, missionId].join(':')
}

/** Ink that is not submitted yet, on the device. The operations of all stores run in one queue. */
export class ClassworkInkStore {
  private static tail: Promise<unknown> = Promise.resolve()
  /** What has not reached the device yet, by key: it waits for its turn, or its write has failed. */
  private readonly unsaved = new Map<string, ClassworkInkDocument>()
  /** The drafts that were written last. The next stroke need not decode them again. */
  private readonly known = new Map<string, { text: string; document: ClassworkInkDocument }>()

  /** With the ink that could not be written, also in an earlier run. */
  read(key: string): Promise<ClassworkInkDocument | undefined> {
    return this.inTurn(async () => {
      const draft = await this.stored(key)
      const unsaved = this.unsaved.get(key) ?? (await readUnsaved(key))
      if (unsaved) this.unsaved.set(key, unsaved)
      return ClassworkInkDocument.mergeAll([draft, unsaved])
    })
  }

  /** Merges the document over each key's draft. If that fails, the next write or flush repeats it. */
  write(keys: readonly string[], document: ClassworkInkDocument): Promise<void> {
    for (const key of this.known.keys()) if (!keys.includes(key)) this.known.delete(key)
    for (const key of keys)
      this.unsaved.set(key, this.unsaved.get(key)?.merge(document) ?? document)
    return this.flush()
  }

  /**
   * The app may end before the queue does: what waits in it goes to the preferences, which take it at
   * once. Too slow for every stroke.
   */
  keepUnsaved(): void {
    const { preferences } = host()
    for (const [key, ink] of this.unsaved)
      preferences.set(unsavedKey(key), ink.toJson()).catch(() => {})
  }

  /** Completes when all ink is on the device, and fails when some is not. */
  flush(): Promise<void> {
    return this.inTurn(async () => {
      const saves = await Promise.allSettled([...this.unsaved].map((entry) => this.save(...entry)))
      const failed = saves.find((save) => save.status === 'rejected')
      if (failed) throw new Error('保存批注草稿失败', { cause: failed.reason })
    })
  }

  clear(keys: readonly string[]): Promise<void> {
    for (const key of keys) this.settle(key)
    return this.inTurn(async () => {
      for (const key of keys) this.known.delete(key)
      try {
        await Promise.all(keys.map((key) => host().drafts.remove(key)))
      } catch (cause) {
        throw new Error('清理批注草稿失败', { cause })
      }
    })
  }

  private async save(key: string, ink: ClassworkInkDocument): Promise<void> {
    const document = (await this.stored(key))?.merge(ink) ?? ink
    const text = document.toJson()
    await host().drafts.set(key, text)
    this.known.set(key, { text, document })
    if (this.unsaved.get(key) === ink) this.settle(key)
  }

  private settle(key: string): void {
    this.unsaved.delete(key)
    host()
      .preferences.remove(unsavedKey(key))
      .catch(() => {})
  }

  /** A draft that does not decode is set aside, or it would block its answer for ever. */
  private async stored(key: string): Promise<ClassworkInkDocument | undefined> {
    const { drafts } = host()
    const value = await drafts.get(key)
    // the user may have deleted the browser's data
    if (value === undefined) return this.known.get(key)?.document
    const [text, known] = [String(value), this.known.get(key)]
    if (known?.text === text) return known.document
    try {
      return ClassworkInkDocument.fromJson(text)
    } catch {
      await drafts.set(`unreadable:${key}`, value)
      await drafts.remove(key)
      return undefined
    }
  }

  private inTurn<T>(work: () => Promise<T>): Promise<T> {
    const result = ClassworkInkStore.tail.then(work)
    ClassworkInkStore.tail = result.catch(() => {})
    return result
  }
}

function unsavedKey(key: string): string {
  return `unsaved:${key}`
}

async function readUnsaved(key: string): Promise<ClassworkInkDocument | undefined> {
  const text = await host().preferences.get(unsavedKey(key))
  return text === undefined ? undefined : ClassworkInkDocument.fromJson(String(text))
}
