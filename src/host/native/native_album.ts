/*
 * Lets the user pick from the device's album through the native host. The host answers a pick with
 * ids, and each entry's `copy` sends its id back, so a file is copied only when asked for. An
 * absent answer stays `undefined`.
 */
import type { HostChannel } from '../host_channel'
import type { AlbumChoice, AlbumEntry, HostAlbum } from '../services/host_album'
import type { NativeLink } from './native_link'

type Picked = Pick<AlbumEntry, 'kind' | 'size'> & { id: string }

type AlbumCalls = {
  pick: { argument: AlbumChoice; answer: Picked[] | undefined }
  copy: { argument: { id: string }; answer: string }
}

/** The channel `album`. */
export class NativeAlbum implements HostAlbum {
  private readonly channel: HostChannel<AlbumCalls, Record<never, never>>

  constructor(link: NativeLink) {
    this.channel = link.channel('album')
  }

  async pick(choice: AlbumChoice): Promise<AlbumEntry[] | undefined> {
    const picked = await this.channel.invoke('pick', choice)
    return picked?.map(({ id, kind, size }) => ({
      kind,
      size,
      copy: () => this.channel.invoke('copy', { id }),
    }))
  }
}
