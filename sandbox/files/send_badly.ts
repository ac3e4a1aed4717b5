/*
 * Streams a stored file in 20 pieces with a pause after each, so that a client meets a slow, a
 * broken or an unmeasured download. Without a Content-Length, Node sends the body in chunks and
 * the client can't know its size.
 */
import type { ServerResponse } from 'node:http'
import { setTimeout as pause } from 'node:timers/promises'
import type { StoredObject } from '../storage/object_storage'
import type { Transfer } from './school_document'

/**
 * At 200 ms a piece, 20 pieces make the four seconds of `slow`. Keep the number even, or the break
 * at half of it never comes.
 */
const pieces = 20

/** Sends a file piece by piece, in the way that was asked for. */
export async function sendBadly(
  response: ServerResponse,
  { bytes, type }: StoredObject,
  transfer: Transfer,
): Promise<void> {
  response.writeHead(200, {
    'Content-Type': type,
    'Access-Control-Allow-Origin': '*',
    ...(transfer === 'withoutLength' ? {} : { 'Content-Length': bytes.length }),
  })
  // Rounding up keeps the tail: 30 bytes give pieces of 2, and the last five are empty.
  const size = Math.ceil(bytes.length / pieces)
  for (let piece = 0; piece < pieces && !response.destroyed; piece++) {
    response.write(bytes.subarray(piece * size, (piece + 1) * size))
    await pause(transfer === 'slow' ? 200 : 10)
    if (transfer === 'breaksOnce' && piece === pieces / 2) response.destroy()
  }
  response.end()
}
