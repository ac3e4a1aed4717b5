/*
 * Reads one task from the server's JSON and puts the answers about its modules directly on it.
 * `readModules` turns `configTypeInfo` into a map by type, and `queriesOf` builds functions that
 * close over that map. Screens can therefore ask the task itself, without knowing which modules
 * were sent or how.
 */
import type { QorJsonValue } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { homeworkTaskMembers } from './homework_task_members'

/**
 * The order here is the order in which the dialog types are returned, whatever order the server
 * used. VIDEO and MATERIALS are left out because nothing in them is marked.
 */
const markingTypes = ['SCHEDULING', 'EXERCISES', 'PRE_EXERCISES', 'AFTER_EXERCISES']

const typeNames = new Map([
  ['SCHEDULING', '打卡任务'],
  ['EXERCISES', '配套练习'],
  ['PRE_EXERCISES', '课前练习'],
  ['AFTER_EXERCISES', '课后练习'],
  ['VIDEO', '观看视频'],
  ['MATERIALS', '下载资料'],
])

/** The name of a module type, or else its code. */
export function getMarkingTypeName(code: string): string {
  // An unknown code is shown as it came, so a new module type still has a label.
  return typeNames.get(code) ?? code
}

/** One module of a holiday homework. */
const HomeworkMarkingConfigTypeInfo = kind.into(
  qorModel({
    startTime: kind.optional(kind.int),
    endTime: kind.optional(kind.int),
    status: kind.optional(kind.text),
    unMarkedCount: kind.int,
    /** The user may mark it. */
    markAuth: kind.flag,
    markFinished: kind.flag,
  }),
  (sent) => ({ ...sent, isPublished: sent.status === 'PUBLISHED' || sent.status === 'FINISHED' }),
)
export type HomeworkMarkingConfigTypeInfo = QorRead<typeof HomeworkMarkingConfigTypeInfo>
type Modules = ReadonlyMap<string, HomeworkMarkingConfigTypeInfo>

/** By their type. What is no record is passed over. */
function readModules(sent: QorJsonValue | undefined): Modules {
  // Null, a missing value, a list or a text yields no record here, and the default then gives an
  // empty map. Below, the same test drops single modules, so `{ EXERCISES: 'PUBLISHED' }` leaves
  // nothing.
  const [modules = {}] = kind.records([sent ?? null])
  return new Map(
    Object.entries(modules).flatMap(([type, one]) =>
      kind.records([one ?? null]).map((module) => [type, HomeworkMarkingConfigTypeInfo(module)]),
    ),
  )
}

/**
 * Compares with undefined, so a time of 0 counts as set.
 */
function hasPeriod({ startTime, endTime }: HomeworkMarkingConfigTypeInfo): boolean {
  return startTime !== undefined && endTime !== undefined
}

function queriesOf(modules: Modules) {
  // Keeps the order of `types` and skips those that were not sent.
  const among = (types: string[]) => types.flatMap((type) => modules.get(type) ?? [])
  return {
    videoStartTime: modules.get('VIDEO')?.startTime,
    videoEndTime: modules.get('VIDEO')?.endTime,
    isTypeMarkFinished: (type: string) => modules.get(type)?.markFinished ?? false,
    isVideoPublished: () => modules.get('VIDEO')?.isPublished ?? false,
    isResourcePublished: () => modules.get('MATERIALS')?.isPublished ?? false,
    // One and the same module must be published and have both times. A published one without an
    // end and a draft with a period do not add up to a yes.
    canEnterMonitor: () =>
      among([...markingTypes, 'VIDEO']).some((one) => one.isPublished && hasPeriod(one)),
    canEnterMarkingActions: () => among(markingTypes).some((one) => one.isPublished),
    // Publication is not asked for here: a draft with `markAuth`, both times and 3 unmarked
    // answers adds 3.
    getMarkingUnMarkedCount: () =>
      among(markingTypes)
        .filter((one) => one.markAuth && hasPeriod(one))
        .reduce((sum, one) => sum + one.unMarkedCount, 0),
    /** The types that the user may mark. */
    getMarkingAuthDialogTypes: () => markingTypes.filter((type) => modules.get(type)?.markAuth),
    /** The types that can be reopened. */
    getMarkingDialogTypes: () => markingTypes.filter((type) => modules.has(type)),
  }
}

/** A homework of a holiday task, with what its modules allow. */
export const HomeworkMarkingTaskModel = kind.into(
  qorModel({
    ...homeworkTaskMembers,
    showVideo: kind.flag,
    showResource: kind.flag,
    hasResource: kind.flag,
    showMarkingException: kind.flag,
    markingExceptionTotalCount: kind.int,
    studyType: kind.text,
    configTypeInfo: readModules,
  }),
  (task) => ({ ...task, ...queriesOf(task.configTypeInfo) }),
)
export type HomeworkMarkingTaskModel = QorRead<typeof HomeworkMarkingTaskModel>
