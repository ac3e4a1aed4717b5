/*
 * Runs loosely shaped module data through the whole task model and compares what its five queries
 * answer. The reader must survive data that is no record as well as modules that lack members.
 */
import { expect, test } from 'vitest'
import type { QorJsonValue } from '../../../json/qor_json'
import { HomeworkMarkingTaskModel } from './homework_marking_task_model'

const period = { startTime: 1, endTime: 2 }
/**
 * What a task without usable modules answers; a row names only what differs from it.
 */
const nothing = { monitor: false, actions: false, waiting: 0, markable: [], present: [] }

// In the last row only AFTER_EXERCISES adds to `waiting`: EXERCISES lacks `markAuth` and
// SCHEDULING lacks an end time.
test.each<[QorJsonValue, object]>([
  [null, {}],
  [[{ status: 'PUBLISHED' }], {}],
  [{ EXERCISES: 'PUBLISHED' }, {}],
  [{ VIDEO: { ...period, status: 'FINISHED' } }, { monitor: true }],
  [
    {
      AFTER_EXERCISES: { ...period, status: 'DRAFT', markAuth: true, unMarkedCount: 3 },
      EXERCISES: { ...period, unMarkedCount: 5 },
      SCHEDULING: { startTime: 1, status: 'PUBLISHED', markAuth: true, unMarkedCount: 7 },
    },
    {
      actions: true,
      waiting: 3,
      markable: ['SCHEDULING', 'AFTER_EXERCISES'],
      present: ['SCHEDULING', 'EXERCISES', 'AFTER_EXERCISES'],
    },
  ],
])('the modules %j allow %j', (configTypeInfo, allowed) => {
  const task = HomeworkMarkingTaskModel({ id: 1, configTypeInfo })
  expect({
    monitor: task.canEnterMonitor(),
    actions: task.canEnterMarkingActions(),
    waiting: task.getMarkingUnMarkedCount(),
    markable: task.getMarkingAuthDialogTypes(),
    present: task.getMarkingDialogTypes(),
  }).toEqual({ ...nothing, ...allowed })
})
