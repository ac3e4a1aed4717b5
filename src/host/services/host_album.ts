/** The pictures and videos that the device's user keeps. */
export interface HostAlbum {
  /** Lets the user choose. In the order of the choice; nothing when the user backs out. */
  pick(choice: AlbumChoice): Promise<AlbumEntry[] | undefined>
}

export interface AlbumChoice {
  /** Not every picker keeps to it, nor to `kinds`. */
  maxCount: number
  /** What is offered. */
  kinds: ('image' | 'video')[]
}

export interface AlbumEntry {
  kind: 'image' | 'video' | 'other'
  /** In bytes. */
  size: number
  /** Copies it among the app's temporary files, under its own name, and answers with the path. */
  copy(): Promise<string>
}
