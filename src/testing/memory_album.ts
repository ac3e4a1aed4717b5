import type { AlbumChoice, AlbumEntry, HostAlbum } from '../host/services/host_album'
import type { HostFiles } from '../host/services/host_files'

export interface MemoryAlbumEntry extends Partial<Pick<AlbumEntry, 'kind' | 'size'>> {
  name: string
  /** The album lists it, and can't give its file. */
  isGone?: boolean
}

/** The album of `MemoryHost`. A copy lies at `/temporary/<name>` and holds its name. */
export class MemoryAlbum implements HostAlbum {
  /** What the user will choose: pictures, unless another kind is named. Absent: backs out. */
  chosen: MemoryAlbumEntry[] | undefined
  readonly choices: AlbumChoice[] = []
  private readonly files: HostFiles

  constructor(files: HostFiles) {
    this.files = files
  }

  async pick(choice: AlbumChoice): Promise<AlbumEntry[] | undefined> {
    this.choices.push(choice)
    return this.chosen?.map((entry) => ({
      kind: entry.kind ?? 'image',
      size: entry.size ?? entry.name.length,
      copy: () => this.copy(entry),
    }))
  }

  private async copy({ name, isGone }: MemoryAlbumEntry): Promise<string> {
    if (isGone) throw new Error(`${name} is gone.`)
    await this.files.write(`/temporary/${name}`, new Blob([name]))
    return `/temporary/${name}`
  }
}
