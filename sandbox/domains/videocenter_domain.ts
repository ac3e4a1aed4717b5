/*
 * Serves video heartbeats, office previews, video ids and the upload of files. Uploading takes two
 * calls: the first grants access to a folder of the storage, the second marks the stored objects
 * by their paths. Heartbeats and previews are left to their own parts of the sandbox state.
 */
import { createHash } from 'node:crypto'
import { SchoolFiles } from '../files/school_files'
import { bodyEndpoint, endpoint, type Endpoint } from '../server/endpoint'
import { flag, id, int, list, map, nullable, oneOf, optional, text } from '../server/kinds'
import { Refusal } from '../server/refusal'
import { Heartbeats } from '../videos/heartbeats'
import { originAt, webHost } from '../web/origins'

const files = map({
  count: int,
  ossPrefixType: oneOf(
    'EXAM_CENTER',
    'HOMEWORK_CENTER',
    'CLASSWORK_CENTER',
    'HOLIDAY_TASK',
    'Q_N_A',
    'SUGGESTION_AND_REPLY',
  ),
  resourceType: oneOf('AUDIO', 'IMAGE', 'JSON', 'VIDEO'),
  suffix: oneOf('json', 'jpg', 'png', 'mp3', 'mp4'),
})

/**
 * The handler uses only the log id, the video and the two times. Whose heartbeat it is follows
 * from the user of the request, not from userId in the body.
 */
const heartbeat = map({
  id: optional(id),
  videoId: text,
  lastPlayPointSec: int,
  realPlayTime: int,
  userId: id,
  userClassId: id,
  userSchoolId: id,
  type: optional(text),
  source: optional(nullable(text)),
})

/**
 * In the transfer endpoint, a leading 1 and 15 hex digits of the hash make a number of exactly 61
 * bits, so it has to be a BigInt to stay exact.
 */
export const videocenter: Endpoint[] = [
  bodyEndpoint(
    'POST',
    'videocenter/video/log/heartbeat',
    { body: heartbeat },
    ({ state, user }, { id: logId, videoId, lastPlayPointSec, realPlayTime }) => ({
      id: state.part(Heartbeats).take(user, { videoId, lastPlayPointSec, realPlayTime }, logId),
    }),
  ),
  endpoint(
    'GET',
    'videocenter/web/file/view/generateToken',
    { query: { url: text } },
    ({ state, origin }, { url }) => ({
      accessToken: state.part(SchoolFiles).allowPreview(url),
      webofficeURL: `${originAt(webHost, origin)}/h5/office?file=${encodeURIComponent(url)}`,
    }),
  ),
  // an address always has the same id, and one that needs more than 53 bits
  endpoint(
    'GET',
    'videocenter/video/log/transfer',
    { query: { videoUrl: text } },
    (_, { videoUrl }) =>
      BigInt(`0x1${createHash('sha1').update(videoUrl).digest('hex').slice(0, 15)}`),
  ),
  bodyEndpoint(
    'POST',
    'videocenter/green/resource/url/generate',
    { body: files },
    ({ state: { storage }, user, origin }, request) => {
      // schools have folders with blanks and Chinese letters in their names
      const folder = `${user.job.school.name} ${new Date().getFullYear()}`
      // The expiration is taken out because it is a date and goes to the client as ISO text. The
      // place is spread after the grant and wins where names coincide.
      const { expiration, ...grant } = storage.grant({ ...request, folder })
      const place = {
        bucket: storage.bucket,
        endpoint: 'storage.invalid',
        customDomain: storage.root(origin),
      }
      return { token: { ...grant, ...place, expiration: expiration.toISOString() } }
    },
  ),
  bodyEndpoint(
    'POST',
    'videocenter/green/resource/url/mark',
    { body: map({ inUse: flag, upload: flag, urls: list(text) }) },
    ({ state: { storage } }, { inUse, upload, urls }) => {
      // The objects keep the order of the urls, so the same index finds both below.
      const objects = urls.map((path) => storage.find(path))
      // A path without an object is accepted if its file is made on demand.
      const missing = urls.find((path, at) => !objects[at] && !storage.isMadeOnDemand(path))
      if (missing !== undefined) throw new Refusal('RESOURCE_NOT_FOUND', `文件不存在：${missing}`)
      // Marking starts only after all paths have passed, so a missing file leaves every object
      // unchanged. Files made on demand may have no object yet and are skipped.
      for (const object of objects) if (object) Object.assign(object, { inUse, upload })
    },
  ),
]
