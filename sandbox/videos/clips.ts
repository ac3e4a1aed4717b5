import { readFile } from 'node:fs/promises'
import { getMimeType } from 'hono/utils/mime'
import type { ObjectStorage } from '../storage/object_storage'
import clips from './clips/clips.json' with { type: 'json' }

export { clips }
export type ClipName = keyof typeof clips

/** Those that play, and take less than a minute. */
export const shortClips = (Object.keys(clips) as ClipName[]).filter(
  (name) => name !== 'long' && name !== 'damaged',
)

export function clipPath(clip: ClipName, track = clips[clip].tracks[0]): string {
  return `clips/${clip}_${track}.${track === 'OD' ? 'm3u8' : 'mp4'}`
}

/** For a video that is played by its address. */
export function clipAddress(storage: ObjectStorage, origin: string, clip: ClipName): string {
  return storage.address(origin, clipPath(clip))
}

/** Puts the clip into the storage, if the path is one of these. */
export async function deliverClip(storage: ObjectStorage, path: string): Promise<void> {
  if (!/^clips\/\w+\.(mp4|m3u8|m4s)$/.test(path) || storage.find(path)) return
  const bytes = await readFile(new URL(path, import.meta.url)).catch(() => undefined)
  if (bytes) storage.put(path, bytes, getMimeType(path) ?? 'application/octet-stream')
}
