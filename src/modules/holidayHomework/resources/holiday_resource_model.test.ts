/*
 * Checks how a server map becomes sections: which ones are kept, under which title, with which
 * flags and with the files in which groups. A memory host is set anew before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { setHost } from '../../../host/current_host'
import { MemoryHost } from '../../../testing/memory_host'
import { HolidayResourceModel } from './holiday_resource_model'

beforeEach(() => setHost(new MemoryHost()))

const files = ['1.pdf', '2.png', '3.mp4', '4.docx'].map((name) => ({
  name,
  path: `http://a/${name}`,
}))

test('only an active section shows, with its own flags and its files by kind', async () => {
  const flags = { materialActive: true, hasMaterialContent: true, start: true }
  // The files also lie under the key of the 课前资料 section, but its active flag isn't sent, so that
  // section is dropped although hasPreResource is true.
  const sent = { ...flags, materialContent: files, resources: files, hasPreResource: true }
  const shown = await HolidayResourceModel.initWithMap(sent, false)
  expect(shown).toMatchObject([{ title: '个性化作业', hasFiles: true, isOpen: true }])
  const names = shown[0]?.groups.map((group) => group.map(({ name }) => name))
  // Videos come before images, and the two documents share the last group in the order they were
  // sent.
  expect(names).toEqual([['3.mp4'], ['2.png'], ['1.pdf', '4.docx']])
})

test.each([
  [false, '作业资料'],
  [true, '打卡任务资料'],
])('for a task %s the homework’s files are %s', async (isTask, title) => {
  const sent = { homeworkResourcesActive: true, homeworkResourceOpenTime: 5 }
  expect(await HolidayResourceModel.initWithMap(sent, isTask)).toMatchObject([
    { title, openTime: 5 },
  ])
})
