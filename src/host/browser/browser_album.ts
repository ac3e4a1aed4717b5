import type { AlbumChoice, AlbumEntry, HostAlbum } from '../services/host_album'
import type { HostFiles } from '../services/host_files'
import { refuses } from './browser_refusals'

/** The browser's file chooser. It knows no largest number. */
export class BrowserAlbum implements HostAlbum {
  private readonly files: HostFiles

  constructor(files: HostFiles) {
    this.files = files
  }

  async pick(choice: AlbumChoice): Promise<AlbumEntry[] | undefined> {
    if (refuses('gallery')) throw new Error('The gallery gives no picture.')
    const chosen = await choose(choice)
    if (chosen.length === 0) return undefined
    return chosen.map((file) => ({
      kind: (['image', 'video'] as const).find((kind) => file.type.startsWith(kind)) ?? 'other',
      size: file.size,
      copy: () => this.copy(file),
    }))
  }

  private async copy(file: File): Promise<string> {
    const { temporary } = await this.files.roots()
    const path = `${temporary}/album/${crypto.randomUUID()}/${file.name}`
    await this.files.write(path, file)
    return path
  }
}

async function choose({ maxCount, kinds }: AlbumChoice): Promise<File[]> {
  if (!navigator.userActivation.isActive) throw new Error('A chooser opens only after a tap.')
  const input = document.createElement('input')
  input.type = 'file'
  input.hidden = true
  input.multiple = maxCount > 1
  input.accept = kinds.map((kind) => `${kind}/*`).join(',')
  // outside the document it may be collected while its chooser is open
  document.body.append(input)
  try {
    await new Promise((resolve) => {
      input.addEventListener('change', resolve)
      // from Chromium 113 on; before, a choice that was given up stays open, and holds nobody up
      input.addEventListener('cancel', resolve)
      // `showPicker` does nothing in Chromium 109
      input.click()
    })
    return [...(input.files ?? [])]
  } finally {
    input.remove()
  }
}
