/*
 * Answers with the materials of one homework as a single flat record. Each kind on the shelf goes
 * through materialRecord, which stores the same five facts under the names that keysOf holds for
 * that kind. The results are merged, so names must differ between kinds, or a later kind would
 * overwrite an earlier one.
 */
import type { QorJsonMap } from '../../../src/json/qor_json'
import { type Material, type MaterialKind, Materials } from '../../homework/materials'
import { endpoint, type Endpoint } from '../../server/endpoint'
import { id } from '../../server/kinds'

/**
 * materialRecord unpacks this tuple by position, so the entries of keysOf must keep this order.
 */
type Keys = [active: string, has: string, open: string, time: string, files: string]

const keysOf: Record<MaterialKind, Keys> = {
  personal: ['materialActive', 'hasMaterialContent', 'start', 'startTime', 'materialContent'],
  analysis: [
    'materialPlainActive',
    'hasMaterialPlain',
    'materialOpen',
    'materialOpenTime',
    'materialPlain',
  ],
  homework: [
    'homeworkResourcesActive',
    'hasHomeworkResources',
    'homeworkResourcesOpen',
    'homeworkResourceOpenTime',
    'homeworkResources',
  ],
  before: [
    'preResourceActive',
    'hasPreResource',
    'preResourceOpen',
    'preResourceOpenTime',
    'resources',
  ],
  after: [
    'afterResourceActive',
    'hasAfterResource',
    'afterResourceOpen',
    'afterResourceOpenTime',
    'answers',
  ],
}

export const resourceEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'homework/teacher/holiday/marking/resource/get',
    { query: { homeworkId: id } },
    ({ state, user, origin }, { homeworkId }) => {
      const topic = state.homework.find(user, homeworkId, state.homework.openTo(user))
      const shelf = state.part(Materials).of(topic)
      const members = Object.entries(shelf).flatMap(([kind, material]) =>
        Object.entries(materialRecord(keysOf[kind as MaterialKind], material, origin)),
      )
      return Object.fromEntries(members)
    },
  ),
]

function materialRecord(
  [active, has, open, time, list]: Keys,
  { files, opens }: Material,
  origin: string,
): QorJsonMap {
  // Materials are open once their time has come, the exact millisecond included. Without a time
  // they count as closed and the time is null.
  return {
    [active]: true,
    [has]: files.length > 0,
    [open]: opens !== undefined && opens <= Date.now(),
    [time]: opens ?? null,
    [list]: files.map(({ name, address, totalSec = 0 }) => ({
      name,
      path: address(origin),
      totalSec,
    })),
  }
}
