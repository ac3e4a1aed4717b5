import type { HomeworkMarkingTaskModel } from '../../modules/homeworkMarking/models/homework_marking_task_model'

/** A module of a topic, as a dialog offers it. */
export interface ModuleChoice {
  code: string
  /** `pending`: published, and yet to open. */
  status: 'unpublished' | 'pending' | 'enabled'
  count?: number | undefined
  /** When a pending module opens, and when any other ends. */
  time?: number | undefined
}

/** Marking begins with the module's start, and goes on after its end. */
export function markingChoices(task: HomeworkMarkingTaskModel): ModuleChoice[] {
  return task.getMarkingAuthDialogTypes().map((code) => {
    const { isPublished, startTime, endTime, unMarkedCount } = task.configTypeInfo.get(code) ?? {}
    if (!isPublished) return { code, status: 'unpublished' }
    if (startTime === undefined || endTime === undefined)
      return { code, status: 'unpublished', count: 0 }
    if (Date.now() < startTime) return { code, status: 'pending', count: 0, time: startTime }
    return { code, status: 'enabled', count: unMarkedCount, time: endTime }
  })
}

export function reopenChoices(task: HomeworkMarkingTaskModel): ModuleChoice[] {
  return task.getMarkingDialogTypes().map((code) => {
    const { isPublished, startTime, endTime } = task.configTypeInfo.get(code) ?? {}
    const isEnabled = isPublished && startTime !== undefined && endTime !== undefined
    return { code, status: isEnabled ? 'enabled' : 'unpublished' }
  })
}
